namespace Fernwick;

/// The rules of bingo.
public sealed class UIBingoGuide : APopup
{
    public override PopupID PopupID => PopupID.BingoGuide;
}

namespace Fernwick;

/// <summary>The rules of bingo.</summary>
public sealed class UIBingoGuide : APopup
{
    public override PopupID PopupID => PopupID.BingoGuide;
}

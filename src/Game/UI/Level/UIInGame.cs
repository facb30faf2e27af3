namespace Fernwick;

/// The page over a level in play.
public sealed class UIInGame : APage
{
    public override PageID PageID => PageID.InGame;
}

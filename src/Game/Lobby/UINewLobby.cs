namespace Fernwick;

public sealed class UINewLobby : APage
{
    public override PageID PageID => PageID.NewLobby;
}

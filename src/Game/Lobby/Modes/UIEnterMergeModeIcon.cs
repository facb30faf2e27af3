namespace Fernwick;

/// The way to the merge board. Before it is open it says when it will be.
public sealed class UIEnterMergeModeIcon : Component
{
    Node _lock = null!;
    UIIslandEnergy _energy = null!;

    public AUILobbyItem Energy => _energy;

    public void UpdateInfo()
    {
        var isOpen = Global.Player?.IsOpenContents(ContentsOpenType.Merge) is true;
        _lock.Active = !isOpen;
        _energy.Node.Active = isOpen;
    }

    public void ShowModeless() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge)), Node,
            DirectionFlag.Top, "UIEnterMergeModeIcon.ShowModeless");
}

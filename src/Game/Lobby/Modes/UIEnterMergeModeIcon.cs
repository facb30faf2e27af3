namespace Fernwick;

/// The way to the merge board. Before it is open it says when it will be.
public sealed class UIEnterMergeModeIcon : Component
{
    Node _lock = null!;

    public void UpdateInfo() => _lock.Active = Global.Player?.IsOpenContents(ContentsOpenType.Merge) is not true;

    public void ShowModeless() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge)), Node,
            DirectionFlag.Top, "UIEnterMergeModeIcon.ShowModeless");
}

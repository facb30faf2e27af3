namespace Fernwick;

/// The way to the merge board. Before it is open it says when it will be.
public sealed class UIEnterMergeModeIcon : Component
{
    Node _lock = null!;

    public void UpdateInfo() => _lock.Active = Global.Player?.IsOpenContents(ContentsOpenType.Merge) is not true;

    public static string OpeningText =>
        StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge));

    public void ShowModeless() => UIMsgModeless.Show(OpeningText, Node, DirectionFlag.Top, "UIEnterMergeModeIcon.ShowModeless");
}

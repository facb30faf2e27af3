namespace Fernwick;

/// The way to the merge board. Before it is open it says when it will be; then it counts new pieces of the puzzle, and an island that is ready.
public sealed class UIEnterMergeModeIcon : Component
{
    Node _lock = null!;
    UINumberBadge _newsBadge = null!;

    public void UpdateInfo()
    {
        if (Global.ServerUserInfo is not { } player) return;
        var isOpen = player.IsOpenContents(ContentsOpenType.Merge);
        _lock.Active = !isOpen;
        _newsBadge.SetNumber(isOpen ? Global.UserInfo!.notShownDirection_EpisodePuzzlePieceList.Count + (MainAssetCommon.IsNextEpisodeReady(player) ? 1 : 0) : 0);
    }

    public void ShowModeless() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge)), Node, DirectionFlag.Top, "UIEnterMergeModeIcon.ShowModeless");
}

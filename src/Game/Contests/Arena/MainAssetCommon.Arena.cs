namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Whether the player has cleared enough levels since the arena began, or has no more to clear.
    public static bool IsAllStarArenaEnabled(ServerUserInfo? player)
    {
        if (player is null || !player.IsOpenContents(ContentsOpenType.AllStarArena) || player.AllStarArenaPlayInfo is not { } arena || arena.GetCurrLevelData() is null) return false;
        return player.Level >= arena.mainCategoryLevelAtRefresh + NetworkLogic.GetAllStarArenaRequiredClearCount(arena.mainCategoryLevelAtRefresh) || player.IsOverAllLevel();
    }
}

namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Whether the player has cleared enough levels since the arena began, or has no more to clear.
    public static bool IsAllStarArenaEnabled(ServerUserInfo? player)
    {
        if (player is null || !player.IsOpenContents(ContentsOpenType.AllStarArena)) return false;
        if (player.AllStarArenaPlayInfo is not { } arena || arena.GetCurrLevelData() is null) return false;
        var began = arena.mainCategoryLevelAtRefresh;
        return player.Level >= began + NetworkLogic.GetAllStarArenaRequiredClearCount(began) || player.IsOverAllLevel();
    }
}

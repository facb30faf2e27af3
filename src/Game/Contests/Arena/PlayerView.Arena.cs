namespace Fernwick;

/// The arena opens when enough main levels were cleared since it began, or when there are no more.
public sealed partial class PlayerView
{
    public void GetAllStarArenaRequireLevel(out int requireLevel, out int totalRequireLevel)
    {
        if (AllStarArenaPlayInfo?.GetCurrLevelData() is null)
        {
            requireLevel = totalRequireLevel = ArenaRules.GetAllStarArenaRequiredClearCount(Level);
            return;
        }
        totalRequireLevel = ArenaRules.GetAllStarArenaRequiredClearCount(AllStarArenaPlayInfo.mainCategoryLevelAtRefresh);
        requireLevel = Math.Max(GetArenaLevel(AllStarArenaPlayInfo, totalRequireLevel) - Level, 0);
    }

    static int GetArenaLevel(AllStarArenaPlayData arena, int required)
    {
        var lastLevel = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel ?? int.MaxValue - 1;
        return Math.Min(arena.mainCategoryLevelAtRefresh + required, lastLevel + 1);
    }

    /// From 1. Stars that are not paid out yet count as trophies.
    public int CalculateAllStarArenaRanking()
    {
        var arena = multiPlayInfo.allStarData;
        var me = new PlayerRecord.MultiPlayUserData
        {
            currentTrophy = arena.currentTrophy + (AllStarArenaPlayInfo?.remainObtainedStar ?? 0),
            prevTrophy = arena.prevTrophy, lastUpdateTick = arena.lastUpdateTick,
        };
        return Competitors.RankOf(me, arena.GetCompetitorList(), MultiPlayManager.SortAllStarArena);
    }
}

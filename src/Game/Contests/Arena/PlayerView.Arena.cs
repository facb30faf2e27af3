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

    /// The player as one of those who compete. Stars that are not paid out yet count as trophies.
    public Competitor CreateMyArenaData() => new()
    {
        userUID = UserUID, nickName = multiPlayInfo.nickName, lastUpdateTick = multiPlayInfo.allStarData.lastUpdateTick,
        currentTrophy = multiPlayInfo.allStarData.currentTrophy + (AllStarArenaPlayInfo?.remainObtainedStar ?? 0),
    };

    /// From 1.
    public int CalculateAllStarArenaRanking() =>
        Competitors.RankOf(CreateMyArenaData(), multiPlayInfo.allStarData.GetCompetitorList(), MultiPlayManager.SortAllStarArena);
}

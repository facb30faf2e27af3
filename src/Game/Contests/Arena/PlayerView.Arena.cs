namespace Fernwick;

/// The arena opens when enough main levels were cleared since it began, or when there are no more.
public sealed partial class PlayerView
{
    public void GetAllStarArenaRequireLevel(out int requireLevel, out int totalRequireLevel)
    {
        if (AllStarArenaPlayData?.GetCurrLevelData() is null)
        {
            requireLevel = totalRequireLevel = ArenaRules.GetAllStarArenaRequiredClearCount(Level);
            return;
        }
        totalRequireLevel = ArenaRules.GetAllStarArenaRequiredClearCount(AllStarArenaPlayData.mainCategoryLevelAtRefresh);
        requireLevel = Math.Max(GetArenaLevel(AllStarArenaPlayData, totalRequireLevel) - Level, 0);
    }

    static int GetArenaLevel(AllStarArenaPlayData arena, int required)
    {
        var lastLevel = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel ?? int.MaxValue - 1;
        return Math.Min(arena.mainCategoryLevelAtRefresh + required, lastLevel + 1);
    }

    /// The player as one of those who compete. Stars that are not paid out yet count as trophies.
    public Competitor CreateMyArenaData() => new()
    {
        userUID = UserUID, nickName = Contests.nickName, lastUpdateTicks = Contests.allStarData.lastUpdateTicks,
        currentTrophy = Contests.allStarData.currentTrophy + (AllStarArenaPlayData?.remainObtainedStar ?? 0),
    };

    /// From 1.
    public int CalculateAllStarArenaRanking() =>
        Competitors.RankOf(CreateMyArenaData(), Contests.allStarData.GetCompetitorList(), ContestManager.SortAllStarArena);
}

namespace Fernwick;

/// <summary>Levels that the player must win before the arena opens, and the player's place in it.</summary>
public sealed partial class PlayerView
{
    public void GetAllStarArenaRequireLevel(out int requireLevel, out int totalRequireLevel)
    {
        if (AllStarArenaPlayData?.GetCurrLevelData() is null)
        {
            requireLevel = totalRequireLevel = AllStarArenaRules.GetAllStarArenaRequiredClearCount(Level);
            return;
        }
        totalRequireLevel = AllStarArenaRules.GetAllStarArenaRequiredClearCount(AllStarArenaPlayData.mainCategoryLevelAtRefresh);
        requireLevel = Math.Max(GetArenaLevel(AllStarArenaPlayData, totalRequireLevel) - Level, 0);
    }

    static int GetArenaLevel(AllStarArenaPlayData arena, int required)
    {
        var lastLevel = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel ?? int.MaxValue - 1;
        return Math.Min(arena.mainCategoryLevelAtRefresh + required, lastLevel + 1);
    }

    /// <summary>Returns the player as a competitor. Trophies that are still to be paid (`remainObtainedStar`) count, too.</summary>
    public Competitor CreateMyArenaData() => new()
    {
        userUID = UserUID, nickName = Contests.nickName, lastUpdateTicks = Contests.allStarData.lastUpdateTicks,
        currentTrophy = Contests.allStarData.currentTrophy + (AllStarArenaPlayData?.remainObtainedStar ?? 0),
    };

    /// <summary>Returns the player's place; 1 is the first.</summary>
    public int CalculateAllStarArenaRanking() =>
        Competitors.RankOf(CreateMyArenaData(), Contests.allStarData.GetCompetitorList(), ContestManager.SortAllStarArena);
}

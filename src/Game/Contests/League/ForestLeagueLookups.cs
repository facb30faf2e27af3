namespace Fernwick;

using Key = DataManager.Key;

public static class ForestLeagueLookups
{
    public static List<ForestLeagueRewardData> GetForestLeagueRankRewardList(this DataManager dataManager) =>
        dataManager.FindDataList<ForestLeagueRewardData>(Key.ForestLeagueRewardData, static row => row.rank > 0);

    public static ForestLeagueRewardData? GetForestLeagueRankReward(this DataManager dataManager, int rank) =>
        dataManager.FindData<ForestLeagueRewardData>(Key.ForestLeagueRewardData, row => row.rank >= rank);

    /// <summary>True for the first places. Leagues in a row that end there make a streak.</summary>
    public static bool IsAmongFirstInForestLeague(this DataManager dataManager, int rank) =>
        dataManager.GetForestLeagueRankReward(rank) is { topTierFlag: > 0 };

    /// <summary>Returns the additional reward for a streak, or null if this place ends it.
    /// A streak without a row of its own gets the reward of the next shorter one.</summary>
    public static ForestLeagueRewardData? GetForestLeagueStreakReward(this DataManager dataManager, int rank, int streak) =>
        !dataManager.IsAmongFirstInForestLeague(rank) ? null
            : dataManager.FindDataList<ForestLeagueRewardData>(Key.ForestLeagueRewardData, row => row.streak > 0 && row.streak <= streak)
                .MaxBy(static row => row.streak);
}

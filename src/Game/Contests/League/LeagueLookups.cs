namespace Fernwick;

using Key = DataManager.Key;

public static class LeagueLookups
{
    public static List<ForestLeagueRewardData> GetForestLeagueRankRewardList(this DataManager dataManager) =>
        dataManager.FindDataList<ForestLeagueRewardData>(Key.ForestLeagueRewardData, static row => row.rank > 0);

    public static ForestLeagueRewardData? GetForestLeagueRankReward(this DataManager dataManager, int rank) =>
        dataManager.FindData<ForestLeagueRewardData>(Key.ForestLeagueRewardData, row => row.rank >= rank);

    /// Of those who end there in each league, one after another, the streak grows.
    public static bool IsAmongFirstInForestLeague(this DataManager dataManager, int rank) =>
        dataManager.GetForestLeagueRankReward(rank) is { topTierFlag: > 0 };

    /// What a place brings beside its prize, after so many leagues in a row among the first. A streak without a row of its own gets the reward of
    /// the longest one before it.
    public static ForestLeagueRewardData? GetForestLeagueStreakReward(this DataManager dataManager, int rank, int streak) =>
        !dataManager.IsAmongFirstInForestLeague(rank) ? null
            : dataManager.FindDataList<ForestLeagueRewardData>(Key.ForestLeagueRewardData, row => row.streak > 0 && row.streak <= streak)
                .MaxBy(static row => row.streak);
}

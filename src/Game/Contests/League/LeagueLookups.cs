namespace Fernwick;

using Key = DataManager.Key;

public static class LeagueLookups
{
    public static List<ForestLeagueRewardData> GetForestLeagueRankRewardList(this DataManager dataManager) =>
        dataManager.GetDataList<ForestLeagueRewardData>(Key.ForestLeagueRewardData);

    public static ForestLeagueRewardData? GetForestLeagueRankReward(this DataManager dataManager, int rank) =>
        dataManager.FindData<ForestLeagueRewardData>(Key.ForestLeagueRewardData, row => row.rank >= rank);
}

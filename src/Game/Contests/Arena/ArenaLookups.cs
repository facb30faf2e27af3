namespace Fernwick;

using Key = DataManager.Key;

public static class ArenaLookups
{
    public static AllStarArenaTryCountData? GetAllStarArenaTryCountData(this DataManager dataManager, int tryCount) =>
        dataManager.GetData<AllStarArenaTryCountData>(Key.AllStarArenaTryCountData, tryCount);

    public static List<AllStarArenaRewardData> GetAllStarArenaRewardDataList(this DataManager dataManager, int groupID) =>
    [
        .. dataManager.GetDatas<AllStarArenaRewardData>(Key.AllStarArenaRewardData)
            .Where(row => row.groupID == groupID).OrderBy(static row => row.rank),
    ];

    /// After the last group comes the first again.
    public static int GetNextAllStarArenaRewardGroupID(this DataManager dataManager, int previousGroupID)
    {
        var groups = dataManager.GetDatas<AllStarArenaRewardData>(Key.AllStarArenaRewardData).Select(static row => row.groupID).Order().ToArray();
        return groups.Where(group => group > previousGroupID).Concat(groups).FirstOrDefault(int.MaxValue);
    }
}

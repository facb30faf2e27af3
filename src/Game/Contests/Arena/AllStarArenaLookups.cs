namespace Fernwick;

public static class AllStarArenaLookups
{
    public static AllStarArenaTryCountData? GetAllStarArenaTryCountData(this DataManager dataManager, int tryCount) =>
        dataManager.GetData<AllStarArenaTryCountData>(tryCount);

    public static List<AllStarArenaRewardData> GetAllStarArenaRewardDataList(this DataManager dataManager, int groupID) =>
    [
        .. dataManager.GetDatas<AllStarArenaRewardData>()
            .Where(row => row.groupID == groupID).OrderBy(static row => row.rank),
    ];

    /// <summary>Returns the next higher ID of a group, or the lowest one after the last.</summary>
    public static int GetNextAllStarArenaRewardGroupID(this DataManager dataManager, int groupID)
    {
        var groups = dataManager.GetDatas<AllStarArenaRewardData>().Select(static row => row.groupID).ToArray();
        return groups.Where(group => group > groupID).DefaultIfEmpty(groups.DefaultIfEmpty(int.MaxValue).Min()).Min();
    }
}

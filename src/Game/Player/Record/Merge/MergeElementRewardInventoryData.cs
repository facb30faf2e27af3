namespace Fernwick;

/// <summary>Rewards that wait for a place on the board, the oldest first.</summary>
public sealed class MergeElementRewardInventoryData
{
    [Field(1)] public List<MergeElementRewardData> mergeElementRewardDataList = [];

    public void AddMergeElementRewardData(int ID) => mergeElementRewardDataList.Add(new() { ID = ID });

    /// <summary>Returns the oldest reward that is in this version's tables, or null.
    /// All others stay in the list until a version knows them.</summary>
    public MergeElementRewardData? GetFirstMergeElementRewardData() =>
        mergeElementRewardDataList.Find(static reward => DataManager.I.GetMergeElementData(reward.ID) is not null);
}

public sealed class MergeElementRewardData
{
    [Field(1)] public int ID;
}

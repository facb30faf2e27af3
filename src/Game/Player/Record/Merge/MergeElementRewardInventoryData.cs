namespace Fernwick;

/// Rewards that wait for a place on the board, the oldest first.
public sealed class MergeElementRewardInventoryData
{
    [Field(1)] public List<MergeElementRewardData> mergeElementRewardDataList = [];

    public void AddMergeElementRewardData(int ID) => mergeElementRewardDataList.Add(new() { ID = ID });
    public MergeElementRewardData? GetFirstMergeElementRewardData() => mergeElementRewardDataList.FirstOrDefault();
}

public sealed class MergeElementRewardData
{
    [Field(1)] public int ID;
}

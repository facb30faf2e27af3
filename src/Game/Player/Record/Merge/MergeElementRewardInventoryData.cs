namespace Fernwick;

/// Rewards that wait for a place on the board, the oldest first.
public sealed partial class MergeElementRewardInventoryData
{
    [FireStoreField(1)] public List<MergeElementRewardData?> mergeElementRewardDataList = [];

    public MergeElementRewardInventoryData Clone() => FireStoreExtension.Copy(this);
}

public sealed class MergeElementRewardData
{
    [FireStoreField(1)] public int ID;

    public MergeElementRewardData Clone() => new() { ID = ID };
}

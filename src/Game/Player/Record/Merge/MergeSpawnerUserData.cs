namespace Fernwick;

/// A spawner that the player owns.
public sealed class MergeSpawnerUserData
{
    [FireStoreField(1)] public int ID;
    [FireStoreField(2)] public int curExp;
    [FireStoreField(3)] public int spawnCountForCooltime;
    [FireStoreField(4)] public long spawnCooltimeEndTicks;
    [FireStoreField(5)] public int mergeElementDataSubID;

    /// -1 begins the sequence anew.
    [FireStoreField(6)] public int spawnElementIDArrayIndex = -1;

    public int GroupID => Common.GetMergeSpawnerGroupID(ID);
}

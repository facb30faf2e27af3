namespace Fernwick;

/// A spawner that the player owns.
public sealed class MergeSpawnerUserData
{
    [Field(1)] public int ID;
    [Field(2)] public int curExp;
    [Field(3)] public int spawnCountForCooltime;
    [Field(4)] public long spawnCooltimeEndTicks;
    [Field(5)] public int mergeElementDataSubID;

    /// Place in the list of elements that it brings; -1 if a new list begins.
    [Field(6)] public int spawnElementIDArrayIndex = -1;

    public int GroupID => MergeIDs.GetGroupID(ID);
}

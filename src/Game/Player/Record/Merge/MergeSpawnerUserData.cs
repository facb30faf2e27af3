namespace Fernwick;

/// <summary>A spawner that the player owns.</summary>
public sealed class MergeSpawnerUserData
{
    [Field(1)] public int ID;
    [Field(2)] public int curExp;
    [Field(3)] public int spawnCountForCooltime;
    [Field(4)] public long spawnCooltimeEndTicks;
    [Field(5)] public int mergeElementDataSubID;

    /// <summary>Index of the next element in the sequence that the spawner brings; -1 until the spawner is used for the first time.</summary>
    [Field(6)] public int spawnElementIDArrayIndex = -1;

    public int GroupID => MergeIDs.GetGroupID(ID);
}

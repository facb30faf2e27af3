namespace Fernwick;

/// <summary>The merge game of one player: the board of the running episode, spawners, inventory, waiting rewards and collection.</summary>
public sealed class MergeData
{
    [Field(1)] public int currentEpisodeID;
    [Field(2)] public MergeBoardData mergeBoardData = new();

    /// <summary>One spawner for each slot.</summary>
    [Field(3)] public List<MergeSpawnerUserData> spawnerUserDataList = [];

    /// <summary>UID of the next element.</summary>
    [Field(4)] public uint curUID = 1;
    [Field(5)] public MergeElementInventoryData mergeElementInventoryData = new();

    /// <summary>All elements on the board and in the inventory.</summary>
    [Field(6)] public List<MergeBaseElementData> mergeBaseElementDataList = [];
    [Field(7)] public MergeElementRewardInventoryData mergeElementRewardInventoryData = new();
    [Field(8)] public List<MergeCoverElementData> mergeCoverElementDataList = [];
    [Field(9)] public MergeCollectionData mergeCollectionData = new();

    // ---- puzzle pieces that elements will still bring

    [Field(10)] public List<int> pieceGenerateSiteIDList = [];
    [Field(11)] public List<int> pieceGenerateRemainCountList = [];

    // ---- copies of table values from the start of the episode

    [Field(101)] public int[]? spawnerGroupIDs;
    [Field(102)] public int[]? spawnerMaxStages;
    [Field(103)] public int[]? elementGroupIDs;
    [Field(104)] public int[]? elementMaxStages;
    [Field(201)] public List<EpisodeMergeGoalData> episodeMergeGoalDataList = [];

    /// <summary>Returns a UID that was never used before.</summary>
    public uint GenerateUID() => curUID++;

    // ---- spawners: a group has one slot at most

    public MergeSpawnerUserData? GetMergeSpawnerUserDataAt(int index) =>
        index >= 0 && index < spawnerUserDataList.Count ? spawnerUserDataList[index] : null;
    public int GetMergeSpawnerIndex(int spawnerGroupID) => spawnerUserDataList.FindIndex(spawner => spawner.GroupID == spawnerGroupID);
    public MergeSpawnerUserData? GetMergeSpawnerUserDataOfGroup(int spawnerGroupID) =>
        GetMergeSpawnerUserDataAt(GetMergeSpawnerIndex(spawnerGroupID));

    // ---- elements, by the ID of their row (int), by their own UID (uint) or by their cell

    public MergeBaseElementData? GetMergeBaseElementData(int elementID)
    {
        foreach (var element in mergeBaseElementDataList) if (element.ID == elementID) return element;
        return null;
    }

    public MergeBaseElementData? GetMergeBaseElementData(uint UID)
    {
        foreach (var element in mergeBaseElementDataList) if (element.UID == UID) return element;
        return null;
    }

    public MergeBaseElementData? GetMergeBaseElementData(Coord coord) =>
        mergeBoardData.GetCellData(coord) is { elementUID: not 0 } cell ? GetMergeBaseElementData(cell.elementUID) : null;

    public MergeCoverElementData? GetMergeCoverElementData(uint UID)
    {
        foreach (var cover in mergeCoverElementDataList) if (cover.UID == UID) return cover;
        return null;
    }

    public MergeCoverElementData? GetMergeCoverElementData(Coord coord) =>
        mergeBoardData.GetCellData(coord) is { coverElementUID: not 0 } cell ? GetMergeCoverElementData(cell.coverElementUID) : null;

    /// <summary>Returns how many elements with this ID are on the board and in the inventory.</summary>
    public int GetMergeBaseElementCount(int ID)
    {
        var count = 0;
        foreach (var element in mergeBaseElementDataList) if (element.ID == ID) count++;
        return count;
    }

    public sealed class EpisodeMergeGoalData
    {
        [Field(1)] public int siteID;
        [Field(2)] public int[]? consumeElementIDs;
    }
}

namespace Fernwick;

/// The merge game of one player: the board of the running episode, and what lies beside it.
public sealed partial class MergeData
{
    [FireStoreField(1)] public int currentEpisodeID;
    [FireStoreField(2)] public MergeBoardData? mergeBoardData;

    /// One for each slot.
    [FireStoreField(3)] public List<MergeSpawnerUserData?>? spawnerUserDataList;

    /// The next element gets this number.
    [FireStoreField(4)] public uint curUID = 1;
    [FireStoreField(5)] public MergeElementInventoryData? mergeElementInventoryData;

    /// Those on the board, and those in the inventory.
    [FireStoreField(6)] public List<MergeBaseElementData?>? mergeBaseElementDataList;
    [FireStoreField(7)] public MergeElementRewardInventoryData? mergeElementRewardInventoryData;
    [FireStoreField(8)] public List<MergeCoverElementData?>? mergeCoverElementDataList;
    [FireStoreField(9)] public MergeCollectionData? mergeCollectionData;

    // ---- which groups of elements still yield pieces of the puzzle, and how many

    [FireStoreField(10)] public List<int> pieceGenerateLockedGoalElementIDList = [];
    [FireStoreField(11)] public List<int> pieceGenerateRemainCountList = [];

    // ---- what the tables said when the episode began

    [FireStoreField(101)] public int[]? spawnerGroupIDs;
    [FireStoreField(102)] public int[]? spawnerMaxStages;
    [FireStoreField(103)] public int[]? elementGroupIDs;
    [FireStoreField(104)] public int[]? elementMaxStages;
    [FireStoreField(201)] public List<EpisodeMergeGoalData> episodeMergeGoalDataList = [];

    /// Lists of elements that are absent become empty ones.
    public MergeData Clone()
    {
        var copy = FireStoreExtension.Copy(this);
        copy.spawnerUserDataList ??= [];
        copy.mergeBaseElementDataList ??= [];
        copy.mergeCoverElementDataList ??= [];
        return copy;
    }

    public sealed class EpisodeMergeGoalData
    {
        [FireStoreField(1)] public int lockedGoalElementID;
        [FireStoreField(2)] public int[]? consumeElementIDs;

        public EpisodeMergeGoalData Clone() => FireStoreExtension.Copy(this);
    }
}

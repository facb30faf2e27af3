namespace Fernwick;

public sealed class EpisodeData : ASingleIDData_Int
{
    /// <summary>Ending of the names of the island's pictures, as in `lobby/island_{scene}`.</summary>
    public string scene = "";

    public int puzzleWidth;
    public int puzzleHeight;

    /// <summary>Places of the puzzle's pieces, in the order in which the player finds them.</summary>
    public int[] puzzleSequence = [];

    /// <summary>Numbers of pieces at which the player gets a reward.</summary>
    [ArrayGroup(1)] public int[] rewardOrders = [];
    [ArrayGroup(1)] [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];

    /// <summary>`readyRewardID`: reward for building the island. `againRewardID`: reward for building it again.</summary>
    [Dependency(DataManager.Key.GameRewardData)] public int readyRewardID, againRewardID;
    public int releaseLevel;
    [ArrayGroup(2)] public int[] spawnerGroupIDs = [];
    [ArrayGroup(2)] public int[] spawnerMaxStages = [];
    [ArrayGroup(3)] public int[] elementGroupIDs = [];
    [ArrayGroup(3)] public int[] elementMaxStages = [];

    /// <summary>On some islands, merges also leave elements that no building site wants.
    /// They merge into this treasure, which is sold for `treasureCoinCost`.</summary>
    [Dependency(DataManager.Key.MergeElementData, NoneValue = 0)] public int treasureID;
    public int treasureCoinCost;

    /// <summary>Returns whether the element is the treasure or can be merged into it.</summary>
    public bool LeadsToTreasure(int elementID) => treasureID != 0 && MergeIDs.GetGroupID(elementID) == MergeIDs.GetGroupID(treasureID);
    public bool IsTreasure(int elementID) => LeadsToTreasure(elementID) && elementID >= treasureID;

    public int GetSpawnerMaxStage(int spawnerGroupID) => spawnerMaxStages.ElementAtOrDefault(Array.IndexOf(spawnerGroupIDs, spawnerGroupID));
    public int GetElementMaxStage(int elementGroupID) => elementMaxStages.ElementAtOrDefault(Array.IndexOf(elementGroupIDs, elementGroupID));

    public static List<int> GetMergeElementIDListUntilStage(DataManager dataManager, int elementGroupID, int maxStage) =>
        [.. dataManager.GetSortedMergeElementDataList(elementGroupID).Take(maxStage).Select(static element => element.ID)];

    public override string CustomValidation(DataManager dataManager)
    {
        var count = puzzleWidth * puzzleHeight;
        if (puzzleSequence.Length != count)
            return $"puzzleSequence count : {puzzleSequence.Length}. It must be {count}. (Multiple of Width, Height)\n";

        var faults = "";
        for (var i = 0; i < count; i++)
            if (!puzzleSequence.Contains(i)) faults += $"{i} is missing in puzzleSequence. It must contain 0 to {count - 1}.\n";
        for (var i = 1; i < rewardOrders.Length; i++)
        {
            if (rewardOrders[i - 1] >= rewardOrders[i])
                faults += $"Please input rewardOrders data as Ascending. {rewardOrders[i - 1]} >= {rewardOrders[i]}\n";
            if (rewardOrders[i] > count) faults += $"rewardOrders({rewardOrders[i]}) can't contain value that is bigger than PieceCount({count}.\n";
        }
        if (rewardOrders.Length > 0 && rewardOrders[^1] != count)
            faults += $"The Final Reward({rewardOrders[^1]}) isn't equal with pieceCount({count}).\n";
        return elementGroupIDs.Length == 0 ? faults : faults + CheckSpawners(dataManager);
    }

    /// <summary>Checks that the spawners bring only elements that the episode has.</summary>
    string CheckSpawners(DataManager dataManager)
    {
        var elements = elementGroupIDs.Zip(elementMaxStages)
            .SelectMany(group => GetMergeElementIDListUntilStage(dataManager, group.First, group.Second)).ToHashSet();
        var faults = "";
        foreach (var (groupID, maxStage) in spawnerGroupIDs.Zip(spawnerMaxStages))
        {
            foreach (var (index, spawner) in dataManager.GetSortedMergeSpawnerDataList(groupID).Take(maxStage).Index())
            {
                foreach (var id in dataManager.GetElementIDListForSpawner(spawner.ID))
                {
                    if (!elements.Contains(id))
                        faults += $"EpisodeData. SpawnerGroupID:{groupID}, SpawnerStage:{index + 1} can't spawn ElementID:{id}\n";
                }
            }
        }
        return faults;
    }
}

public sealed class MergeElementData : ASingleIDData_Int
{
    /// <summary>Experience that a spawner gets when the player merges this element.</summary>
    public int mergeExp;
    public int cooltimeSecond;
    public int skipCoinCost;
    public int sellCoinCost;
    [Dependency(DataManager.Key.MergeElementData, NoneValue = 0)] public int exchangeElementID;
    public bool ableToDiscard;
    public int size_X;
    public int size_Y;

    /// <summary>Further cells that the element covers, outside of its rectangle.</summary>
    [ArrayGroup(1)] public int[] additionalCoordOffsets_X = [];
    [ArrayGroup(1)] public int[] additionalCoordOffsets_Y = [];
    public bool canMove;
    public bool canStoreInventory;

    /// <summary>No rule reads these two columns.</summary>
    public int mergeElementScore, subtractTimeSecond;
    [Dependency(DataManager.Key.MergeElementData)] public int[] randomChangeElementIDs = [];
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    /// <summary>IDs of the locks that the element opens: see `MEP_LockState`.</summary>
    public int[] removableLockIDs = [];

    /// <summary>IDs of elements of which one appears when this element is merged or tapped; 0 stands for none.
    /// Only elements with an empty list may leave a piece of the puzzle.</summary>
    [Dependency(DataManager.Key.MergeElementData, NoneValue = 0)] public int[] randomGenerateElementIDs = [];
    [Dependency(DataManager.Key.MergeSpawnerData, NoneValue = 0)] public int obtainSpawnerID;

    /// <summary>Name of the element's picture; if empty, the picture is named after the ID.</summary>
    public string imageName = "";
    public int clearExchangeCoinCost;

    List<Coord>? _coordOffsets;

    /// <summary>ID of the element that two of these merge into; 0 for the last of its group.</summary>
    public int MergeResultElementID_Cooked { get; internal set; }

    /// <summary>The element's place in its group, from 1 on.</summary>
    public int Stage_Cooked { get; internal set; }

    /// <summary>Returns the cells that the element covers, relative to its own cell.</summary>
    public List<Coord> GetCoordOffsetList() => _coordOffsets ??= MakeCoordOffsetList();

    public List<Coord> MakeCoordOffsetList()
    {
        var list = new List<Coord>();
        for (var y = 0; y < Math.Max(size_Y, 1); y++)
        {
            for (var x = 0; x < Math.Max(size_X, 1); x++) list.Add(new(x, y));
        }
        foreach (var (x, y) in additionalCoordOffsets_X.Zip(additionalCoordOffsets_Y))
        {
            var offset = new Coord(x, y);
            if (!list.Contains(offset)) list.Add(offset);
            else Log.Error("Data",
                $"MergeElement additionalCoordOffset dup error. ID: {ID}, additionalCoordOffset: {offset}, size: ({size_X}, {size_Y})");
        }
        return list;
    }
    public bool HasChangeElement => randomChangeElementIDs.Length > 0;
    public bool HasGenerateElement => randomGenerateElementIDs.Length > 0;
    public int GetRandomChangeElementID() => randomChangeElementIDs.GetRandomOrDefault();
    public int GetRandomGenerateElementID() => randomGenerateElementIDs.GetRandomOrDefault();
    public int GetRemovableLockIDAt(int position) => removableLockIDs.ElementAtOrDefault(position);
    public int GetElementGroupID() => MergeIDs.GetGroupID(ID);

    /// <summary>True if the player can sell or discard the element. Everything that a spawner brings needs this,
    /// or a full board would be stuck.</summary>
    public bool CanLeave => sellCoinCost > 0 || ableToDiscard;

    public override string CustomValidation(DataManager dataManager)
    {
        if (canMove && GetCoordOffsetList().Count > 1) return $"MergeElementData.ID : {ID} can move, so it must cover one cell.";
        return Resources.Current.Exists($"merge/{(imageName == "" ? ID : imageName)}")
            ? "" : $"Not found merge element view image of MergeElementData.ID : {ID}";
    }
}

public sealed class MergeSpawnerData : ASingleIDData_Int
{
    /// <summary>Experience that the spawner needs to become the next one of its group.</summary>
    public int demandExp;

    /// <summary>Seconds of rest after `spawnCountForCooltimeStart` elements.</summary>
    public float spawnCooltimeSecond;
    public int spawnCountForCooltimeStart;
    public int skipCoinCost;

    /// <summary>Groups of elements whose merges give the spawner experience.</summary>
    public int[] elementGroupIDArray = [];
    public string imageName = "";

    /// <summary>ID of the spawner that this one becomes; 0 for the last of its group.</summary>
    public int NextSpawnerID_Cooked { get; internal set; }

    /// <summary>The spawner's place in its group, from 1 on.</summary>
    public int Stage_Cooked { get; internal set; }

    public int GetSpawnerGroupID() => MergeIDs.GetGroupID(ID);
}

/// <summary>A sequence of elements that a spawner brings, one after another.</summary>
public sealed class MergeSpawnElementData : AData
{
    [Dependency(DataManager.Key.MergeSpawnerData)] public int ID;
    public int subID;
    [Dependency(DataManager.Key.MergeElementData)] public int[] spawnElementIDArray = [];

    public override DataID GetID() => MakeID(ID, subID);
    public static DoubleID MakeID(int id, int subID) => new(id, subID);

    public override string CustomValidation(DataManager dataManager) =>
        string.Concat(spawnElementIDArray.Distinct().Where(id => dataManager.GetMergeElementData(id) is { CanLeave: false })
            .Select(id => $"Spawner {ID} brings {id}, which can neither be sold nor discarded.\n"));
}

/// <summary>The elements that a building site asks for: one for each cell that it covers.
/// The rows of episode 0 hold for all episodes without rows.</summary>
public sealed class EpisodeMergeGoalData : AData
{
    [Dependency(DataManager.Key.EpisodeData, NoneValue = 0)] public int episodeID;
    [Dependency(DataManager.Key.MergeElementData)] public int lockedGoalElementID;
    [Dependency(DataManager.Key.MergeElementData)] public int[] consumeElementIDs = [];

    /// <summary>Elements that the site asks for instead of `consumeElementIDs` if the player wins few levels a week.
    /// If empty, all players get the same.</summary>
    [Dependency(DataManager.Key.MergeElementData)] public int[] lightElementIDs = [];

    public override DataID GetID() => MakeID(episodeID, lockedGoalElementID);
    public static DoubleID MakeID(int episodeID, int siteID) => new(episodeID, siteID);

    /// <summary>Returns the group of the first element that the site asks for.</summary>
    public int GetElementGroupID() => MergeIDs.GetGroupID(consumeElementIDs.FirstOrDefault());
    public bool Wants(int elementGroupID) => Array.Exists(consumeElementIDs, id => MergeIDs.GetGroupID(id) == elementGroupID);
    public int[]? GetConsumeElementIDs(int goalElementID) => goalElementID == lockedGoalElementID ? consumeElementIDs : null;

    public override string CustomValidation(DataManager dataManager)
    {
        if (consumeElementIDs.Contains(0)) return $"Invalid consumeElementID. episodeID:{episodeID}, lockedGoalElementID:{lockedGoalElementID}";
        var cells = dataManager.GetMergeElementData(lockedGoalElementID)?.GetCoordOffsetList().Count;
        return cells == consumeElementIDs.Length && (lightElementIDs.Length == 0 || cells == lightElementIDs.Length)
            ? "" : $"Invalid lockedGoalElementID. episodeID:{episodeID}, lockedGoalElementID:{lockedGoalElementID}";
    }
}

/// <summary>The elements that a finished building site leaves behind.</summary>
public sealed class MergeGoalRewardData : AData
{
    [Dependency(DataManager.Key.EpisodeData, NoneValue = 0)] public int episodeID;
    [Dependency(DataManager.Key.MergeElementData)] public int lockedGoalElementID;
    [Dependency(DataManager.Key.MergeElementData)] public int[] randomGenerateElementIDs = [];
    [Dependency(DataManager.Key.GameRewardData)] public int[] randomRewardIDs = [];

    public override DataID GetID() => MakeID(episodeID, lockedGoalElementID);
    public static DoubleID MakeID(int episodeID, int siteID) => new(episodeID, siteID);
    public int GetRandomGenerateElementID() => randomGenerateElementIDs.GetRandomOrDefault();
    public int GetRandomRewardID() => randomRewardIDs.GetRandomOrDefault();
}

/// <summary>The level that first shows an element, and its lesson.</summary>
public sealed class SignatureOfElementData : ASingleIDData_Int
{
    public int elementID;
    public int fileGroup;
    public int fileLevelID;
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int tutorialID;
}

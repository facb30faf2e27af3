namespace Fernwick;

/// <summary>Makes the board of a new episode. The player keeps all slots of the bag, the spawners in the book,
/// and those spawners that the new episode uses.</summary>
public sealed partial class MergeRules
{
    /// <summary>Returns the authored board of the episode, or that of the first episode if there is none.</summary>
    public static MergeLevelData LoadMergeLevelData(int episodeID) =>
        Resources.Current.Load<MergeLevelData>($"Merge/LevelData/mergeLevelData_{episodeID}")
            ?? Asset.Get<MergeLevelData>("Merge/LevelData/mergeLevelData_1");

    /// <summary>`isLight`: sites want less, for players with little time for levels.</summary>
    public MergeData GetNewMergeData(MergeData old, int episodeID, bool isLight)
    {
        var mergeData = new MergeData { currentEpisodeID = episodeID };
        if (DataManager.I.GetEpisodeData(episodeID) is { } row)
        {
            (mergeData.spawnerGroupIDs, mergeData.spawnerMaxStages) = ([.. row.spawnerGroupIDs], [.. row.spawnerMaxStages]);
            (mergeData.elementGroupIDs, mergeData.elementMaxStages) = ([.. row.elementGroupIDs], [.. row.elementMaxStages]);
        }
        foreach (var goal in Tables.GetGoals(episodeID))
            mergeData.episodeMergeGoalDataList.Add(new() { siteID = goal.lockedGoalElementID,
                consumeElementIDs = [.. isLight && goal.lightElementIDs.Length > 0 ? goal.lightElementIDs : goal.consumeElementIDs] });
        foreach (var _ in old.mergeElementInventoryData.mergeElementDataUIDList) mergeData.mergeElementInventoryData.AddSlot();
        mergeData.mergeElementInventoryData.CheckEnoughSlotList();

        // Spawners start small again. The stages that they had on other islands stay in the book as seen.
        mergeData.mergeCollectionData.discoverSpawnerIDList =
            [.. old.mergeCollectionData.discoverSpawnerIDList.Union(old.mergeCollectionData.unlockedSpawnerIDList)];
        // Take over the spawners from the island before this one: those that the player had there, or those of that island's table row if the player
        // comes from elsewhere.
        var groups = old.currentEpisodeID == episodeID - 1 ? old.spawnerUserDataList.Select(static spawner => spawner.GroupID)
            : DataManager.I.GetEpisodeData(episodeID - 1)?.spawnerGroupIDs ?? [];
        foreach (var group in groups)
        {
            if (mergeData.spawnerGroupIDs?.Contains(group) == false) continue;
            if (Tables.GetSpawnerDataListOf(group)?[0].ID is not { } firstID) continue;
            mergeData.spawnerUserDataList.Add(new() { ID = firstID });
            mergeData.mergeCollectionData.AddUnlockedSpawnerID(firstID);
        }
        LayOut(mergeData, LoadMergeLevelData(episodeID).boardData.cellDataList);
        return mergeData;
    }

    /// <summary>Sorts the cells row by row from the front, because searches go in this order.</summary>
    static void LayOut(MergeData mergeData, List<MergeLevelData_Board.CellData> cells)
    {
        mergeData.mergeBoardData.mergeBoardCellDataList = [.. cells.OrderBy(static cell => cell.coord.y).ThenBy(static cell => cell.coord.x)
            .Select(static cell => new MergeBoardCellData { coord = cell.coord })];
        foreach (var cell in cells)
        {
            if (cell.coverElementID != 0) SetCoverElementData(mergeData, cell.coverElementID, cell.coord);
            if (cell.elementID != 0) MakeElement(mergeData, cell.elementID, cell.coord);
        }
    }
}

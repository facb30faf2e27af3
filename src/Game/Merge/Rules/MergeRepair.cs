namespace Fernwick;

/// <summary>Repairs the merge board of a damaged record, and keeps as much of it as possible. Elements that are moved or lost are logged.</summary>
public static class MergeRepair
{
    public static void FixMerge(PlayerRecord record)
    {
        var mergeData = record.mergeData;
        if (DataManager.I.GetEpisodeData(mergeData.currentEpisodeID) is not { } episode) return;
        try
        {
            mergeData.mergeBaseElementDataList.RemoveAll(static element => element is null or { ID: 0 });
            mergeData.mergeCoverElementDataList.RemoveAll(static cover => cover is null || MergeCoverElementObjectData.Find(cover.ID) is null);
            mergeData.spawnerUserDataList.RemoveAll(static spawner => spawner is null);
            mergeData.mergeBoardData.mergeBoardCellDataList.RemoveAll(static cell => cell is null);
            AddMissingSpawners(mergeData, episode);
            FixMerge_Element_CellData(mergeData);
            FixCovers(mergeData);
            FixMerge_Element_List(mergeData);
            CheckMergeElementInventoryData(mergeData);
        }
        catch (Exception e)
        {
            Log.Error("Merge", "FixMerge failed.", e);
        }
    }

    /// <summary>Adds each spawner of the episode that the player neither has nor can get from an element on the board.</summary>
    static void AddMissingSpawners(MergeData mergeData, EpisodeData episode)
    {
        foreach (var (slot, group) in episode.spawnerGroupIDs.Index())
        {
            if (mergeData.GetMergeSpawnerIndex(group) >= 0 || Global.MergeHost.MergeChains.GetSpawnerDataListOf(group)?[0].ID is not { } firstID)
                continue;
            if (mergeData.mergeBaseElementDataList.Exists(element => DataManager.I.GetMergeElementData(element.ID) is { obtainSpawnerID: var id }
                && MergeIDs.GetGroupID(id) == group)) continue;
            mergeData.spawnerUserDataList.Insert(Math.Min(slot, mergeData.spawnerUserDataList.Count), new() { ID = firstID });
        }
    }

    /// <summary>Clears cells that refer to a missing cover or element.
    /// If several cells refer to an element that covers only one, clears all but the first.</summary>
    static void FixMerge_Element_CellData(MergeData mergeData)
    {
        var seen = new Dictionary<uint, Coord>();
        foreach (var cell in mergeData.mergeBoardData.mergeBoardCellDataList)
        {
            if (cell.coverElementUID != 0 && mergeData.GetMergeCoverElementData(cell.coverElementUID) is null) cell.coverElementUID = 0;
            if (cell.elementUID == 0) continue;
            var element = mergeData.GetMergeBaseElementData(cell.elementUID);
            if (element is null) Log.Error("Merge", $"No beData. UID: {cell.elementUID}, Coord: {cell.coord}");
            else if (seen.TryAdd(cell.elementUID, cell.coord) || DataManager.I.GetMergeElementData(element.ID)?.GetCoordOffsetList().Count > 1)
                continue;
            else Log.Error("Merge", $"Merge element dup error. Coord1: {seen[cell.elementUID]}, Coord2: {cell.coord}");
            cell.elementUID = 0;
        }
    }

    /// <summary>Corrects the `coord` of covers that lie in another cell.</summary>
    static void FixCovers(MergeData mergeData)
    {
        var board = mergeData.mergeBoardData;
        foreach (var cover in mergeData.mergeCoverElementDataList)
            if (board.GetCellData(cover.coord)?.coverElementUID != cover.UID
                && board.mergeBoardCellDataList.Find(cell => cell.coverElementUID == cover.UID) is { } cell) cover.coord = cell.coord;
    }

    /// <summary>Corrects the `coord` of elements, and finds a place for those that are neither on the board nor in the bag.</summary>
    static void FixMerge_Element_List(MergeData mergeData)
    {
        var (board, bag) = (mergeData.mergeBoardData, mergeData.mergeElementInventoryData);
        foreach (var element in Enumerable.Reverse(mergeData.mergeBaseElementDataList).ToList())
        {
            var description = $"UID: {element.UID}, ID: {element.ID}, Coord: {element.coord}";
            if (board.FindCellData(element.UID) is { } cell)
            {
                if (bag.ResetSlotData(element.UID))
                    Log.Error("Merge", $"Merge element is both in inventory, cells. Remove from inventory. {description}");
                if (board.GetCellData(element.coord)?.elementUID == element.UID) continue;
                Log.Error("Merge", $"Merge element coord is different between beData and cellData. {description}, Coord of cellData: {cell.coord}");
                element.coord = cell.coord;
            }
            else if (!bag.ContainsMergeElementDataUID(element.UID)) FindPlace(mergeData, element, description);
        }
    }

    static void FindPlace(MergeData mergeData, MergeBaseElementData element, string description)
    {
        if (mergeData.mergeBoardData.FindEmptyCellData() is { } cell)
        {
            Log.Error("Merge", $"Merge element is not in neither inventory, cells. Put to empty cell. {description}, NewCoord: {cell.coord}");
            (cell.elementUID, element.coord) = (element.UID, cell.coord);
        }
        else if (mergeData.mergeElementInventoryData.AddMergeElementDataUIDList(element.UID))
        {
            Log.Error("Merge", $"Merge element is not in neither inventory, cells. Put into inventory. {description}");
            element.coord = Coord.none;
        }
        else
        {
            Log.Error("Merge", $"Merge element is not in inventory, cells. No empty cell, inventory is full. Remove beData. {description}");
            mergeData.mergeBaseElementDataList.Remove(element);
        }
    }

    static void CheckMergeElementInventoryData(MergeData mergeData)
    {
        var bag = mergeData.mergeElementInventoryData;
        bag.CheckEnoughSlotList();
        foreach (var UID in bag.mergeElementDataUIDList.ToArray())
            if (UID != 0 && mergeData.GetMergeBaseElementData(UID) is null) bag.ResetSlotData(UID);
    }
}

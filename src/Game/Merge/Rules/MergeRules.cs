namespace Fernwick;

/// <summary>The rules of the merge board. They change the record that a protocol passes to them, use no screen,
/// and return the steps that they have taken, in order.</summary>
public sealed partial class MergeRules(MergeHost host)
{
    public const int SpawnElementConsumeEnergy = 1;

    /// <summary>Number of buildings on the first island that are offered one at a time.</summary>
    const int BuildingsInOrder = 2;

    MergeChains Tables => host.MergeChains;

    static MergeElementData? RowOf(MergeBaseElementData element) => DataManager.I.GetMergeElementData(element.ID);

    // ---- elements and covers in their cells

    /// <summary>Returns all things that a site wanted when the island was begun, including delivered ones.
    /// New tables don't change this list.</summary>
    public static int[] GetWishes(MergeData mergeData, int siteID) =>
        mergeData.episodeMergeGoalDataList.Find(goal => goal.siteID == siteID)?.consumeElementIDs
            ?? DataManager.I.GetEpisodeMergeGoalData(mergeData.currentEpisodeID, siteID)?.GetConsumeElementIDs(siteID) ?? [];

    /// <summary>True while a newcomer should build another site first, so this one hides its wishes.</summary>
    public static bool WaitsForTheFirst(MergeData mergeData, int siteID) => FindFirst(mergeData) is not 0 and var first && siteID != first;

    /// <summary>Returns the site to build first on the first island: the one that asks for least. Returns 0 if the player may choose.</summary>
    public static int FindFirst(MergeData mergeData)
    {
        if (mergeData.currentEpisodeID != 1) return 0;
        var goals = Global.MergeHost.MergeChains.GetGoals(1);
        var left = goals.Select(static goal => goal.lockedGoalElementID).Where(id => mergeData.GetMergeBaseElementData(id) is not null).ToList();
        return goals.Count - left.Count < BuildingsInOrder ? left.MinBy(id => GetWishes(mergeData, id).Sum(MergeWish.WorthOf)) : 0;
    }

    static MergeBaseElementData MakeElement(MergeData mergeData, int elementID, Coord coord)
    {
        var element = new MergeBaseElementData { UID = mergeData.GenerateUID(), ID = elementID, coord = coord };
        SetElementData(mergeData, element);
        if (RowOf(element) is { cooltimeSecond: > 0 } row) element.UnlockTime = GameTimeManager.UtcNow.AddSeconds(row.cooltimeSecond).Ticks;
        if (MergeIDs.IsSite(elementID))
        {
            element.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [.. GetWishes(mergeData, elementID)] });
        }
        return element;
    }

    /// <summary>Enters the element into all cells that it covers, and adds it to the end of the list.</summary>
    static void SetElementData(MergeData mergeData, MergeBaseElementData element)
    {
        if (RowOf(element) is not { } row)
        {
            Log.Error("Merge", $"There is no element {element.ID}.");
            return;
        }
        foreach (var offset in row.GetCoordOffsetList())
        {
            if (mergeData.mergeBoardData.GetCellData(element.coord + offset) is { } cell) cell.elementUID = element.UID;
            else Log.Error("Merge",
                $"The MergeBoardElement cannot be placed completely. episodeID: {mergeData.currentEpisodeID}, "
                    + $"coord: {element.coord + offset}, mergeBoardElementID: {element.ID}");
        }
        if (CoverOn(mergeData, element.coord) is not { } cover) mergeData.mergeCollectionData.AddUnlockedElementID(element.ID);
        else if (cover.unlockByType == MergeBoardCellUnlockByType.ByMerged) mergeData.mergeCollectionData.AddDiscoverElementID(element.ID);
        mergeData.mergeBaseElementDataList.Add(element);
    }

    static void RemoveElementData(MergeData mergeData, MergeBaseElementData element)
    {
        foreach (var cell in mergeData.mergeBoardData.mergeBoardCellDataList) if (cell.elementUID == element.UID) cell.elementUID = 0;
        mergeData.mergeBaseElementDataList.Remove(element);
    }

    static void SetCoverElementData(MergeData mergeData, int coverID, Coord coord)
    {
        if (MergeCoverElementObjectData.Find(coverID) is not { } data)
        {
            Log.Error("Merge", $"There is no cover {coverID}.");
            return;
        }
        var cover = new MergeCoverElementData { UID = mergeData.GenerateUID(), ID = coverID, coord = coord };
        foreach (var offset in data.GetCoordOffsetList())
        {
            if (mergeData.mergeBoardData.GetCellData(coord + offset) is { } cell) cell.coverElementUID = cover.UID;
            else Log.Error("Merge",
                $"The CoverElement cannot be placed completely. episodeID: {mergeData.currentEpisodeID}, coord: {coord + offset}");
        }
        mergeData.mergeCoverElementDataList.Add(cover);
    }

    static void RemoveCoverElementData(MergeData mergeData, MergeCoverElementData cover)
    {
        foreach (var cell in mergeData.mergeBoardData.mergeBoardCellDataList) if (cell.coverElementUID == cover.UID) cell.coverElementUID = 0;
        mergeData.mergeCoverElementDataList.Remove(cover);
    }

    static MergeCoverElementObjectData? CoverOn(MergeData mergeData, Coord coord) =>
        mergeData.GetMergeCoverElementData(coord) is { } cover ? MergeCoverElementObjectData.Find(cover.ID) : null;

    /// <summary>Replaces the element in this cell. An ID of 0 empties the cell.</summary>
    public static MergeBaseElementData? SetElementOnBoard(MergeData mergeData, int elementID, Coord coord)
    {
        if (mergeData.GetMergeBaseElementData(coord) is { } before) RemoveElementData(mergeData, before);
        return elementID == 0 ? null : MakeElement(mergeData, elementID, coord);
    }

    /// <summary>Takes an element off the board for the bag. The record's list of elements still contains the element.</summary>
    internal static void TakeOffBoard(MergeData mergeData, MergeBaseElementData element)
    {
        RemoveElementData(mergeData, element);
        element.coord = Coord.none;
        mergeData.mergeBaseElementDataList.Add(element);
    }

    internal static void PutOnBoard(MergeData mergeData, MergeBaseElementData element, Coord coord)
    {
        RemoveElementData(mergeData, element);
        element.coord = coord;
        SetElementData(mergeData, element);
    }

    /// <summary>Puts an element that has waited beside the board into this cell.
    /// Such an element can be opened at once, without the usual waiting time.</summary>
    internal static MergeBaseElementData TakeReward(MergeData mergeData, MergeElementRewardData reward, Coord coord)
    {
        mergeData.mergeElementRewardInventoryData.mergeElementRewardDataList.Remove(reward);
        var element = MakeElement(mergeData, reward.ID, coord);
        element.UnlockTime = 0;
        return element;
    }

    /// <summary>Clears the island: covers, elements, the bag, and what waits beside the board. Only buildings stay.</summary>
    internal static void RemoveAllButLandmarks(MergeData mergeData)
    {
        foreach (var cover in mergeData.mergeCoverElementDataList.ToArray()) RemoveCoverElementData(mergeData, cover);
        foreach (var element in mergeData.mergeBaseElementDataList.FindAll(static element => !MergeIDs.IsLandmark(element.ID)))
        {
            mergeData.mergeElementInventoryData.ResetSlotData(element.UID);
            RemoveElementData(mergeData, element);
        }
        mergeData.mergeElementRewardInventoryData.mergeElementRewardDataList.Clear();
    }

    // ---- free cells and partners

    /// <summary>Returns the nearest free cell, at random if several are equally near; null if the board is full.</summary>
    static MergeBoardCellData? FindEmptyCellNear(MergeData mergeData, Coord coord)
    {
        var (nearest, distance, count) = ((MergeBoardCellData?)null, int.MaxValue, 0);
        foreach (var cell in mergeData.mergeBoardData.mergeBoardCellDataList)
        {
            if (!cell.IsEmpty || cell.coord == coord || Coord.Distance(cell.coord, coord) is var d && d > distance) continue;
            count = d < distance ? 1 : count + 1;
            if (World.Current.Random.Range(0, count) == 0) nearest = cell;
            distance = d;
        }
        return nearest;
    }

    /// <summary>True if the element has a next stage that the episode allows.</summary>
    public bool CanMerge(MergeData mergeData, MergeElementData row) =>
        row.MergeResultElementID_Cooked != 0
            && row.Stage_Cooked < (DataManager.I.GetEpisodeData(mergeData.currentEpisodeID)?.GetElementMaxStage(row.GetElementGroupID()) ?? 0);

    static bool CanBePair(MergeData mergeData, MergeBaseElementData touched, MergeBaseElementData other) =>
        other.ID == touched.ID && other.UID != touched.UID && mergeData.mergeBoardData.GetCellData(other.coord) is { } cell
        && (cell.coverElementUID == 0 || IsUnderThinCover(mergeData, other));

    /// <summary>True for elements in thin fog. They can merge, which opens the fog.</summary>
    public static bool IsUnderThinCover(MergeData mergeData, MergeBaseElementData element) =>
        CoverOn(mergeData, element.coord) is { unlockByType: MergeBoardCellUnlockByType.ByMerged };

    /// <summary>False for elements in thick fog or parcels, which can't merge.</summary>
    public static bool IsInReach(MergeData mergeData, MergeBaseElementData element) =>
        mergeData.GetMergeCoverElementData(element.coord) is null || IsUnderThinCover(mergeData, element);

    /// <summary>Returns the best partner for the touched element. Partners in thin fog come first, then those further up
    /// on the board, then the nearest.</summary>
    public MergeBaseElementData? FindPairElement(MergeData mergeData, MergeBaseElementData touched)
    {
        var (pair, best) = ((MergeBaseElementData?)null, (1, 1, int.MaxValue));
        foreach (var other in mergeData.mergeBaseElementDataList)
        {
            if (!CanBePair(mergeData, touched, other)) continue;
            var isCovered = mergeData.mergeBoardData.GetCellData(other.coord)!.coverElementUID != 0;
            var isAbove = other.coord.x + other.coord.y > touched.coord.x + touched.coord.y;
            var rank = (isCovered ? 0 : 1, isAbove ? 0 : 1, Coord.Distance(other.coord, touched.coord));
            if (rank.CompareTo(best) < 0) (pair, best) = (other, rank);
        }
        return pair;
    }

    /// <summary>Returns the building site that gets a tapped thing: the one with the fewest open wishes among the sites that want the
    /// thing. Covered sites get nothing.</summary>
    public static MergeBaseElementData? FindGoalFor(MergeData mergeData, int elementID)
    {
        var (found, best) = ((MergeBaseElementData?)null, (int.MaxValue, 0, 0));
        foreach (var site in mergeData.mergeBaseElementDataList)
        {
            if (site.GetWishesWith(elementID) is not { } wishes || mergeData.GetMergeCoverElementData(site.coord) is not null) continue;
            var rank = (wishes.Count, site.coord.x, site.coord.y);
            if (rank.CompareTo(best) < 0) (found, best) = (site, rank);
        }
        return found;
    }

    /// <summary>Returns the things for all open wishes of a site, if all of them lie free on the board; otherwise an empty list.</summary>
    public static List<MergeBaseElementData> FindAllFor(MergeData mergeData, MergeBaseElementData site)
    {
        var found = new List<MergeBaseElementData>();
        if (mergeData.GetMergeCoverElementData(site.coord) is not null) return found;
        foreach (var id in site.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList ?? [])
        {
            if (mergeData.mergeBaseElementDataList.Find(thing => thing.ID == id && !found.Contains(thing)
                && mergeData.mergeBoardData.GetCellData(thing.coord) is { coverElementUID: 0 }) is not { } thing) return [];
            found.Add(thing);
        }
        return found;
    }

    /// <summary>True if a site or a covered element still needs this thing, something that it can become,
    /// or something that its merges leave.</summary>
    public bool IsOfUse(MergeData mergeData, int elementID)
    {
        var ways = (Tables.GetCanMergeElementDataListOf(MergeIDs.GetGroupID(elementID)) ?? []).Where(row => row.ID >= elementID)
            .SelectMany(static row => row.randomGenerateElementIDs).Where(MergeIDs.CanMergeElementID).Append(elementID).ToList();
        return mergeData.mergeBaseElementDataList.Exists(other => MergeIDs.IsSite(other.ID)
            ? other.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Exists(LeadsTo) is true
            : mergeData.GetMergeCoverElementData(other.coord) is not null && LeadsTo(other.ID));

        bool LeadsTo(int id) => ways.Exists(way => id >= way && MergeIDs.GetGroupID(id) == MergeIDs.GetGroupID(way));
    }

    /// <summary>True if a merge of this thing leaves enough of its kind for all sites and covered elements that need one. If no open site wants the
    /// thing, a merge is also fine when it opens fog, or when its result is needed.</summary>
    public bool MergesWithoutWaste(MergeData mergeData, MergeBaseElementData thing)
    {
        if (RowOf(thing) is not { } row || !CanMerge(mergeData, row) || FindPairElement(mergeData, thing) is not { } partner) return false;
        var waiting = CountWaitingFor(mergeData, thing.ID);
        return waiting == 0
            || !CheckConsumable(mergeData, thing.ID)
                && (IsUnderThinCover(mergeData, partner) || IsOfUse(mergeData, row.MergeResultElementID_Cooked))
            || mergeData.mergeBaseElementDataList.Count(other => other.ID == thing.ID && mergeData.GetMergeCoverElementData(other.coord) is null)
                >= waiting + 2;
    }

    /// <summary>Counts the sites' wishes for this element, and the covered elements that need it to merge.</summary>
    static int CountWaitingFor(MergeData mergeData, int elementID) => mergeData.mergeBaseElementDataList.Sum(other => MergeIDs.IsSite(other.ID)
        ? other.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Count(id => id == elementID) ?? 0
        : other.ID == elementID && mergeData.GetMergeCoverElementData(other.coord) is not null ? 1 : 0);

    /// <summary>True if a building site wants something that this spawner makes in any of its stages,
    /// or if the spawner's things can open thin fog.</summary>
    public bool IsOfUse(MergeData mergeData, MergeSpawnerUserData spawner) =>
        IsWanted(mergeData, spawner) || FindInFog(mergeData, spawner) is not null;

    /// <summary>Returns the element in thin fog that still needs things of this spawner, or null.
    /// Also null while a building site needs them.</summary>
    public MergeBaseElementData? FindLastUse(MergeData mergeData, MergeSpawnerUserData spawner) =>
        IsWanted(mergeData, spawner) ? null : FindInFog(mergeData, spawner);

    /// <summary>Returns a site that wants things of this spawner, if the player already has enough things for all
    /// sites and all fog; otherwise null.</summary>
    public MergeBaseElementData? FindServed(MergeData mergeData, MergeSpawnerUserData spawner)
    {
        var sites = mergeData.mergeBaseElementDataList.FindAll(site => Wants(site, spawner));
        return sites.Exists(site => mergeData.GetMergeCoverElementData(site.coord) is not null) || FindInFog(mergeData, spawner) is not null
            || MergeWish.FindLacking(mergeData, Tables.GetGroupsOfSpawner(spawner.GroupID)).Count > 0 ? null : sites.FirstOrDefault();
    }

    bool IsWanted(MergeData mergeData, MergeSpawnerUserData spawner) => mergeData.mergeBaseElementDataList.Exists(site => Wants(site, spawner));

    bool Wants(MergeBaseElementData site, MergeSpawnerUserData spawner) => MergeIDs.IsSite(site.ID)
        && site.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Exists(id => Brings(spawner, id)) is true;

    /// <summary>Returns an element in thin fog that things of this spawner can merge with,
    /// while fog still covers a building site; otherwise null.</summary>
    MergeBaseElementData? FindInFog(MergeData mergeData, MergeSpawnerUserData spawner) =>
        mergeData.mergeBaseElementDataList.Exists(site => MergeIDs.IsSite(site.ID) && mergeData.GetMergeCoverElementData(site.coord) is not null)
            ? mergeData.mergeBaseElementDataList.Find(thing => Brings(spawner, thing.ID) && IsUnderThinCover(mergeData, thing)) : null;

    bool Brings(MergeSpawnerUserData spawner, int elementID) => Tables.GetGroupsOfSpawner(spawner.GroupID).Contains(MergeIDs.GetGroupID(elementID));

    /// <summary>True if a building site wants this thing now.</summary>
    public static bool CheckConsumable(MergeData mergeData, int elementID) => FindGoalFor(mergeData, elementID) is not null;
}

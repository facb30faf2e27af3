namespace Fernwick;

/// The rules of the merge board. They work on the record that a protocol hands them, and know no screen.
/// What they did goes into a list of actions, in the order in which it happened.
public sealed partial class MergeRules(MergeHost host)
{
    public const int SPAWN_ELEMENT_CONSUME_ENERGY = 1;

    /// On the first island.
    const int BuildingsInOrder = 2;

    MergeChains Tables => host.MergeChains;

    static MergeElementData? RowOf(MergeBaseElementData element) => DataManager.I.GetMergeElementData(element.ID);

    // ---- elements and lids come to their cells, and leave them

    /// All that a site asks for. An island that was begun stays as it was then, whatever newer tables say.
    public static int[] GetWishes(MergeData mergeData, int siteID) =>
        mergeData.episodeMergeGoalDataList.Find(goal => goal.siteID == siteID)?.consumeElementIDs
            ?? DataManager.I.GetEpisodeMergeGoalData(mergeData.currentEpisodeID, siteID)?.GetConsumeElementIDs(siteID) ?? [];

    /// Newcomers have one building to think of: the others show their wishes when it stands.
    public static bool WaitsForTheFirst(MergeData mergeData, int siteID) => FindFirst(mergeData) is not 0 and var first && siteID != first;

    /// The mill, and then what asks for least. From the third building on, the choice is free: 0.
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

    /// Puts it where its record says. What has moved goes to the end of the list.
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

    /// In place of whatever is there. Without an element, the cell is emptied.
    public static MergeBaseElementData? SetElementOnBoard(MergeData mergeData, int elementID, Coord coord)
    {
        if (mergeData.GetMergeBaseElementData(coord) is { } before) RemoveElementData(mergeData, before);
        return elementID == 0 ? null : MakeElement(mergeData, elementID, coord);
    }

    /// Into the bag, where an element keeps its record but has no cell.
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

    /// It has waited beside the board.
    internal static MergeBaseElementData TakeReward(MergeData mergeData, MergeElementRewardData reward, Coord coord)
    {
        mergeData.mergeElementRewardInventoryData.mergeElementRewardDataList.Remove(reward);
        return MakeElement(mergeData, reward.ID, coord);
    }

    /// With all lids, from the bag too, and from beside the board.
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

    // ---- where something new can lie, and what goes with what

    /// One of the nearest, by chance.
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

    /// It has a next stage, and the episode allows it.
    public bool CanMerge(MergeData mergeData, MergeElementData row) =>
        row.MergeResultElementID_Cooked != 0
            && row.Stage_Cooked < (DataManager.I.GetEpisodeData(mergeData.currentEpisodeID)?.GetElementMaxStage(row.GetElementGroupID()) ?? 0);

    static bool CanBePair(MergeData mergeData, MergeBaseElementData touched, MergeBaseElementData other) =>
        other.ID == touched.ID && other.UID != touched.UID && mergeData.mergeBoardData.GetCellData(other.coord) is { } cell
        && (cell.coverElementUID == 0 || IsUnderThinCover(mergeData, other));

    /// A merge opens thin fog, so what lies under it can take part.
    public static bool IsUnderThinCover(MergeData mergeData, MergeBaseElementData element) =>
        CoverOn(mergeData, element.coord) is { unlockByType: MergeBoardCellUnlockByType.ByMerged };

    /// Thick fog and parcels keep what they hide to themselves.
    public static bool IsInReach(MergeData mergeData, MergeBaseElementData element) =>
        mergeData.GetMergeCoverElementData(element.coord) is null || IsUnderThinCover(mergeData, element);

    /// Under fog rather than free, farther up rather than below, near rather than far.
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

    /// The building site that wants such a thing most: the one that lacks least. What lies under a lid can't be fed.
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

    /// All that a building still wants, if it lies free on the lawn; else nothing.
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

    /// Whether a building, or something in fog, still waits for it, for what it can become, or for what its merges leave behind.
    public bool IsOfUse(MergeData mergeData, int elementID)
    {
        var ways = (Tables.GetCanMergeElementDataListOf(MergeIDs.GetGroupID(elementID)) ?? []).Where(row => row.ID >= elementID)
            .SelectMany(static row => row.randomGenerateElementIDs).Where(MergeIDs.CanMergeElementID).Append(elementID).ToList();
        return mergeData.mergeBaseElementDataList.Exists(other => MergeIDs.IsSite(other.ID)
            ? other.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Exists(LeadsTo) is true
            : mergeData.GetMergeCoverElementData(other.coord) is not null && LeadsTo(other.ID));

        bool LeadsTo(int id) => ways.Exists(way => id >= way && MergeIDs.GetGroupID(id) == MergeIDs.GetGroupID(way));
    }

    /// It has a partner, and enough of its like are left for all that wait for just that. What only fog waits for may become something else that is
    /// needed, and a merge that opens fog is never in vain.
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

    /// Sites that want just this, and such things in fog.
    static int CountWaitingFor(MergeData mergeData, int elementID) => mergeData.mergeBaseElementDataList.Sum(other => MergeIDs.IsSite(other.ID)
        ? other.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Count(id => id == elementID) ?? 0
        : other.ID == elementID && mergeData.GetMergeCoverElementData(other.coord) is not null ? 1 : 0);

    /// Whether a building still waits for something that this spawner brings, now or when it has grown. So does fog that it can open at once.
    public bool IsOfUse(MergeData mergeData, MergeSpawnerUserData spawner) =>
        IsWanted(mergeData, spawner) || FindInFog(mergeData, spawner) is not null;

    /// No building waits for anything of it any more, but this thing in fog.
    public MergeBaseElementData? FindLastUse(MergeData mergeData, MergeSpawnerUserData spawner) =>
        IsWanted(mergeData, spawner) ? null : FindInFog(mergeData, spawner);

    /// A building that waits for what this spawner has brought, when no building and nothing in fog lacks any more of that.
    public MergeBaseElementData? FindServed(MergeData mergeData, MergeSpawnerUserData spawner)
    {
        var sites = mergeData.mergeBaseElementDataList.FindAll(site => Wants(site, spawner));
        return sites.Exists(site => mergeData.GetMergeCoverElementData(site.coord) is not null) || FindInFog(mergeData, spawner) is not null
            || MergeWish.FindLacking(mergeData, Tables.GetGroupsOfSpawner(spawner.GroupID)).Count > 0 ? null : sites.FirstOrDefault();
    }

    bool IsWanted(MergeData mergeData, MergeSpawnerUserData spawner) => mergeData.mergeBaseElementDataList.Exists(site => Wants(site, spawner));

    bool Wants(MergeBaseElementData site, MergeSpawnerUserData spawner) => MergeIDs.IsSite(site.ID)
        && site.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Exists(id => Brings(spawner, id)) is true;

    /// As long as any fog hides a site. Fog that only its neighbours open can't use anything yet.
    MergeBaseElementData? FindInFog(MergeData mergeData, MergeSpawnerUserData spawner) =>
        mergeData.mergeBaseElementDataList.Exists(site => MergeIDs.IsSite(site.ID) && mergeData.GetMergeCoverElementData(site.coord) is not null)
            ? mergeData.mergeBaseElementDataList.Find(thing => Brings(spawner, thing.ID) && IsUnderThinCover(mergeData, thing)) : null;

    bool Brings(MergeSpawnerUserData spawner, int elementID) => Tables.GetGroupsOfSpawner(spawner.GroupID).Contains(MergeIDs.GetGroupID(elementID));

    /// Whether a building site waits for it.
    public static bool CheckConsumable(MergeData mergeData, int elementID) => FindGoalFor(mergeData, elementID) is not null;
}

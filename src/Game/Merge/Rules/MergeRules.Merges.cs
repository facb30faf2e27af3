namespace Fernwick;

/// <summary>Merges two elements, and opens the covers above and around the result.</summary>
public sealed partial class MergeRules
{
    /// <summary>Merges the touched element with the one at `mergeTargetCoord` if possible, else with the best partner.
    /// The caller removes the touched element.</summary>
    bool DoAction_Merge(List<AAction> actions, MergeData mergeData, MergeBaseElementData touched, MergeElementData row, Coord mergeTargetCoord)
    {
        var other = mergeData.GetMergeBaseElementData(mergeTargetCoord) is { } hinted && CanBePair(mergeData, touched, hinted)
            ? hinted : FindPairElement(mergeData, touched);
        if (other is null) actions.Add(new Action_Merge { touchCoord = touched.coord, errorCode = ProtocolErrorCode.Fail });
        else DoAction_Merge(actions, mergeData, touched, row, other);
        return other is not null;
    }

    void DoAction_Merge(List<AAction> actions, MergeData mergeData, MergeBaseElementData touched, MergeElementData row, MergeBaseElementData other)
    {
        actions.Add(new Action_Merge { touchCoord = touched.coord, pairCoord = other.coord });
        RemoveElementData(mergeData, other);
        MakeElement(mergeData, row.MergeResultElementID_Cooked, other.coord);
        DoAction_SpawnerGetExp(actions, mergeData, row);
        DoAction_UnlockMergeCover(actions, mergeData, other.coord);
    }

    // ---- covers: a merge opens the cover above its result, then opened cells open their neighbours

    static void DoAction_UnlockMergeCover(List<AAction> actions, MergeData mergeData, Coord coord)
    {
        if (mergeData.GetMergeCoverElementData(coord) is not { } cover
            || MergeCoverElementObjectData.Find(cover.ID) is not { unlockByType: MergeBoardCellUnlockByType.ByMerged } data) return;
        OpenCover(mergeData, cover, data);
        var unlock = new Action_UnlockMergeCover();
        actions.Add(unlock);
        foreach (var offset in data.GetCoordOffsetList()) unlock.coordList.Add(cover.coord + offset);
        var visited = new HashSet<Coord>();
        foreach (var opened in unlock.coordList) UnlockSideCovers(actions, visited, mergeData, opened);
    }

    /// <summary>Removes a cover, or replaces it with the next one, and notes the element below in the collection.</summary>
    static void OpenCover(MergeData mergeData, MergeCoverElementData cover, MergeCoverElementObjectData data)
    {
        RemoveCoverElementData(mergeData, cover);
        if (data.changeElementID != 0) SetCoverElementData(mergeData, data.changeElementID, cover.coord);
        if (mergeData.GetMergeBaseElementData(cover.coord) is not { } element) return;
        if (data.changeElementID == 0) mergeData.mergeCollectionData.AddUnlockedElementID(element.ID);
        else if (CoverOn(mergeData, cover.coord) is { unlockByType: MergeBoardCellUnlockByType.ByMerged })
            mergeData.mergeCollectionData.AddDiscoverElementID(element.ID);
    }

    static void UnlockSideCovers(List<AAction> actions, HashSet<Coord> visited, MergeData mergeData, Coord coord)
    {
        foreach (var side in (ReadOnlySpan<Coord>)[Coord.up, Coord.down, Coord.left, Coord.right])
            if (visited.Add(coord + side)) DoAction_UnlockSideCover(actions, visited, mergeData, coord + side);
    }

    /// <summary>Opens the cover of this cell because a cell beside it is open, and then those of the next cells. A large element opens in all its
    /// cells together. Building sites don't open their neighbours.</summary>
    static void DoAction_UnlockSideCover(List<AAction> actions, HashSet<Coord> visited, MergeData mergeData, Coord coord)
    {
        if (CoverOn(mergeData, coord) is not { unlockByType: MergeBoardCellUnlockByType.BySideUnlockedCell }) return;
        var unlock = new Action_UnlockSideCover();
        actions.Add(unlock);
        var element = mergeData.GetMergeBaseElementData(coord);
        if (element is not null && RowOf(element) is { } row)
            foreach (var offset in row.GetCoordOffsetList()) unlock.coordList.Add(element.coord + offset);
        else unlock.coordList.Add(coord);
        foreach (var cell in unlock.coordList)
            if (mergeData.GetMergeCoverElementData(cell) is { } cover && MergeCoverElementObjectData.Find(cover.ID) is { } data)
                OpenCover(mergeData, cover, data);
        if (element is not null && MergeIDs.IsSite(element.ID)) return;
        foreach (var cell in unlock.coordList)
            if (mergeData.mergeBoardData.GetCellData(cell) is { coverElementUID: 0 }) UnlockSideCovers(actions, visited, mergeData, cell);
    }
}

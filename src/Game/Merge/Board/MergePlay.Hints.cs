namespace Fernwick;

/// <summary>Hints for a player who has stopped touching the board.</summary>
public sealed partial class MergePlay
{
    /// <summary>Seconds until a hint points at a thing that only one building can use.</summary>
    const float ConsumeHintDelay = 2;

    /// <summary>Seconds until a hint points at a thing for which the player can choose between buildings.</summary>
    const float ChoiceHintDelay = 12;

    static readonly (Coord, Coord) _noPair = (Coord.none, Coord.none);

    MergeBoardCell? _lastRecommendCell, _lastRecommendPairCell, _lastRecommendSiteCell, _lastRecommendConsumeElementCell;
    int _lastRecommendSpawnerSlotIndex = -1;

    /// <summary>Pair of the last hint. Kept after the hint has disappeared, because the tap that ends the hint merges this pair.</summary>
    (Coord, Coord) _lastRecommendCoordPair = _noPair;
    Node? _finger;

    /// <summary>Cells that `CallToMerge` has highlighted.</summary>
    readonly List<MergeBoardCell> _highlighted = [];

    /// <summary>Message that belongs to the current hint, and is removed with it.</summary>
    string _hintWords = "";
    Routine? _recommendConsume;

    bool IsShowingConsumeHint => _lastRecommendSiteCell is not null && _lastRecommendConsumeElementCell is not null;

    static MergeRules Rules => Global.MergeHost.MergeRules;

    public static bool IsLessonShowing => BehaviorTreeManager.I is { IsShowing: true };

    public MergeRecommendType CheckRecommend()
    {
        if (IsShowingConsumeHint || _lastRecommendCell is not null || _highlighted.Count > 0 || _lastRecommendSpawnerSlotIndex != -1)
            return MergeRecommendType.None;
        if (HasPair || FindUseful() is not null) return MergeRecommendType.Merge;
        return MergeInfo.mergeBoardData.FindEmptyCellData() is null ? MergeRecommendType.Inventory : MergeRecommendType.Spawn;
    }

    public void ShowRecommend(MergeRecommendType type)
    {
        switch (type)
        {
            case MergeRecommendType.Merge: CheckRecommendMerge(); break;
            case MergeRecommendType.Spawn: CheckRecommendSpawn(); break;
            case MergeRecommendType.Inventory: CheckRecommendElementInsertToInventory(); break;
        }
    }

    /// <summary>Says that the board is full, and highlights elements that can merge or leave the board.</summary>
    public void TellFullBoard(string toastID = FullBoard) => CallToMerge(StringDataManager.I.GetString(toastID));

    /// <summary>Highlights everything that can merge, or else shows the usual hint. Also shows a message until the next touch. The message comes
    /// last, because a bubble that opens for the hint would remove it.</summary>
    public void CallToMerge(string words)
    {
        if (!IsLessonShowing && _highlighted.Count == 0)
        {
            ResetLastRecommendElement();
            _highlighted.AddRange(Board.Cells.Where(cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element }
                && MergeInfo.GetMergeBaseElementData(element.UID) is { } thing && IsMergeable(thing)));
            foreach (var cell in _highlighted) cell.MergeBaseElement!.RecommendMerge();
            if (_highlighted.Count == 0) ShowRecommend(CheckRecommend());
        }
        ToastManager.I?.Show(_hintWords = words);
    }

    // ---- pairs to merge, or else things to take, open or deliver

    public bool HasPair => FindPair() != _noPair;

    /// <summary>Returns a random pair that can merge, or `_noPair`. Pairs that open fog come first.
    /// Things that a building site wants are left out.</summary>
    public (Coord, Coord) FindPair()
    {
        List<(Coord, Coord)> pairs = [], coveredPairs = [];
        foreach (var cell in Board.Cells)
        {
            if (FindPartner(cell) is not { } partner || MergeRules.CheckConsumable(MergeInfo, partner.ID)) continue;
            (MergeRules.IsUnderThinCover(MergeInfo, partner) ? coveredPairs : pairs).Add((cell.Coord, partner.coord));
        }
        if (coveredPairs.Count > 0) return coveredPairs.GetRandom();
        return pairs.Count > 0 ? pairs.GetRandom() : _noPair;
    }

    /// <summary>`Crowd`: least number of things of one group for the lesson about holding a thing. `LeastToHold`: how many of them must be able to
    /// merge; with fewer, holding does no more than a tap.</summary>
    const int Crowd = 5, LeastToHold = 3;

    /// <summary>Returns the cell of a thing to hold, if the board has many things of its group; otherwise `Coord.none`.</summary>
    public Coord FindCrowd() =>
        Board.Cells.Where(static cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element } && MergeIDs.CanMergeElementID(element.ID))
            .GroupBy(static cell => MergeIDs.GetGroupID(cell.MergeBaseElement!.ID)).Where(static kind => kind.Count() >= Crowd)
            .Select(kind => FindNextOf(kind.Key)).FirstOrDefault(IsWorthHolding, Coord.none);

    /// <summary>True if this thing can merge, and enough other things of its group can merge, too.</summary>
    public bool IsWorthHolding(Coord coord) => Board.GetCell(coord) is { MergeBaseElement: { } element } cell
        && MergeableOf(MergeIDs.GetGroupID(element.ID)).ToList() is { Count: >= LeastToHold } alike
        && alike.Exists(thing => thing.coord == cell.Coord);

    MergeBaseElementData? FindPartner(MergeBoardCell cell) =>
        cell is { MergeCoverElement: null, MergeBaseElement: { TableData: { } row } element } && Rules.CanMerge(MergeInfo, row)
            && MergeInfo.GetMergeBaseElementData(element.UID) is { } record ? Rules.FindPairElement(MergeInfo, record) : null;

    /// <summary>Returns the cell of the thing to merge next: the one with the lowest stage in this group, or `Coord.none`.
    /// Leaves out things that building sites still need.</summary>
    public Coord FindNextOf(int groupID) => MergeableOf(groupID)
        .Where(static thing => Board.GetCell(thing.coord) is { MergeCoverElement: null } && MergeInputController.IsValidCoord(thing.coord))
        .MinBy(static thing => thing.ID)?.coord ?? Coord.none;

    /// <summary>True if things of these groups can merge now, or as soon as their flight has ended.</summary>
    public bool MergesOn(IEnumerable<int> groupIDs) => groupIDs.Any(groupID => MergeableOf(groupID).Any());

    /// <summary>Merges the next things of these groups, unless they are still flying to their cells.
    /// Returns false if no things are left to merge.</summary>
    public bool MergeNextOf(IReadOnlyCollection<int> groupIDs)
    {
        if (groupIDs.Select(FindNextOf).FirstOrDefault(static coord => coord != Coord.none, Coord.none) is var next && next == Coord.none)
            return MergesOn(groupIDs);
        MergeAt(next);
        return true;
    }

    IEnumerable<MergeBaseElementData> MergeableOf(int groupID) =>
        MergeInfo.mergeBaseElementDataList.Where(thing => MergeIDs.GetGroupID(thing.ID) == groupID && IsMergeable(thing));

    bool IsMergeable(MergeBaseElementData thing) => MergeInfo.mergeBoardData.GetCellData(thing.coord) is { coverElementUID: 0 }
        && (MergeRules.IsPuzzlePiece(thing.ID) || Rules.MergesWithoutWaste(MergeInfo, thing));

    static MergeBoardCell? FindUseful() => Board.Cells.Find(static cell =>
        cell is { MergeCoverElement: null, MergeBaseElement: { } element }
            && (MergeRules.CanBeUsed(Global.MergePlay.MergeInfo, element.UID)
                || MergeRules.CheckConsumable(Global.MergePlay.MergeInfo, element.ID)));

    /// <summary>Points at a thing that only one building can use. If there is none, highlights a pair to merge, or a
    /// thing to take, open or deliver.</summary>
    public void CheckRecommendMerge()
    {
        if (IsShowingConsumeHint) return;
        if (FindConsumable(isObvious: true) is var (ready, site))
        {
            StopRecommendConsumeRoutine();
            ShowReady(ready, site);
            return;
        }
        var (hinted, partner) = FindPair();
        if (hinted == Coord.none && FindUseful() is { } useful)
        {
            useful.MergeBaseElement!.RecommendMerge();
            _lastRecommendCell = useful;
            return;
        }
        if (Board.GetCell(hinted) is not { MergeBaseElement: { } element } cell || Board.GetCell(partner) is not { } pairCell) return;
        element.RecommendMerge();
        ((AMergeElement?)pairCell.MergeCoverElement ?? pairCell.MergeBaseElement)?.RecommendMerge();
        (_lastRecommendCell, _lastRecommendPairCell) = (cell, pairCell);
    }

    public void ResetLastRecommendElement()
    {
        if (_hintWords != "") ToastManager.I?.TakeBack(_hintWords);
        _hintWords = "";
        foreach (var highlighted in _highlighted) if (highlighted.Exists()) highlighted.MergeBaseElement?.ResetRecommendElement();
        _highlighted.Clear();
        if (_lastRecommendCell is { } cell)
        {
            cell.MergeBaseElement?.ResetRecommendElement();
            if (_finger.Exists()) _finger.Destroy();
            if (_lastRecommendPairCell is { } pairCell)
            {
                pairCell.MergeBaseElement?.ResetRecommendElement();
                pairCell.MergeCoverElement?.ResetRecommendElement();
                _lastRecommendCoordPair = (cell.Coord, pairCell.Coord);
            }
        }
        _lastRecommendCell = _lastRecommendPairCell = null;
    }

    public void ResetLastRecommendCoordPair() => _lastRecommendCoordPair = _noPair;

    // ---- hints at a spawner, even for a site that is still in fog

    public void CheckRecommendSpawn()
    {
        if (IsShowingConsumeHint || CheckRecommend() != MergeRecommendType.Spawn) return;
        var (now, slots) = (GameTimeManager.UtcNow.Ticks, new List<int>());
        foreach (var group in SiteCells().SelectMany(cell => WishesOf(cell.MergeBaseElement!)).Select(MergeIDs.GetGroupID).Distinct())
        {
            var slot = MergeInfo.spawnerUserDataList.FindIndex(spawner => spawner.spawnCooltimeEndTicks <= now
                && DataManager.I.GetMergeSpawnerData(spawner.ID)!.elementGroupIDArray.Contains(group));
            if (slot >= 0) slots.AddUnique(slot);
        }
        if (slots.Count == 0) return;
        _lastRecommendSpawnerSlotIndex = slots.GetRandom();
        OnEnableSpawnerRecommend?.Invoke(_lastRecommendSpawnerSlotIndex);
    }

    public void ResetLastRecommendSpawner()
    {
        if (_lastRecommendSpawnerSlotIndex == -1) return;
        OnDisableSpawnerRecommend?.Invoke(_lastRecommendSpawnerSlotIndex);
        _lastRecommendSpawnerSlotIndex = -1;
    }

    // ---- hints at the bag, when the board is full

    public void CheckRecommendElementInsertToInventory()
    {
        if (CheckRecommend() != MergeRecommendType.Inventory) return;
        if (MergeInfo.mergeElementInventoryData.IsFullList())
        {
            ShowLeastUseful();
            return;
        }
        var now = GameTimeManager.UtcNow.Ticks;
        var candidates = Board.Cells.FindAll(cell =>
            cell is { MergeCoverElement: null, MergeBaseElement: { TableData.canStoreInventory: true } element }
                && MergeInfo.GetMergeBaseElementData(element.UID)?.IsWaiting(now) != true);
        var idle = candidates.FindAll(cell => !Rules.IsOfUse(MergeInfo, cell.MergeBaseElement!.ID));
        if (candidates.Count > 0) ShowInventoryRecommend((idle.Count > 0 ? idle : candidates).GetRandom());
    }

    /// <summary>Called when both the board and the bag are full. Highlights the least useful element:
    /// a tap on it opens a box with a button to remove it.</summary>
    void ShowLeastUseful()
    {
        if (Rules.FindLeastUseful(MergeInfo) is not { } least || Board.GetCell(least.coord) is not { MergeBaseElement: { } element } cell) return;
        element.RecommendMerge();
        _lastRecommendCell = cell;
    }

    /// <summary>Points at a thing that brings energy. Returns false if there is none.</summary>
    public bool PointAtEnergy()
    {
        var found = Board.Cells.Find(static cell => cell is { MergeCoverElement: null, MergeBaseElement: { TableData: { } row } element }
            && MergeRules.CanBeUsed(Global.MergePlay.MergeInfo, element.UID) && DataManager.I.GetRewardData(row.rewardID) is { energy: > 0 });
        if (found is null) return false;
        CallFor(found, StringDataManager.I.GetString("merge_board.energy_lies"));
        return true;
    }

    void CallFor(MergeBoardCell cell, string words)
    {
        ResetLastRecommendElement();
        cell.MergeBaseElement!.RecommendMerge();
        _lastRecommendCell = cell;
        ToastManager.I?.Show(_hintWords = words);
    }

    /// <summary>Returns the cell of a new spawner that waits on the board for a tap, or null. Such a spawner looks like a thing to merge.</summary>
    public MergeBoardCell? FindSpawner() => Board.Cells.Find(cell =>
        cell is { MergeCoverElement: null, MergeBaseElement.TableData.obtainSpawnerID: not 0 and var id }
            && MergeInfo.GetMergeSpawnerIndex(MergeIDs.GetGroupID(id)) < 0);

    /// <summary>True if the player knows the spawner from an earlier island.</summary>
    public bool HasMetSpawner(int groupID) =>
        DataManager.I.GetSortedMergeSpawnerDataList(groupID).Exists(stage => MergeInfo.mergeCollectionData.discoverSpawnerIDList.Contains(stage.ID));

    public void PointAtSpawner(MergeBoardCell cell)
    {
        var element = cell.MergeBaseElement!;
        var spawnerID = element.TableData!.obtainSpawnerID;
        var text = HasMetSpawner(MergeIDs.GetGroupID(spawnerID)) ? "merge_board.stall_is_back" : "merge_board.stall_lies";
        CallFor(cell, StringDataManager.I.GetString(text, MergeTitles.GetMergeSpawnerName(spawnerID)));
        _finger = Template.Get("Merge/Misc/FingerAtThing").Instantiate(World.Current, element.Body);
    }

    void ShowInventoryRecommend(MergeBoardCell cell)
    {
        PointAtInventory?.Invoke(true);
        _lastRecommendCell = cell;
        cell.MergeBaseElement!.RecommendMerge();
        if (InventoryButton is not { } button) return;
        _finger = Template.Get("Merge/Misc/FingerForElementInventory").Instantiate(World.Current, cell.MergeBaseElement.Body);
        _finger.Require<FingerForRecommendElementInsertToInventory>().PlayMoveTween(FromScreens(button.WorldPosition));
    }

    public void ResetInventoryIconRecommend() => PointAtInventory?.Invoke(false);

    // ---- hints at things that a building site wants; such a hint stays until the player follows it

    static IEnumerable<MergeBoardCell> SiteCells() =>
        Board.Cells.Where(static cell => cell.MergeBaseElement is { } element && element.Coord == cell.Coord && MergeIDs.IsSite(element.ID));

    List<int> WishesOf(MergeBaseElement goal) =>
        MergeInfo.GetMergeBaseElementData(goal.UID)?.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList ?? [];

    public void RecommendConsume(bool isResetLastRecommendConsumeCells)
    {
        StopRecommendConsumeRoutine();
        if (isResetLastRecommendConsumeCells) ResetLastRecommendConsumeCells();
        if (Manager.Node.IsActive) _recommendConsume = Manager.StartRoutine(ProcessRecommendConsume());
    }

    public void StopRecommendConsumeRoutine()
    {
        _recommendConsume?.Stop();
        _recommendConsume = null;
    }

    IEnumerator<Wait> ProcessRecommendConsume()
    {
        if (_lastRecommendConsumeElementCell is not null || _lastRecommendSiteCell is not null) yield break;
        var obvious = FindConsumable(isObvious: true);
        if ((obvious ?? FindConsumable()) is not var (cell, _)) yield break;
        yield return Wait.Seconds(obvious is null ? ChoiceHintDelay : ConsumeHintDelay);
        while (IsLessonShowing) yield return Wait.NextFrame;
        if (!cell.Exists() || cell.MergeBaseElement is not { } element || FindSiteFor(element) is not { } goalCell) yield break;
        ShowReady(cell, goalCell);
    }

    void ShowReady(MergeBoardCell cell, MergeBoardCell siteCell)
    {
        siteCell.MergeBaseElement!.MergeElementView?.PointAtSign(cell.MergeBaseElement!.ID);
        _lastRecommendSiteCell = siteCell;
        PointAt(cell);
    }

    /// <summary>Returns the site that gets this thing when it is tapped, or null.</summary>
    MergeBoardCell? FindSiteFor(MergeBaseElement element) => MergeRules.FindGoalFor(MergeInfo, element.ID) is { } site
        && Board.GetCell(site.coord) is { MergeBaseElement: not null } cell ? cell : null;

    /// <summary>Returns a thing and the site that wants it: the pair of the current hint, or else a random pair. `isObvious`: leaves out things for
    /// which the player can choose between buildings.</summary>
    public (MergeBoardCell, MergeBoardCell)? FindConsumable(bool isObvious = false)
    {
        var (found, wishes) = (new List<(MergeBoardCell, MergeBoardCell)>(), isObvious ? MergeWish.FindAll(MergeInfo) : []);
        foreach (var cell in Board.Cells)
            if (cell is { MergeCoverElement: null, MergeBaseElement: { } element } && FindSiteFor(element) is { } site
                && !(isObvious && MergeWish.IsForSeveral(MergeInfo, wishes, element.ID))) found.Add((cell, site));
        if (found.Count == 0) return null;
        return found.Find(pair => pair.Item1 == _lastRecommendConsumeElementCell) is { Item1: not null } shown ? shown : found.GetRandom();
    }

    void PointAt(MergeBoardCell cell)
    {
        if (_lastRecommendConsumeElementCell != cell) ResetLastRecommendConsumeElementCell();
        cell.EnableRecommendArrow(true);
        _lastRecommendConsumeElementCell = cell;
    }

    /// <summary>Called when a thing flies to a building site. Begins a new hint if the current hint was about this thing.</summary>
    public void RecommendConsume(Coord consumeElementCoord, Coord siteCoord)
    {
        if (_lastRecommendConsumeElementCell?.Coord == consumeElementCoord) RecommendConsume(true);
        else if (_lastRecommendSiteCell?.Coord == siteCoord) UpdateRecommendLandmarkIcon();
    }

    /// <summary>Called when the player comes back to the board. Shows the hint about a wanted thing again, or begins a new one.</summary>
    public void CheckRecommendConsume()
    {
        if (!IsShowingConsumeHint) RecommendConsume(true);
        else
        {
            PointAt(_lastRecommendConsumeElementCell!);
            UpdateRecommendLandmarkIcon();
        }
    }

    /// <summary>Updates the hint about a thing and the building site that wants it. Begins a new hint if the thing has gone, or would now go to
    /// another site. If the highlighted sign of the site has got its thing, highlights another sign.</summary>
    public void UpdateRecommendLandmarkIcon()
    {
        if (_lastRecommendSiteCell?.MergeBaseElement is not { } goal) return;
        if (_lastRecommendConsumeElementCell?.MergeBaseElement is not { } element || FindSiteFor(element) != _lastRecommendSiteCell)
            RecommendConsume(true);
        else if (goal.MergeElementView is { } view && !view.IsPointing()) view.PointAtSign(element.ID);
    }

    void ResetLastRecommendConsumeCells()
    {
        ResetLastRecommendConsumeElementCell();
        _lastRecommendSiteCell?.MergeBaseElement?.MergeElementView?.StopPointing();
        _lastRecommendSiteCell = null;
    }

    void ResetLastRecommendConsumeElementCell()
    {
        if (_lastRecommendConsumeElementCell.Exists()) _lastRecommendConsumeElementCell.EnableRecommendArrow(false);
        _lastRecommendConsumeElementCell = null;
    }

    /// <summary>Removes the hints that refer to a cell before it is destroyed.</summary>
    public void ForgetCell(MergeBoardCell cell)
    {
        _selectedCells.Remove(cell);
        if (cell == _lastRecommendCell || cell == _lastRecommendPairCell || _highlighted.Contains(cell)) ResetLastRecommendElement();
        if (cell == _lastRecommendConsumeElementCell || cell == _lastRecommendSiteCell) ResetLastRecommendConsumeCells();
    }
}

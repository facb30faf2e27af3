namespace Fernwick;

/// Steps on the island: they end when the player leaves it.
public abstract class AMergeTask : ATreeTask
{
    protected static MergeManager Manager => MergeManager.I;
    protected static MergeBoard Board => Manager.Board;
    protected static MergePlay Logic => Global.MergePlay;

    protected override TreeStatus OnUpdate() => Logic.IsMergeMode?.Invoke() is true ? Status : TreeStatus.Failure;
}

public enum MergeBoardNews { Spawner, Pair, Crowd, Wish, PuzzlePiece }

/// Until something lies on the board: a thing that brings a spawner, two that merge, one of many that do, one that a building site asks for,
/// with the site, or a piece of the puzzle.
public sealed class WaitMergeBoardNews : AMergeTask
{
    MergeBoardNews _news = MergeBoardNews.Pair;
    SharedCoordList _storeResult = null!;

    /// The board may have to be played on for it, with all its popups.
    protected override bool EndsWithScreen => false;
    protected override void OnStart() => Status = TreeStatus.Running;

    protected override TreeStatus OnUpdate()
    {
        if (base.OnUpdate() == TreeStatus.Failure) return TreeStatus.Failure;
        var hand = Manager.MergeInputController;
        var isBusy = Manager.MergeAnimationManager.IsPlayingMergeAnimation() || !hand.Enabled || hand.IsDragging;
        if (isBusy || PopupManager.I.GetStackCount() > 0 || Find() is not { Count: > 0 } found) return TreeStatus.Running;
        _storeResult.Set(Tree, found);
        return TreeStatus.Success;
    }

    List<Coord>? Find() => _news switch
    {
        MergeBoardNews.Spawner => Find(static element => element.TableData is { obtainSpawnerID: not 0 }),
        MergeBoardNews.PuzzlePiece => Find(static element => element.ID == Logic.Constants.mergePuzzleElementID),
        MergeBoardNews.Pair => Logic.FindPair() is var (one, other) && Board.GetCell(one) is not null ? [one, other] : null,
        MergeBoardNews.Crowd => Logic.FindCrowd() is var one && one != Coord.none ? [one] : null,
        _ => Logic.FindConsumable() is var (thing, site) ? [thing.Coord, site.Coord] : null,
    };

    static List<Coord>? Find(Predicate<MergeBaseElement> isMeant) =>
        Board.Cells.Find(cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element } && element.Coord == cell.Coord
            && isMeant(element)) is { } cell
            ? [cell.Coord] : null;
}

/// A tap on one of these cells, or a drag from one to the other. All of their light counts as the thing that lies there.
public sealed class WaitTouchMergeBoard : AMergeTask
{
    SharedCoordList _coordList = null!;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        Manager.MergeInputController.Meant = _coordList.Get(Tree);
        Logic.OnInputted += OnInputted;
        Logic.OnAfterProtocol_DragBoard += OnDragged;
    }

    void OnDragged(Coord from, Coord to) => OnInputted(from);

    void OnInputted(Coord coord)
    {
        if (_coordList.Get(Tree).Contains(coord)) Status = TreeStatus.Success;
    }

    protected override void OnEnd()
    {
        if (MergeManager.I is { } island) island.MergeInputController.Meant = [];
        Logic.OnInputted -= OnInputted;
        Logic.OnAfterProtocol_DragBoard -= OnDragged;
    }
}

/// Until one of these things lies there no more, or something has opened over the island: then nothing should point at it.
public sealed class WaitLeftMergeBoardCell : AMergeTask
{
    SharedCoordList _coordList = null!;
    List<uint?> _things = [];

    protected override bool EndsWithScreen => false;
    protected override void OnStart() => (Status, _things) = (TreeStatus.Running, FindThings());

    List<uint?> FindThings() => _coordList.Get(Tree).ConvertAll(static coord => Board.GetCell(coord)?.MergeBaseElement?.UID);

    protected override TreeStatus OnUpdate() =>
        base.OnUpdate() == TreeStatus.Failure ? TreeStatus.Failure
        : PopupManager.I.GetStackCount() > 0 || !FindThings().SequenceEqual(_things) ? TreeStatus.Success : TreeStatus.Running;
}

/// Until too few are left of what lies there: to hold one would do no more than a tap.
public sealed class WaitFewAlike : AMergeTask
{
    SharedCoordList _coordList = null!;

    protected override bool EndsWithScreen => false;
    protected override void OnStart() => Status = TreeStatus.Running;

    protected override TreeStatus OnUpdate() =>
        base.OnUpdate() == TreeStatus.Failure ? TreeStatus.Failure
        : _coordList.Get(Tree).Exists(Logic.IsWorthHolding) ? TreeStatus.Running : TreeStatus.Success;
}

/// Fails as soon as a spawner that is held would stop at once: the lesson comes again when there is room.
public sealed class WaitWhileRoom : AMergeTask
{
    protected override void OnStart() => Status = TreeStatus.Running;

    protected override TreeStatus OnUpdate() =>
        Logic.MergeInfo.mergeBoardData.GetEmptyCellDataCount() > UIMergeSpawnerInfoUnit.CellsToMoveIn ? base.OnUpdate() : TreeStatus.Failure;
}

/// Until nothing moves on the island.
public sealed class WaitPlayingMergeAnimation : AMergeTask
{
    /// Nothing can be touched meanwhile.
    bool _enabledDimmer = false;
    IDisposable? _hold;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        if (_enabledDimmer) _hold = TopDimmer.I.Hold(nameof(WaitPlayingMergeAnimation));
    }

    protected override TreeStatus OnUpdate() => Manager.MergeAnimationManager.IsPlayingMergeAnimation() ? base.OnUpdate() : TreeStatus.Success;
    protected override void OnEnd() => _hold?.Dispose();
}

// ---- questions

/// Whether the player is on the island.
public sealed class IsMergeMode : ATreeTask
{
    protected override void OnStart()
    {
        if (Global.MergePlay.IsMergeMode?.Invoke() is not true) Status = TreeStatus.Failure;
    }
}

/// Where this lies: in this cell, or else in the first that has it.
public sealed class ValidateMergeElementIDAndFixCoord : AMergeTask
{
    SharedCoord _coord = null!;
    SharedValue<int> _elementID = 0;

    protected override void OnStart()
    {
        var id = _elementID.Get(Tree);
        if (Board.GetCell(_coord.Get(Tree))?.MergeBaseElement?.ID != id && Board.Cells.Find(cell => cell.MergeBaseElement?.ID == id) is { } cell)
            _coord.Set(Tree, cell.Coord);
    }
}

/// Whether the board still has what the lesson needs: so many of one thing in the open, and of another under a lid that merging opens.
/// Else the lesson is over for good.
public sealed class CheckAvailableIDAtMergeBoard : AMergeTask
{
    SharedValue<int> _neededUnlockedElementID = 0, _unlockedElementIDCount = -1, _neededCoveredElementID = 0, _coveredElementIDCount = -1,
        _cloudElementID = 0;

    protected override void OnStart()
    {
        var cloud = _cloudElementID.Get(Tree);
        var opensByMerging = MergeCoverElementObjectData.Find(cloud) is { unlockByType: MergeBoardCellUnlockByType.ByMerged };
        if (Has(_neededUnlockedElementID, _unlockedElementIDCount, static cover => cover is null)
            && Has(_neededCoveredElementID, _coveredElementIDCount, cover => opensByMerging && cover?.ID == cloud))
            return;
        Status = TreeStatus.Failure;
        TutorialManager.I.SaveCurrTutorial(null);
    }

    bool Has(SharedValue<int> elementID, SharedValue<int> count, Predicate<MergeCoverElement?> isMeant)
    {
        var (id, needed) = (elementID.Get(Tree), count.Get(Tree));
        return id == 0 || needed < 1 || Board.Cells.Count(cell =>
            cell.MergeBaseElement?.ID == id && isMeant(cell.MergeCoverElement) && MergeInputController.IsValidCoord(cell.Coord)) >= needed;
    }
}

namespace Fernwick;

/// <summary>Base of the steps on the merge board. These steps end when the player leaves the board.</summary>
public abstract class AMergeTask : ATreeTask
{
    protected static MergeManager Manager => MergeManager.I;
    protected static MergeBoard Board => Manager.Board;
    protected static MergePlay Logic => Global.MergePlay;

    protected override TreeStatus OnUpdate() => Logic.IsMergeMode?.Invoke() is true ? Status : TreeStatus.Failure;
}

public enum MergeBoardNews { Spawner, Pair, Crowd, Wish, PuzzlePiece }

/// <summary>Waits until the board has the thing that `_news` names: a new spawner, a pair to merge, many things of one group, a thing that a building
/// site wants, or a puzzle piece. Stores its cell, and that of the partner or site.</summary>
public sealed class WaitMergeBoardNews : AMergeTask
{
    MergeBoardNews _news = MergeBoardNews.Pair;
    SharedCoordList _storeResult = null!;

    /// <summary>False, because the player may have to open popups and play on before the board has what this step waits for.</summary>
    protected override bool EndsWithScreen => false;
    protected override void OnStart() => Status = TreeStatus.Running;

    protected override TreeStatus OnUpdate()
    {
        if (base.OnUpdate() == TreeStatus.Failure) return TreeStatus.Failure;
        var input = Manager.MergeInputController;
        var isBusy = Manager.MergeAnimationManager.IsPlayingMergeAnimation() || !input.Enabled || input.IsDragging;
        if (isBusy || PopupManager.I.GetStackCount() > 0 || Find() is not { Count: > 0 } found) return TreeStatus.Running;
        _storeResult.Set(Tree, found);
        return TreeStatus.Success;
    }

    List<Coord>? Find() => _news switch
    {
        MergeBoardNews.Spawner => Find(static element => element.TableData is { obtainSpawnerID: not 0 }),
        MergeBoardNews.PuzzlePiece => Find(static element => MergeRules.IsPuzzlePiece(element.ID)),
        MergeBoardNews.Pair => Logic.FindPair() is var (one, other) && Board.GetCell(one) is not null ? [one, other] : null,
        MergeBoardNews.Crowd => Logic.FindCrowd() is var one && one != Coord.none ? [one] : null,
        _ => Logic.FindConsumable() is var (thing, site) ? [thing.Coord, site.Coord] : null,
    };

    static List<Coord>? Find(Predicate<MergeBaseElement> matches) =>
        Board.Cells.Find(cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element } && element.Coord == cell.Coord
            && matches(element)) is { } cell
            ? [cell.Coord] : null;
}

/// <summary>Waits for a tap on one of these cells, or a drag from there.
/// Each touch of the board counts as a touch of the nearest of these cells.</summary>
public sealed class WaitTouchMergeBoard : AMergeTask
{
    SharedCoordList _coordList = null!;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        Manager.MergeInputController.CellsOfLesson = _coordList.Get(Tree);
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
        if (MergeManager.I is { } island) island.MergeInputController.CellsOfLesson = [];
        Logic.OnInputted -= OnInputted;
        Logic.OnAfterProtocol_DragBoard -= OnDragged;
    }
}

/// <summary>Waits until one of the things in these cells has gone, or a popup has opened.
/// After that, the lesson shouldn't point at these things any more.</summary>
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

/// <summary>Waits until only a few things of this group can merge, so that holding one does no more than a tap.</summary>
public sealed class WaitFewAlike : AMergeTask
{
    SharedCoordList _coordList = null!;

    protected override bool EndsWithScreen => false;
    protected override void OnStart() => Status = TreeStatus.Running;

    protected override TreeStatus OnUpdate() =>
        base.OnUpdate() == TreeStatus.Failure ? TreeStatus.Failure
        : _coordList.Get(Tree).Exists(Logic.IsWorthHolding) ? TreeStatus.Running : TreeStatus.Success;
}

/// <summary>Waits as long as enough cells are free for a held spawner to make things.
/// Fails when the board gets too full; the lesson comes again later.</summary>
public sealed class WaitWhileRoom : AMergeTask
{
    protected override void OnStart() => Status = TreeStatus.Running;

    protected override TreeStatus OnUpdate() =>
        Logic.MergeInfo.mergeBoardData.GetEmptyCellDataCount() > UIMergeSpawnerInfoUnit.CellsToMoveIn ? base.OnUpdate() : TreeStatus.Failure;
}

/// <summary>Waits until all animations of the merge board have ended.</summary>
public sealed class WaitPlayingMergeAnimation : AMergeTask
{
    /// <summary>True to block all touches during this step.</summary>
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

// ---- conditions

/// <summary>Fails if the player isn't on the merge board.</summary>
public sealed class IsMergeMode : ATreeTask
{
    protected override void OnStart()
    {
        if (Global.MergePlay.IsMergeMode?.Invoke() is not true) Status = TreeStatus.Failure;
    }
}

/// <summary>Stores the cell of this element. Keeps the given cell if the element lies there,
/// else takes the first cell with such an element.</summary>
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

/// <summary>Checks that the board has enough elements for the lesson: free ones, and others under a cover that opens by merging.
/// If some are missing, the lesson is over for good.</summary>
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

    bool Has(SharedValue<int> elementID, SharedValue<int> count, Predicate<MergeCoverElement?> matches)
    {
        var (id, needed) = (elementID.Get(Tree), count.Get(Tree));
        return id == 0 || needed < 1 || Board.Cells.Count(cell =>
            cell.MergeBaseElement?.ID == id && matches(cell.MergeCoverElement) && MergeInputController.IsValidCoord(cell.Coord)) >= needed;
    }
}

namespace Fernwick;

/// Steps on the island: they end when the player leaves it.
public abstract class AMergeTask : ATreeTask
{
    protected static MergeManager Manager => MergeManager.I;
    protected static MergeBoard Board => Manager.Board;
    protected static MergePlay Logic => Global.MergePlay;

    protected override TreeStatus OnUpdate() => Logic.IsMergeMode?.Invoke() is true ? Status : TreeStatus.Failure;
}

public enum MergeBoardNews { Spawner, Pair, Wish, Landmark, PuzzlePiece }

/// Until something lies on the board: a thing that brings a spawner, two that merge, one that a building site asks for, with the site,
/// a landmark, or a piece of the puzzle.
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
        var isBusy = Manager.MergeAnimationManager.IsPlayingMergeAnimation() || !Manager.MergeInputController.Enabled;
        if (isBusy || PopupManager.I.GetStackCount() > 0 || Find() is not { Count: > 0 } found) return TreeStatus.Running;
        _storeResult.Set(Tree, found);
        return TreeStatus.Success;
    }

    List<Coord>? Find() => _news switch
    {
        MergeBoardNews.Spawner => Find(static element => element.TableData is { obtainSpawnerID: not 0 }),
        MergeBoardNews.Landmark => Find(static element => MergeIDs.IsLandmark(element.ID)),
        MergeBoardNews.PuzzlePiece => Find(static element => element.ID == Logic.Constants.mergePuzzleElementID),
        MergeBoardNews.Pair => Logic.FindPair() is var (one, other) && Board.GetCell(one) is not null ? [one, other] : null,
        _ => Logic.FindConsumable() is var (thing, site) ? [thing.Coord, site.Coord] : null,
    };

    static List<Coord>? Find(Predicate<MergeBaseElement> isMeant) =>
        Board.Cells.Find(cell => cell is { MergeCoverElement: null, MergeBaseElement: { } element } && element.Coord == cell.Coord
            && isMeant(element)) is { } cell
            ? [cell.Coord] : null;
}

/// Darkens all but a few things, which alone can be touched, unless touches reach through the dark.
public sealed class ShowHighlightMergeBoardCell : AMergeTask
{
    const float SmallestWidth = 230, LargestWidth = 440, Margin = 30;

    SharedCoordList _coordList = null!;
    bool _blocksTouches = true;

    protected override void OnStart()
    {
        Tree.GiveBack(nameof(ShowCustomHighlightShapeScreen));
        UICustomHighlightShapeScreen.I.ShowScreen(_coordList.Get(Tree).ConvertAll(ShapeRound), _blocksTouches);
        Tree.Note(nameof(ShowHighlightMergeBoardCell), UICustomHighlightShapeScreen.I.HideScreen);
    }

    /// Buildings reach far beyond their cell.
    static UICustomHighlightShapeScreen.HighlightShapeDataBase ShapeRound(Coord coord)
    {
        var cell = Board.GetCell(coord)!;
        Box? box = null;
        foreach (var picture in (cell.MergeBaseElement?.View?.Node ?? cell.Node).FindAll<Sprite>(false))
            box = box?.Union(picture.WorldBounds) ?? picture.WorldBounds;
        var (camera, scale) = (Manager.CameraManager.Camera_Merge, UIManager.I.Canvas.Node.Scale.X);
        var place = cell.Node.WorldPosition;
        var (low, high) = (camera.ToScreen(box?.Min ?? place), camera.ToScreen(box?.Max ?? place));
        var width = Math.Clamp(Math.Max(high.X - low.X, high.Y - low.Y) + Margin * scale, SmallestWidth * scale, LargestWidth * scale);
        return new() { shapeType = HighlightShapeType.Circle, center = (low + high) / 2, size = new(width) };
    }
}

/// A tap on one of these cells, or a drag from one of them.
public sealed class WaitTouchMergeBoard : AMergeTask
{
    SharedCoordList _coordList = null!;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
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
        Logic.OnInputted -= OnInputted;
        Logic.OnAfterProtocol_DragBoard -= OnDragged;
    }
}

public sealed class ShowFingerAtMergeBoard : AShowFinger
{
    SharedCoordList _coordList = null!;

    protected override void OnStart()
    {
        var cell = MergeManager.I.Board.GetCell(_coordList.Get(Tree)[0])!;
        Point(() => At(MergeManager.I.CameraManager.Camera_Merge.ToScreen((cell.MergeBaseElement?.View?.Node ?? cell.Node).WorldPosition)));
    }
}

/// Until nothing moves on the island.
public sealed class WaitPlayingMergeAnimation : AMergeTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => Manager.MergeAnimationManager.IsPlayingMergeAnimation() ? base.OnUpdate() : TreeStatus.Success;
}

namespace Fernwick;

/// Darkens all of the island but a few places, which alone can be touched.
public abstract class AShowHighlightMergeBoardCell : AMergeTask
{
    const float SmallestWidth = 230, LargestWidth = 440, Margin = 30;

    protected void Highlight(List<MergeBoardCell> cells)
    {
        Tree.GiveBack(nameof(ShowCustomHighlightShapeScreen));
        // What the island has said last would shine through.
        ToastManager.I?.Clear();
        var screen = UICustomHighlightShapeScreen.I;
        // Where there are more than it has holes for, one goes round them all.
        screen.ShowScreen(cells.Count <= screen.MostShapes ? cells.ConvertAll(ShapeRound) : [ShapeRound(cells)]);
        Tree.Note(nameof(HideHighlightMergeBoardCell), screen.HideScreen);
    }

    static UICustomHighlightShapeScreen.HighlightShapeDataBase ShapeRound(MergeBoardCell cell)
    {
        var (scale, box) = (UIManager.I.Canvas.Node.Scale.X, BoxOf(cell));
        var width = Math.Clamp(Math.Max(box.Width, box.Height) + Margin * scale, SmallestWidth * scale, LargestWidth * scale);
        return new() { shapeType = HighlightShapeType.Circle, center = box.Center, size = new(width) };
    }

    static UICustomHighlightShapeScreen.RectHighlightShapeData ShapeRound(List<MergeBoardCell> cells)
    {
        var (scale, box) = (UIManager.I.Canvas.Node.Scale.X, cells.Select(BoxOf).Aggregate(static (all, one) => all.Union(one)));
        var margin = Margin * scale;
        return new() { shapeType = HighlightShapeType.Rect, center = box.Center, size = box.Size + new Vector2(margin), cornerRadius = margin };
    }

    /// What is seen there, on the screen. Buildings reach far beyond their cell.
    internal static Box BoxOf(MergeBoardCell cell)
    {
        Box? box = null;
        var seen = cell.MergeCoverElement?.View ?? cell.MergeBaseElement?.View;
        foreach (var picture in (seen?.Node ?? cell.Node).FindAll<Sprite>(false))
            box = box?.Union(picture.WorldBounds) ?? picture.WorldBounds;
        var (camera, place) = (Manager.CameraManager.Camera_Merge, cell.Node.WorldPosition);
        return Box.FromCorners(camera.ToScreen(box?.Min ?? place), camera.ToScreen(box?.Max ?? place));
    }
}

/// These cells; without any, all of them but those before the ship.
public sealed class ShowHighlightMergeBoardCell : AShowHighlightMergeBoardCell
{
    SharedCoordList? _coordList = null;

    protected override void OnStart()
    {
        var coords = _coordList?.Get(Tree) ?? [];
        Highlight(coords.Count > 0
            ? coords.ConvertAll(static coord => Board.GetCell(coord)!) : Board.Cells.FindAll(static cell => !IsShip(cell.Coord)));
    }

    static bool IsShip(Coord coord) => coord is { x: MergeBoard.SHIP_COORD_X, y: >= MergeBoard.SHIP_COORD_Y };
}

/// Wherever one of these things lies.
public sealed class ShowHighlightElementIDsMergeBoardCell : AShowHighlightMergeBoardCell
{
    SharedIntList _elementIDList = null!;

    protected override void OnStart()
    {
        var ids = _elementIDList.Get(Tree);
        var cells = Board.Cells.FindAll(cell => cell.MergeBaseElement is { } element && ids.Contains(element.ID));
        if (cells.Count > 0) Highlight(cells);
        else Status = TreeStatus.Failure;
    }
}

public sealed class HideHighlightMergeBoardCell : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(nameof(HideHighlightMergeBoardCell));
}

/// Lets what lies in these cells glow, as when the island gives a hint. Nothing is dark, and all can be touched.
public sealed class ShowGlowAtMergeBoard : AMergeTask
{
    SharedCoordList _coordList = null!;

    protected override void OnStart()
    {
        foreach (var cell in _coordList.Get(Tree).ConvertAll(static coord => Board.GetCell(coord)!))
        {
            var (thing, cover) = (cell.MergeBaseElement, cell.MergeCoverElement);
            ((AMergeElement?)cover ?? thing)?.RecommendMerge();
            Tree.Note(nameof(ShowGlowAtMergeBoard), () =>
            {
                if (thing.Exists()) thing.ResetRecommendElement();
                if (cover.Exists()) cover.ResetRecommendElement();
            });
        }
    }
}

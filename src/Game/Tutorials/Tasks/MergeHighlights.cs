namespace Fernwick;

/// <summary>Darkens the merge board except for a few places. The player can touch only these places.</summary>
public abstract class AShowHighlightMergeBoardCell : AMergeTask
{
    const float SmallestWidth = 230, LargestWidth = 440, Margin = 30;

    protected void Highlight(List<MergeBoardCell> cells)
    {
        Tree.GiveBack(nameof(ShowCustomHighlightShapeScreen));
        // Remove the last message of the board, which would shine through the dark screen.
        ToastManager.I?.Clear();
        var screen = UICustomHighlightShapeScreen.I;
        // If there are more cells than the dark screen can have holes, surround all cells with one hole.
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

    /// <summary>Returns the part of the screen that the pictures on this cell cover. Buildings are much larger than their cell.</summary>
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

/// <summary>Highlights these cells. If none are given, highlights all cells except those of the ship.</summary>
public sealed class ShowHighlightMergeBoardCell : AShowHighlightMergeBoardCell
{
    SharedCoordList? _coordList = null;

    protected override void OnStart()
    {
        var coords = _coordList?.Get(Tree) ?? [];
        Highlight(coords.Count > 0 ? coords.ConvertAll(static coord => Board.GetCell(coord)!)
            : Board.Cells.FindAll(static cell => !MergePlay.IsShipCellCoord(cell.Coord)));
    }
}

/// <summary>Highlights all cells with one of these elements.</summary>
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

/// <summary>Lets the elements in these cells glow like a hint. The rest of the screen stays bright, and everything can be touched.</summary>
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

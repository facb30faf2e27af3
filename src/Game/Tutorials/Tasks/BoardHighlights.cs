namespace Fernwick;

/// Lifts what lies on cells of the board above the dark.
public abstract class AShowHighlightBoardElement : ABoardTask
{
    protected void Highlight(BoardCell? cell)
    {
        Highlight(cell?.BaseElement);
        Highlight(cell?.CoverElement);
    }

    void Highlight(AElement? element)
    {
        if (element?.View is not { } view) return;
        view.Node.SetLayer(RenderLayers.OVERUI);
        Tree.Note(nameof(HideHighlightBoardElement), () =>
        {
            if (!view.Exists()) return;
            view.Node.SetLayer(RenderLayers.DEFAULT);
            view.ResetLayer();
        });
    }
}

public sealed class ShowHighlightBoardElement : AShowHighlightBoardElement
{
    SharedCoordList _coordList = null!;

    protected override void OnStart()
    {
        foreach (var coord in _coordList.Get(Tree)) Highlight(Board.GetCellInView(coord));
    }
}

/// Every cell where one of these lies. With none on the board there is nothing to tell of: it fails.
public sealed class ShowHighlightBoardElementIDList : AShowHighlightBoardElement
{
    SharedIntList _elementIDList = null!;

    protected override void OnStart()
    {
        var ids = _elementIDList.Get(Tree);
        var cells = Board.CellsInView.FindAll(cell => cell.HasElement(ids));
        cells.ForEach(Highlight);
        if (cells.Count == 0) Status = TreeStatus.Failure;
    }
}

public sealed class HideHighlightBoardElement : ABoardTask
{
    protected override void OnStart() => Tree.GiveBack(nameof(HideHighlightBoardElement));
}

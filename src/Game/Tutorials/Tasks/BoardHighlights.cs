namespace Fernwick;

/// <summary>Highlights the content of cells of the board, by drawing it above the dark screen.</summary>
public abstract class AShowHighlightBoardElement : ABoardTask
{
    protected void Highlight(BoardCell? cell)
    {
        Highlight(cell?.BaseElement);
        Highlight(cell?.CoverElement);
    }

    /// <summary>Highlights all cells with one of these elements. Fails if there are none, because the lesson would have nothing to explain.</summary>
    protected void HighlightAll(List<int> elementIDs)
    {
        var cells = Board.CellsInView.FindAll(cell => cell.HasElement(elementIDs));
        cells.ForEach(Highlight);
        if (cells.Count == 0) Status = TreeStatus.Failure;
    }

    void Highlight(AElement? element)
    {
        if (element?.View is not { } view) return;
        view.Node.SetLayer(RenderLayers.OverUI);
        Tree.Note(nameof(HideHighlightBoardElement), () =>
        {
            if (!view.Exists()) return;
            view.Node.SetLayer(RenderLayers.Default);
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

public sealed class ShowHighlightBoardElementRange : AShowHighlightBoardElement
{
    SharedCoord _from = new(Coord.zero), _to = new(Coord.zero);

    protected override void OnStart()
    {
        foreach (var cell in CellsBetween(_from.Get(Tree), _to.Get(Tree)) ?? []) Highlight(cell);
    }
}

public sealed class ShowHighlightBoardElementID : AShowHighlightBoardElement
{
    SharedValue<int> _elementID = 0;

    protected override void OnStart() => HighlightAll([_elementID.Get(Tree)]);
}

public sealed class ShowHighlightBoardElementIDList : AShowHighlightBoardElement
{
    SharedIntList _elementIDList = null!;

    protected override void OnStart() => HighlightAll(_elementIDList.Get(Tree));
}

public sealed class HideHighlightBoardElement : ABoardTask
{
    protected override void OnStart() => Tree.GiveBack(nameof(HideHighlightBoardElement));
}

namespace Fernwick;

/// Signs on pieces, and shapes of covers, that must be looked at again.
public sealed partial class Board
{
    /// Off once all goals are reached.
    public bool EnabledUpdatePieceForm { get; set; } = true;

    public void InvalidatePieceForm(Coord coord)
    {
        if (GetCellInView(coord)?.BaseElement is BE_Piece { ElementFormCheckState: ElementFormCheckState.Finished } piece)
            piece.SetElementFormCheckState(ElementFormCheckState.InvalidateSingle);
    }

    public void InvalidatePieceFormNear(Coord coord)
    {
        InvalidatePieceForm(coord.Left());
        InvalidatePieceForm(coord.Right());
        InvalidatePieceForm(coord.Down());
        InvalidatePieceForm(coord.Up());
    }

    /// Whenever a cell gets another element.
    public void InvalidateUpdatePieceFormSide(Coord coord)
    {
        if (EnabledUpdatePieceForm && !Rules.IsFastMode()) InvalidatePieceFormNear(coord);
    }

    /// A cover that joins with its neighbours has come or gone.
    public bool AreShapesStale { get; set; }
    public void InvalidateShapes() => AreShapesStale = true;
}

namespace Fernwick;

/// <summary>Marks the pieces and covers whose look must be updated because something beside them has changed.</summary>
public sealed partial class Board
{
    /// <summary>True if pieces show the power-up that their group would make; false once all goals are reached.</summary>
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

    /// <summary>Called when a cell gets another element.</summary>
    public void InvalidateUpdatePieceFormSide(Coord coord)
    {
        if (EnabledUpdatePieceForm && !Rules.IsFastMode()) InvalidatePieceFormNear(coord);
    }

    /// <summary>True if a cover that joins with its neighbours was added or removed since the last update.</summary>
    public bool AreShapesStale { get; set; }
    public void InvalidateShapes() => AreShapesStale = true;
}

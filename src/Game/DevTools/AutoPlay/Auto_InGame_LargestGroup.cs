namespace Fernwick;

/// <summary>Plays like many beginners: ignores the goals and taps the largest group.
/// Taps a power-up in about every second move if there is one.</summary>
public sealed class Auto_InGame_LargestGroup : AAuto_InGame_ByMove
{
    readonly HashSet<Coord> _seen = [];
    readonly List<Coord> _group = [];

    public override int Version => 10;

    protected override Coord? FindMove()
    {
        var (best, largest) = ((Coord?)null, 0f);
        var likesPowerUps = World.Random.Value < 0.5f;
        _seen.Clear();
        foreach (var cell in Manager.Board.CellsInView)
        {
            if (_seen.Contains(cell.Coord) || cell.CoverElement?.IsValidBETouch() is false) continue;
            var size = cell.BaseElement switch
            {
                BE_Piece piece => SizeOf(piece),
                ABE_PowerUp => likesPowerUps ? float.MaxValue : 1,
                _ => 0,
            };
            if (size <= largest) continue;
            (best, largest) = (cell.Coord, size);
        }
        return best;
    }

    /// <summary>Returns the size of the piece's group. A random part decides between groups of the same size.</summary>
    float SizeOf(BE_Piece piece)
    {
        _group.Clear();
        Manager.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, piece.Coord, _group);
        _seen.UnionWith(_group);
        return _group.Count < 2 ? 0 : _group.Count + World.Random.Value;
    }
}

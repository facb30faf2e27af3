namespace Fernwick;

/// <summary>Shuffles the pieces when no two of them can be matched.</summary>
public sealed partial class InGameLogic
{
    public bool IsShuffling { get; private set; }

    public bool EnabledShuffle { get; set; } = true;

    /// <summary>Shuffles the board if it has no pair of pieces. Returns true if a shuffle has begun.
    /// If the board is moving, the check is put off until it is at rest.</summary>
    public bool CheckShuffle()
    {
        _owesShuffleCheck = false;
        if (!EnabledShuffle) return false;
        if (!IsAtRest)
        {
            _owesShuffleCheck = true;
            return false;
        }
        foreach (var cell in Board.Cells)
        {
            if (cell.Spawn || cell.BaseElement is not BE_Piece piece) continue;
            if (cell.CoverElement?.IsValidMatch(PieceColorType.None) is not false && Matches.HasPartner(cell.Coord, piece.PieceColorType))
                return false;
        }
        return Shuffle();
    }

    /// <summary>Puts one pair of a colour side by side, and all other pieces anywhere. Returns false if that is impossible.</summary>
    public bool Shuffle()
    {
        var pieces = new List<BE_Piece>();
        foreach (var cell in Board.Cells)
            if (!cell.Spawn && !cell.Locked && cell.BaseElement is BE_Piece piece && !piece.IsPlayingOrLocked()
                && cell.CoverElement?.IsValidMatch(PieceColorType.None) is not false) pieces.Add(piece);
        if (pieces.Count < 2) return false;
        World.Random.Shuffle(pieces);

        if (FindPair(pieces, static (a, b) => Coord.Distance(a.Coord, b.Coord) == 1) is not { } neighbours) return false;
        var (target1, target2) = (neighbours.Item1.Coord, neighbours.Item2.Coord);
        var pair = FindPair(pieces, static (a, b) => a.PieceColorType == b.PieceColorType) ?? (pieces[0], Recolor(pieces, pieces[0].PieceColorType));

        var free = pieces.ConvertAll(static piece => piece.Coord);
        free.Remove(target1);
        free.Remove(target2);
        World.Random.Shuffle(free);
        pieces.Remove(pair.Item1);
        pieces.Remove(pair.Item2);
        ShuffleMove(pair.Item1, target1);
        ShuffleMove(pair.Item2, target2);
        for (var i = 0; i < pieces.Count; i++) ShuffleMove(pieces[i], free[i]);

        IsShuffling = true;
        SetAllIsPlaying(true);
        World.Sounds.Play("sfx_element_piece_shuffle");
        return true;
    }

    static (BE_Piece, BE_Piece)? FindPair(List<BE_Piece> pieces, Func<BE_Piece, BE_Piece, bool> fits)
    {
        for (var i = pieces.Count - 2; i >= 0; i--)
            for (var j = i + 1; j < pieces.Count; j++)
                if (fits(pieces[i], pieces[j])) return (pieces[i], pieces[j]);
        return null;
    }

    /// <summary>Called if all colours differ: replaces the second piece by one in the colour of the first.</summary>
    BE_Piece Recolor(List<BE_Piece> pieces, PieceColorType color)
    {
        var old = pieces[1];
        var (coord, maker) = (old.Coord, old.Origin.Maker);
        Board.DestroyBaseElement(coord);
        return pieces[1] = (BE_Piece)Board.SetBaseElement(ElementIDs.PieceColorTypeToID(color), coord, origin: new(maker))!;
    }

    void ShuffleMove(BE_Piece piece, Coord coord)
    {
        Board.SetBaseElement(piece, coord, false);
        piece.ShuffleMove(Board.GetWorldPos(coord));
    }

    void EndShuffle()
    {
        IsShuffling = false;
        Board.EnabledUpdatePieceForm = true;
        PieceForms.UpdatePieceForm();
        CaptureSnapshotDuringPlay();
    }
}

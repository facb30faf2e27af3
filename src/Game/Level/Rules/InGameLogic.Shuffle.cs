namespace Fernwick;

/// When no two pieces can be matched, all that can move change places.
public sealed partial class InGameLogic
{
    bool _shuffling;

    public bool EnabledShuffle { get; set; } = true;

    /// Answers whether a shuffle has begun. A board in motion is looked at again when it rests.
    public bool CheckShuffle()
    {
        _owesShuffleCheck = false;
        if (!EnabledShuffle) return false;
        if (!IsAtRest)
        {
            _owesShuffleCheck = true;
            return false;
        }
        foreach (var cell in _board.Cells)
        {
            if (cell.Spawn || cell.BaseElement is not BE_Piece piece) continue;
            if (cell.CoverElement?.IsValidMatch(PieceColorType.None) is not false && HasPartner(cell.Coord, piece.PieceColorType)) return false;
        }
        return Shuffle();
    }

    /// One pair of a colour ends side by side, all others anywhere.
    public bool Shuffle()
    {
        var pieces = new List<BE_Piece>();
        foreach (var cell in _board.Cells)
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

        _shuffling = true;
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

    /// All colours differ: the second piece becomes one like the first.
    BE_Piece Recolor(List<BE_Piece> pieces, PieceColorType color)
    {
        var old = pieces[1];
        var (coord, maker) = (old.Coord, old.Origin.Maker);
        DestroyBaseElement(old);
        return pieces[1] = (BE_Piece)_board.SetBaseElement(ElementIDs.PieceColorTypeToID(color), coord, origin: new(maker))!;
    }

    void ShuffleMove(BE_Piece piece, Coord coord)
    {
        _board.SetBaseElement(piece, coord, false);
        piece.ShuffleMove(_board.GetWorldPos(coord));
    }

    void EndShuffle()
    {
        _shuffling = false;
        EnabledUpdatePieceForm = true;
        UpdatePieceForm();
        CaptureSnapshotDuringPlay();
    }

    // ---- two cells change their elements

    public IEnumerator<Wait> ProcessSwapBE(Coord coord1, Coord coord2)
    {
        var (cell1, cell2) = (_board.GetCell(coord1)!, _board.GetCell(coord2)!);
        var (lock1, lock2) = (cell1.Lock(BoardCellLockID.SwapBE), cell2.Lock(BoardCellLockID.SwapBE));
        try
        {
            yield return Wait.NextFrame;
            var (element1, element2) = (_board.RemoveBaseElement(coord1), _board.RemoveBaseElement(coord2));
            Move(element1, coord2);
            Move(element2, coord1);
            while (element1?.IsPlayingOrLocked() is true || element2?.IsPlayingOrLocked() is true) yield return Wait.NextFrame;
        }
        finally
        {
            // Whoever jumps may be hit on its way, and these steps end with it.
            lock1.Dispose();
            lock2.Dispose();
            InvalidatePieceFormNear(coord1);
            InvalidatePieceFormNear(coord2);
        }
    }

    void Move(ABaseElement? element, Coord coord)
    {
        if (element is null) return;
        _board.SetBaseElementForMove(element, coord);
        element.Move(_board.GetWorldPos(coord), false);
    }
}

namespace Fernwick;

/// <summary>Fires in one direction and crushes the elements there, cell by cell, at the moments that the view's animation gives.</summary>
public sealed class BEDA_Crush_Line : AElementDieAction
{
    /// <summary>Number of cells to crush without a view. Otherwise the view's animation decides.</summary>
    const int CellsWithoutView = 10;

    ENWSDirection _direction = ENWSDirection.North;
    Coord _startCoordOffset = Coord.zero;

    /// <summary>`_unlockDelayAfterHit`: seconds until a sideways shot unlocks a cell that was hit. `_delayAfterFinishHit`: seconds for which all
    /// other cells stay locked after the last hit.</summary>
    float _unlockDelayAfterHit = 0.2f, _delayAfterFinishHit = 0;

    Coord _current;
    int _cellsToUnlock;

    Coord Step => _direction switch
    {
        ENWSDirection.East => Coord.right,
        ENWSDirection.West => Coord.left,
        ENWSDirection.South => Coord.down,
        _ => Coord.up,
    };

    protected override IEnumerator<Wait> OnProcessRun()
    {
        _cellsToUnlock = 0;
        _current = Element.Coord + _startCoordOffset;
        for (var coord = _current; Board.IsInView(coord); coord += Step) Locks.Add(Board.GetCell(coord), BoardCellLockID.BEDA_Crush_Line);
        foreach (var offset in Element.GetCoordOffsetList()) Locks.Add(Board.GetCell(Element.Coord + offset), BoardCellLockID.BEDA_Crush_Line);

        var view = Element.View as ElementView_Cannon;
        yield return Wait.For(Shoot(view));
        while (_cellsToUnlock > 0) yield return Wait.NextFrame;
        yield return Rules.Pause(_delayAfterFinishHit);
        Locks.Dispose();
        EndOnBoard();
        while (view?.IsPlaying() == true) yield return Wait.NextFrame;
    }

    IEnumerator<Wait> Shoot(ElementView_Cannon? view)
    {
        if (view is not null) yield return Wait.For(view.ProcessCrush(CrushNext));
        else if (Element.View is null) for (var i = 0; i < CellsWithoutView; i++) CrushNext();
    }

    /// <summary>Destroys the element only: `OnProcessRun` has called `EndOnBoard` already,
    /// so that the board could go on while the animation ends.</summary>
    protected override void EndElement() => Element.Destroy();

    void CrushNext()
    {
        _current += Step;
        if (Board.GetCellInView(_current) is not { } cell) return;
        if (cell.CoverElement is { } cover)
        {
            cover.Crush(Self, PowerUpType.Line, out var applied);
            if (applied || cover.IsValidHold() && !cover.IsValidBETouch()) return;
        }
        cell.BaseElement?.Crush(Self, PowerUpType.Line, out _);
        if (_direction is ENWSDirection.East or ENWSDirection.West) StartRoutine(ProcessUnlock(cell));
    }

    IEnumerator<Wait> ProcessUnlock(BoardCell cell)
    {
        _cellsToUnlock++;
        yield return Rules.Pause(_unlockDelayAfterHit);
        Locks.Open(cell.Coord);
        _cellsToUnlock--;
    }
}

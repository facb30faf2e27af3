namespace Fernwick;

/// <summary>Combination of two colour power-ups: hits every cell of the board, ring by ring. Colour power-ups that are hit only burst.</summary>
public sealed class BEDA_PowerUp_Color_Color : ABEDA_PowerUp
{
    /// <summary>Number of the ring at which the skill points start to fly.</summary>
    const int SkillPointRing = 3;

    float _delay = 1, _hitTerm = 0.025f, _unlockDelay = 0.3f;

    readonly List<Coord> _sortedCoordList = [];
    readonly List<uint> _dontHitUIDList = [];

    protected override IEnumerator<Wait> OnProcessRun()
    {
        var center = Element.Coord;
        _sortedCoordList.Clear();
        _dontHitUIDList.Clear();
        _dummyUIDList.Clear();
        foreach (var cell in Board.CellsInView)
        {
            _sortedCoordList.Add(cell.Coord);
            Locks.Add(cell, BoardCellLockID);
            CollectDummy(cell);
        }
        _sortedCoordList.Sort((a, b) => Coord.Distance(a, center) - Coord.Distance(b, center));
        World.Sounds.Play("sfx_combi_color_color_explode");
        yield return Rules.Pause(_delay);
        // Log elements that still fall, but not as errors: after a win, power-ups go off while elements fall.
        foreach (var coord in _sortedCoordList)
            if (Board.GetBaseElement(coord) is { } element && element.IsPlaying())
                Log.Info("Level", $"Playing BE. ID : {element.ID}, Coord : {coord}");

        using (Board.Lock(InGameLogicLockType.DoubleCCHit)) yield return Wait.For(StrikeRings(center));
        yield return Rules.Pause(_unlockDelay);
    }

    IEnumerator<Wait> StrikeRings(Coord center)
    {
        var ring = 1;
        foreach (var coord in _sortedCoordList)
        {
            while (ring < Coord.Distance(coord, center))
            {
                if (++ring == SkillPointRing) CallOnAddSkillPointTiming();
                yield return Rules.Pause(_hitTerm);
            }
            if (Board.GetCellInView(coord) is not { } cell) continue;
            var isDummy = cell.BaseElement is { } element && IsDummy(element);
            Board.PowerUpHit(coord, Self, PowerUpType, _dontHitUIDList, isDummy || cell.BaseElement is { LockedForPowerUp: false },
                isDummy || cell.CoverElement is { LockedForPowerUp: false });
        }
        if (ring < SkillPointRing) CallOnAddSkillPointTiming();
    }

    /// <summary>Removes the dummies that are left because a cover took the hit for them.</summary>
    protected override void PostAction_BeforeDestroy() => DestroyDummies();
}

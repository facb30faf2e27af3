namespace Fernwick;

/// <summary>Hits all cells of a square around the power-up at once, and elements that are falling through the square.</summary>
public sealed class BEDA_PowerUp_Area : ABEDA_PowerUp
{
    float _delay = 0.3f, _unlockDelay = 0.3f;

    /// <summary>Cells from the middle of the square to its edge: 1 makes a square of 3 x 3 cells.</summary>
    public int Distance = 1;
    float _hitShakeTime = 0;
    Vector2 _hitShakeAmount = Vector2.Zero;

    readonly List<Coord> _coordList = [];
    readonly List<uint> _dontHitUIDList = [];

    public bool IsInDistance(Coord coord) => Math.Abs(coord.x - Element.Coord.x) <= Distance && Math.Abs(coord.y - Element.Coord.y) <= Distance;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        _coordList.Clear();
        _dontHitUIDList.Clear();
        CollectDummies();
        foreach (var cell in Board.CellsInView)
        {
            if (!IsInDistance(cell.Coord)) continue;
            _coordList.Add(cell.Coord);
            if (cell.BaseElement?.IsPlayingOrLocked() == true || cell.CoverElement?.IsPlayingOrLocked() == true) continue;
            Locks.Add(cell, BoardCellLockID);
        }
        World.Sounds.Play(PowerUpType == PowerUpType.Area_Area ? "sfx_combi_bomb_bomb_explode" : "sfx_powerup_bomb_explode");
        yield return Rules.Pause(_delay);

        CallOnAddSkillPointTiming();
        foreach (var coord in _coordList)
            if (Board.GetCellInView(coord) is { } cell)
                HitElement(coord, cell.BaseElement, cell.CoverElement, coord,
                    cell.BaseElement is not { IsFalling: true } falling || IsInDistance(Board.GetCoord(falling.Node.WorldPosition)));
        HitFallingThrough();
        if (_hitShakeTime > 0 && _hitShakeAmount != Vector2.Zero) Manager.CameraManager.ShakeBoard(_hitShakeAmount, _hitShakeTime);

        yield return Rules.Pause(_unlockDelay);
    }

    protected override void PostAction_BeforeDestroy() => DestroyDummies();

    /// <summary>`registered`: cell that the element belongs to. `seen`:
    /// cell where the element is visible, which is another one while the element falls.</summary>
    void HitElement(Coord registered, ABaseElement? element, ACoverElement? cover, Coord seen, bool isSeenInside)
    {
        bool checkBE, checkCE;
        if (element is not null && IsDummy(element)) checkBE = checkCE = true;
        else if (Locks.Contains(seen)) (checkBE, checkCE) = (element is { LockedForPowerUp: false }, cover is { LockedForPowerUp: false });
        else
        {
            checkBE = element is null || !element.IsPlayingOrLockedExceptFalling() && isSeenInside;
            checkCE = cover is not null && !cover.IsPlayingOrLocked();
        }
        element?.BurstAwayFrom(Element.Coord);
        Board.PowerUpHit(registered, Self, PowerUpType.Area, _dontHitUIDList, checkBE, checkCE);
    }

    /// <summary>Hits the elements that are falling through the square but already belong to a cell below it.</summary>
    void HitFallingThrough()
    {
        var center = Element.Coord;
        for (var x = center.x - Distance; x <= center.x + Distance; x++)
        {
            for (var y = center.y - Distance - 1; y >= Board.MinCoord.y; y--)
            {
                var coord = new Coord(x, y);
                if (Board.GetCellInView(coord)?.BaseElement is not { } element) continue;
                var seen = Board.GetCoord(element.Node.WorldPosition);
                if (IsInDistance(seen) && Board.GetCellInView(seen) is { } cell) HitElement(coord, element, cell.CoverElement, seen, true);
            }
        }
    }
}

namespace Fernwick;

/// <summary>Hits neighbouring rows, neighbouring columns, or both, from the middle outward.</summary>
public sealed class BEDA_PowerUp_Line : ABEDA_PowerUp
{
    /// <summary>Number of cells that are hit in each direction: enough to cross the largest board.</summary>
    const int Steps = 11;

    float _delay = 0.12f, _hitTerm = 0.04f, _unlockDelay = 0.3f;

    // First and last row or column to hit, relative to the power-up.
    int _relativeCoordMin = -1, _relativeCoordMax = 1;
    bool _horizontal = true, _vertical = true;

    readonly List<IDisposable> _spawnLocks = [];
    readonly List<uint> _dontHitUIDList_Hor = [], _dontHitUIDList_Ver = [];

    protected override IEnumerator<Wait> OnProcessRun()
    {
        var center = Element.Coord;
        _dontHitUIDList_Hor.Clear();
        _dontHitUIDList_Ver.Clear();
        _dummyUIDList.Clear();
        if (PowerUpType is PowerUpType.Line_Line or PowerUpType.Area_Line) CollectDummies();

        Locks.Add(Board.GetCellInView(center), BoardCellLockID);
        LockForSpawn(center);
        if (_horizontal) LockRows(center);
        if (_vertical) LockColumns(center);
        World.Sounds.Play(PowerUpType switch
        {
            PowerUpType.Area_Line => "sfx_combi_bomb_rocket_whirl",
            PowerUpType.Line_Line => "sfx_combi_rocket_rocket_explode",
            _ => "sfx_powerup_rocket_explode",
        });
        yield return Rules.Pause(_delay);

        if (PowerUpType != PowerUpType.Line_Line) CallOnAddSkillPointTiming();
        if (PowerUpType == PowerUpType.Area_Line) World.Sounds.Play("sfx_combi_bomb_rocket_explode");
        var height = Board.GetWorldPos(center).Y;
        // The vertical hits have a UID of their own, so that they also hit elements which the horizontal hits have just created.
        var vertical = Self with { UID = Board.GetNextElementUID() };
        for (var step = 1; step <= Steps; step++)
        {
            for (var band = _relativeCoordMin; _horizontal && band <= _relativeCoordMax; band++)
            {
                Hit_Hor(new(center.x + step, center.y + band), height - 0.5f, height + 1);
                Hit_Hor(new(center.x - step, center.y + band), height - 0.5f, height + 1);
            }
            for (var band = _relativeCoordMin; _vertical && band <= _relativeCoordMax; band++)
            {
                Hit_Ver(new(center.x + band, center.y + step), vertical);
                Hit_Ver(new(center.x + band, center.y - step), vertical);
            }
            yield return Rules.Pause(_hitTerm);
        }
        if (PowerUpType == PowerUpType.Line_Line) CallOnAddSkillPointTiming();

        yield return Rules.Pause(_unlockDelay);
    }

    protected override void PostAction_BeforeDestroy()
    {
        DestroyDummies();
        OnStop();
    }

    protected override void OnStop()
    {
        foreach (var held in _spawnLocks) held.Dispose();
        _spawnLocks.Clear();
    }

    void LockForSpawn(Coord coord)
    {
        if (Board.GetCellInView(coord) is { } cell) _spawnLocks.Add(cell.LockForSpawn(BoardCellLockID));
    }

    void LockRows(Coord center)
    {
        for (var x = Board.MinCoordInView.x; x <= Board.MaxCoordInView.x; x++)
        {
            for (var y = center.y + _relativeCoordMin; y <= center.y + _relativeCoordMax; y++)
            {
                var coord = new Coord(x, y);
                if (Locks.Contains(coord) || Board.GetCellInView(coord) is not { } cell) continue;
                LockForSpawn(coord);
                if (cell.BaseElement is not { } element) continue;
                if (!IsDummy(element) && (element.IsPlayingOrLocked() || cell.CoverElement?.IsPlayingOrLocked() == true)) continue;
                Locks.Add(cell, BoardCellLockID);
            }
        }
    }

    void LockColumns(Coord center)
    {
        for (var y = Board.MinCoordInView.y; y <= Board.MaxCoordInView.y; y++)
        {
            for (var x = center.x + _relativeCoordMin; x <= center.x + _relativeCoordMax; x++)
            {
                var coord = new Coord(x, y);
                if (Locks.Contains(coord) || Board.GetCellInView(coord) is not { } cell) continue;
                if (cell.CoverElement?.IsPlayingOrLocked() == true && !(cell.BaseElement is { } element && IsDummy(element))) continue;
                Locks.Add(cell, BoardCellLockID);
            }
        }
    }

    void Hit_Hor(Coord coord, float pushMinY, float pushMaxY)
    {
        if (Board.GetCellInView(coord) is not { } cell) return;
        var (element, cover) = (cell.BaseElement, cell.CoverElement);
        if (Locks.Contains(coord))
        {
            Board.PowerUpHit(coord, Self, PowerUpType, _dontHitUIDList_Hor, IsFree(element), IsFree(cover));
            return;
        }
        if (!cell.Locked)
        {
            // Elements that fall through the row are not hit, but pushed out of the row.
            var flies = element is not null && IsFree(element) && element.IsPlaying() && !element.IsLanding;
            Board.PowerUpHit(coord, Self, PowerUpType, _dontHitUIDList_Hor, IsFree(element) && !flies,
                cover is { LockedForPowerUp: false } && !cover.IsPlayingOrLocked());
            if (flies) Push_Hor(coord, pushMinY, pushMaxY);
        }
        Locks.Add(cell, BoardCellLockID);
    }

    void Push_Hor(Coord coord, float pushMinY, float pushMaxY)
    {
        var above = coord.Up();
        if (above.y >= Board.SpawnStartY || Board.GetCellInView(above) is null) return;
        var target = Board.GetWorldPos(above);
        for (var y = Board.MinCoordInView.y; y <= Board.MaxCoordInView.y; y++)
        {
            if (Board.GetCellInView(new(coord.x, y))?.BaseElement is not { } element || !element.IsFallingOrLanding()) continue;
            var height = element.Node.WorldPosition.Y;
            if (height >= pushMinY && height < pushMaxY) element.MoveInFall(target);
        }
    }

    void Hit_Ver(Coord coord, Actor hitter)
    {
        if (Board.GetCellInView(coord) is not { } cell) return;
        var (element, cover) = (cell.BaseElement, cell.CoverElement);
        var checkCE = cover is { LockedForPowerUp: false } && !cover.IsPlayingOrLocked();
        var checkBE = IsFree(element) && (!element!.IsPlaying() || element.IsFallingOrLanding());
        Board.PowerUpHit(coord, hitter, PowerUpType, _dontHitUIDList_Ver, checkBE, checkCE);
    }
}

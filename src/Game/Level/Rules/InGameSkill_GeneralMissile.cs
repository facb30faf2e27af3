namespace Fernwick;

/// <summary>Fires a volley of missiles: at blockers first, then at power-ups and pieces, the least useful ones first.</summary>
public sealed class InGameSkill_GeneralMissile : AInGameSkill
{
    // Targets with a lower number are taken first. Those below `PriorityPowerUp` bring the level forward.
    const int PriorityBlocker = 10, PriorityBlockerSinker = 11, PriorityBlockerRemoteMatch = 12, PriorityPowerUp = 20, PriorityPiece = 30,
        PriorityPieceCanGeneratePowerUp = 40, PriorityPowerUpCanGenerateCombination = 50;

    readonly record struct CoordInfo(Coord coord, int priority);

    readonly int _missileCount = 3;

    /// <summary>Part by which the chance of aiming at a blocker falls with each further missile, in parts of 10,000.</summary>
    readonly int _blockerChanceFactor = 1500;
    readonly Template _projectile = Template.Get("Projectile/SkillMissile");
    readonly float _shootTerm = 0.1f;
    readonly RangeFloat _startAngleRange = new(30, 60);

    /// <summary>True to lock the target cells until all missiles have hit.</summary>
    readonly bool _lockTargetCell = true;
    readonly float _delayBeforeUnlockTargetCell = 0.5f;
    readonly string _shootEffect = "", _shootAudioName = "sfx_skill_firecracker_launch";

    // The path of missiles that follow a curve: angle and distance of the first control point, seen from the start, and of the second control point,
    // seen from the target.
    readonly float _firstWayPointOffsetAngle = -90, _firstWayPointOffsetLength = 5, _secondWayPointOffsetAngle = 90, _secondWayPointOffsetLength = 5;

    /// <summary>Scales the distances of the control points with the length of the path, down to a minimum.
    /// `Y`: only the height of the path counts as its length.</summary>
    readonly TangentWeightType _tangentWeightType = TangentWeightType.Y;
    readonly float _standardDistanceForWayPointTangentWeight = 10, _tangentWeightMin = 0.3f;

    public enum TangentWeightType { None = 0, XY = 1, Y = 2 }

    protected override IEnumerator<Wait> ProcessUseSkill()
    {
        var (manager, board) = (Manager, Manager.Board);
        var isFast = manager.Logic.IsFastMode();
        var targets = ChooseTargets();
        using var closed = new CellLocks();
        if (_lockTargetCell) foreach (var target in targets) closed.Add(board.GetCell(target.coord), BoardCellLockID.Skill);
        Log.Info("Level", $"InGameSkill_GeneralMissile target coord list\n{string.Join('\n', targets)}");
        foreach (var target in targets)
        {
            Shoot(target);
            if (isFast) continue;
            World.Sounds.Play(_shootAudioName);
            if (_shootEffect != "") manager.ShowEffect(_shootEffect, manager.SkillManager.SkillGaugeEndWorldPos);
            yield return Wait.Seconds(_shootTerm);
        }
        if (!_lockTargetCell) yield break;
        while (manager.ProjectileManager.GetProjectileCount() > 0) yield return Wait.NextFrame;
        yield return Wait.Seconds(isFast ? 0 : _delayBeforeUnlockTargetCell);
    }

    void Shoot(CoordInfo target)
    {
        var node = _projectile.Instantiate(World, Manager.ProjectileParent);
        var projectile = node.Require<AProjectile>();
        Manager.ProjectileManager.AddProjectile(projectile);
        node.WorldPosition = Manager.SkillManager.SkillGaugeEndWorldPos;
        projectile.Run(projectile is Projectile_GeneralMissile2 ? new Projectile_GeneralMissile2.Param(target.coord, MakePath(target.coord))
            : new Projectile_GeneralMissile.Param(target.coord, World.Random.Range(_startAngleRange.start, _startAngleRange.end), target.priority));
    }

    /// <summary>Returns the path from the gauge to a cell: its start, two control points, and its end.</summary>
    public Vector3[] MakePath(Coord targetCoord)
    {
        var (start, target) = (Manager.SkillManager.SkillGaugeEndWorldPos, Manager.Board.GetWorldPos(targetCoord));
        var length = _tangentWeightType == TangentWeightType.Y ? MathF.Abs(start.Y - target.Y) : Vector2.Distance(start, target);
        var weight = _tangentWeightType == TangentWeightType.None ? 1 : length / _standardDistanceForWayPointTangentWeight;
        weight = Math.Max(weight, _tangentWeightMin);
        var first = Bend(start, target, _firstWayPointOffsetAngle, weight * _firstWayPointOffsetLength);
        var second = Bend(target, start, _secondWayPointOffsetAngle, weight * _secondWayPointOffsetLength);
        return Array.ConvertAll([start, first, second, target], static point => new Vector3(point, 0));

        static Vector2 Bend(Vector2 from, Vector2 to, float angle, float length) =>
            from == to ? from : from + Vector2.Normalize(to - from).RotateByAngle(angle) * length;
    }

    // ---- for developers who tune the flight

    public void TestShoot(Coord target) => Shoot(new(target, 0));

    /// <summary>Fires the usual number of missiles at random targets.</summary>
    public void TestMultiShoot() => StartRoutine(ProcessTestMultiShoot());

    IEnumerator<Wait> ProcessTestMultiShoot()
    {
        var infos = MakeCoordInfoList();
        for (var i = 0; i < _missileCount && infos.Count > 0; i++)
        {
            Shoot(infos.PopRandom());
            yield return Wait.Seconds(_shootTerm);
        }
    }

    // ---- targets

    List<CoordInfo> ChooseTargets()
    {
        var infos = MakeCoordInfoList();
        var blockers = infos.FindAll(static info => info.priority < PriorityPowerUp);
        var others = infos.FindAll(static info => info.priority >= PriorityPowerUp);
        var chosen = new List<CoordInfo>();
        var pool = new List<CoordInfo>();
        for (var i = 0; i < _missileCount && blockers.Count > 0; i++)
        {
            if (World.Random.Range(0, Numbers.Permyriad) >= MathF.Pow(1 - (float)_blockerChanceFactor / Numbers.Permyriad, i) * Numbers.Permyriad)
                continue;
            if (pool.Count == 0) pool.AddRange(blockers);
            chosen.Add(pool.PopRandom());
        }
        while (chosen.Count < _missileCount && others.Count > 0)
        {
            var least = others.Min(static info => info.priority);
            var target = others.FindAll(info => info.priority == least).GetRandom();
            others.Remove(target);
            chosen.Add(target);
        }
        for (var i = chosen.Count; i > 0 && chosen.Count < _missileCount; ) chosen.Add(chosen[World.Random.Range(0, i)]);
        World.Random.Shuffle(chosen);
        return chosen;
    }

    List<CoordInfo> MakeCoordInfoList()
    {
        var board = Manager.Board;
        var (sinkerTargets, remoteColors) = FindIndirectTargets(board);
        var infos = new List<CoordInfo>();
        foreach (var cell in board.CellsInView)
        {
            var priority = sinkerTargets.Contains(cell.Coord) ? PriorityBlockerSinker
                : cell.BaseElement is BE_Piece piece && remoteColors.HasFlag(piece.PieceColorType) && remoteColors != 0 ? PriorityBlockerRemoteMatch
                : GetPriority(cell);
            if (priority != 0) infos.Add(new(cell.Coord, priority));
        }
        return infos;
    }

    /// <summary>Returns the cells that block the way of sinkers, and the colours that elements collect from afar.</summary>
    static (List<Coord>, PieceColorType) FindIndirectTargets(Board board)
    {
        var below = new List<Coord>();
        var colors = PieceColorType.None;
        foreach (var cell in board.CellsInView)
        {
            if (cell.CoverElement?.IsValidMatchHitType(MatchHitType.Remote) is true) colors |= cell.CoverElement.GetPieceColorType();
            if (cell.BaseElement is not { } element || !element.IsBlocker()) continue;
            if (element.IsValidMatchHitType(MatchHitType.Remote)) colors |= element.GetPieceColorType();
            if (element.IsValidSink() && cell.CanFall
                && board.GetCellInView(cell.ReceiverCoord) is { CoverElement: null, BaseElement: { } other } next && !other.IsBlocker())
                    below.Add(next.Coord);
        }
        return (below, colors);
    }

    /// <summary>Returns the priority of this cell as a target, or 0 if there is nothing to hit.</summary>
    int GetPriority(BoardCell cell)
    {
        var (element, cover) = (cell.BaseElement, cell.CoverElement);
        if (cover is { LockedForPowerUp: true } || cover is null && element is null or { LockedForPowerUp: true }) return 0;
        if (cover is not null && (cover.IsValidBoosterHit() || PassesHitOn(element, cover))) return PriorityBlocker;
        if (cover?.IsValidBEBoosterHit() is false || element is null or { LockedForPowerUp: true }) return 0;
        if (element is BE_Piece piece)
        {
            var group = new List<Coord>();
            Manager.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, cell.Coord, group);
            return group.Count < Manager.Logic.PowerUps.RequirePieceCountMinForGeneratePowerUp ? PriorityPiece : PriorityPieceCanGeneratePowerUp;
        }
        if (!element.IsPowerUp()) return element.IsValidBoosterHit() ? PriorityBlocker : 0;
        return Manager.Logic.PowerUps.IsBesidePowerUp(cell.Coord) ? PriorityPowerUpCanGenerateCombination : PriorityPowerUp;
    }

    static bool PassesHitOn(ABaseElement? element, ACoverElement cover) => element switch
    {
        null => false,
        BE_Piece piece => cover.IsValidHitByBEHit_Piece(piece.PieceColorType) && cover.IsValidBEBoosterHit(),
        ABE_PowerUp => cover.IsValidHitByBEHit_PowerUp() && cover.IsValidBEBoosterHit(),
        _ => cover.IsValidHitByBEHit_Others() && cover.IsValidBEBoosterHit(),
    };
}

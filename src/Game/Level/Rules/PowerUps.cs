namespace Fernwick;

/// <summary>Decides which power-up a group makes, and which way a firecracker points.</summary>
public sealed partial class PowerUps(InGameLogic logic) : ALevelRules(logic)
{
    /// <summary>Power-ups by the size of the group that makes them, the largest first.</summary>
    BoardConstants.PowerUpData[] _powerUpDatas = [];

    public int RequirePieceCountMinForGeneratePowerUp { get; private set; } = -1;

    /// <summary>Set by lessons, to fix the direction of firecrackers.</summary>
    public LineDirType FixedLineDir { get; set; }

    /// <summary>Added to the chance that a firecracker points at the targets. Grows with each firecracker that doesn't.</summary>
    int _addPowerUpLineDirBlockerTargetPermyriad;

    public event Action<ABE_PowerUp>? OnPowerUpGenerated;

    public void InitPowerUpDataList()
    {
        _powerUpDatas = [.. Manager.ConstData.powerUpDatas.OrderByDescending(static data => data.requirePieceCount)];
        RequirePieceCountMinForGeneratePowerUp = _powerUpDatas.Length > 0 ? _powerUpDatas[^1].requirePieceCount : int.MaxValue;
    }

    public PowerUpType GetPowerUpTypeOfPieceCount(int pieceCount)
    {
        foreach (var data in _powerUpDatas) if (pieceCount >= data.requirePieceCount) return data.type;
        return PowerUpType.None;
    }

    /// <summary>Returns the view stage for the pieces of a group: 1 without an icon, higher for stronger power-ups.</summary>
    public int GetFormOf(int groupSize)
    {
        for (var i = 0; i < _powerUpDatas.Length; i++) if (groupSize >= _powerUpDatas[i].requirePieceCount) return _powerUpDatas.Length - i + 1;
        return 1;
    }

    public ABaseElement? GeneratePowerUp(Coord coord, PieceColorType pieceColorType, int pieceCount)
    {
        var type = GetPowerUpTypeOfPieceCount(pieceCount);
        var id = type switch
        {
            PowerUpType.Color => ElementIDs.GetPowerUpID_Color(pieceColorType),
            PowerUpType.Area => ElementIDs.PowerUpArea,
            PowerUpType.Line => ElementIDs.GetPowerUpID_Line(GetRandomLineDir(coord)),
            _ => 0,
        };
        // Replace whatever is there: a blocker beside the group may have filled the cell meanwhile.
        if (id == 0 || Board.ChangeBaseElement(id, coord) is not ABE_PowerUp powerUp) return null;
        Manager.MissionManager.AddGeneratedPowerUp(id, powerUp);
        OnPowerUpGenerated?.Invoke(powerUp);
        return powerUp;
    }

    // ---- the direction of a firecracker

    public int GetAdjustedPowerUpLineDirBlockerTargetPermyriad() =>
        Math.Clamp(Logic.Difficulty.PowerUpLineDirBlockerTargetPermyriad + _addPowerUpLineDirBlockerTargetPermyriad, 0, Numbers.Permyriad);

    /// <summary>Returns the direction of a new firecracker. The difficulty sets the chance for the direction with more goals. If both directions have
    /// equally many goals, the one with more blockers counts as better.</summary>
    public LineDirType GetRandomLineDir(Coord coord)
    {
        if (FixedLineDir != LineDirType.None) return FixedLineDir;
        var chance = GetAdjustedPowerUpLineDirBlockerTargetPermyriad();
        if (chance == Numbers.PermyriadMedian) return FlipLineDir();

        var landing = FindLandingOfPowerUp(coord);
        var (rowGoals, rowBlockers, columnGoals, columnBlockers) = (0, 0, 0, 0);
        for (var x = Board.MinCoordInView.x; x <= Board.MaxCoordInView.x; x++) CountTarget(new(x, landing.y), ref rowGoals, ref rowBlockers);
        for (var y = Board.MinCoordInView.y; y <= Board.MaxCoordInView.y; y++) CountTarget(new(landing.x, y), ref columnGoals, ref columnBlockers);

        var hits = World.Random.Range(0, Numbers.Permyriad) < chance;
        var constants = ConstDataManager.I.Data;
        _addPowerUpLineDirBlockerTargetPermyriad = hits ? 0 : Math.Min(constants.addPowerUpLineDirBlockerTargetMax,
            _addPowerUpLineDirBlockerTargetPermyriad + constants.addPowerUpLineDirBlockerTarget);

        var difference = columnGoals != rowGoals ? columnGoals - rowGoals : columnBlockers - rowBlockers;
        if (difference == 0) return FlipLineDir();
        return difference > 0 == hits ? LineDirType.Vertical : LineDirType.Horizontal;
    }

    /// <summary>Returns a random direction, as if a coin was flipped.</summary>
    public LineDirType FlipLineDir() => World.Random.Range(0, 2) == 0 ? LineDirType.Horizontal : LineDirType.Vertical;

    /// <summary>Returns the lowest free cell below, where the power-up will land.</summary>
    Coord FindLandingOfPowerUp(Coord coord)
    {
        var landing = coord;
        for (var cell = Board.GetCell(coord)?.Receiver; cell is not null; cell = cell.Receiver)
            if (cell.BaseElement is null && cell.CoverElement?.IsValidHold() is not true) landing = cell.Coord;
        return landing;
    }

    void CountTarget(Coord coord, ref int goals, ref int blockers)
    {
        if (Board.GetCellInView(coord)?.BaseElement is not { } element || element.IsPiece() || element.IsPowerUp()) return;
        if (Goals.GetGoalInfo(element.ID, element.GroupGoalID) is not null) goals++;
        else blockers++;
    }
}

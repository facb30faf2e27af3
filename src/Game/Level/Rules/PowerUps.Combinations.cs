namespace Fernwick;

/// A tapped power-up takes along those that touch it, and the two strongest decide what they become together.
public sealed partial class PowerUps
{
    public event Action<ABE_PowerUp>? OnPowerUpLaunched;
    public event Action<PowerUpType>? OnResultPowerUpLaunched;

    /// The power-up that goes off, and those that it is made of.
    sealed class PowerUpInfo(Coord startCoord)
    {
        public readonly Coord startCoord = startCoord;
        public int powerUpID;
        public PowerUpType powerUpType;
        public ABaseElement? newPowerUp;
        public readonly List<ABE_PowerUp> powerUps = [];

        // UIDs, because the pooled objects may be other elements by the time that these are used.
        public readonly List<uint> powerUpBEUIDList = [];
    }

    /// Returns false, and does nothing, if a power-up that would join is busy.
    public bool LaunchPowerUp(ABE_PowerUp powerUp, bool checkCombination)
    {
        if (MakePowerUpInfo(powerUp, checkCombination) is not { } info) return false;
        OnPowerUpLaunched?.Invoke(powerUp);
        OnResultPowerUpLaunched?.Invoke(info.powerUpType);
        if (info.powerUps.Count > 1)
        {
            StartRoutine(ProcessLaunchPowerUpCombination(info));
            return true;
        }
        // A power-up that another one has made brings no skill points when it is hit.
        if (checkCombination || !ElementIDs.IsPowerUpID(powerUp.FromElementID))
            Manager.SkillManager.ArmSkillPoints(powerUp, InGameSkillManager.CalculateSkillPoint(powerUp.ID), SkillPointKind.Single);
        Board.DieBaseElement(powerUp);
        return true;
    }

    PowerUpInfo? MakePowerUpInfo(ABE_PowerUp powerUp, bool checkCombination)
    {
        var info = new PowerUpInfo(powerUp.Coord) { powerUpID = powerUp.ID, powerUpType = powerUp.PowerUpType };
        if (!checkCombination) info.powerUps.Add(powerUp);
        else if (!CollectPowerUps(powerUp, [powerUp.Coord], info.powerUps)) return null;
        if (info.powerUps.Count > 1)
        {
            info.powerUpType = GetCombinationOf(info.powerUps, powerUp.PowerUpType);
            info.powerUpID = GetCombinationID(info.powerUpType, info.powerUps);
        }
        foreach (var each in info.powerUps) info.powerUpBEUIDList.Add(each.UID);
        return info;
    }

    /// Returns the power-up and those that would join it. Stops at the first busy one.
    public List<ABE_PowerUp> FindJoined(ABE_PowerUp powerUp)
    {
        List<ABE_PowerUp> found = [];
        CollectPowerUps(powerUp, [powerUp.Coord], found);
        return found;
    }

    bool CollectPowerUps(ABE_PowerUp powerUp, List<Coord> visited, List<ABE_PowerUp> found)
    {
        found.Add(powerUp);
        var coord = powerUp.Coord;
        return Collect(coord.Left()) && Collect(coord.Right()) && Collect(coord.Down()) && Collect(coord.Up());

        bool Collect(Coord at)
        {
            if (visited.Contains(at)) return true;
            visited.Add(at);
            if (Board.GetCellInView(at) is not { BaseElement: ABE_PowerUp other } cell || cell.CoverElement?.IsValidPowerUpCombination() is false)
                return true;
            return !Board.IsLockedOrPlaying(at) && CollectPowerUps(other, visited, found);
        }
    }

    // ---- kind of the combination

    PowerUpType GetCombinationOf(List<ABE_PowerUp> powerUps, PowerUpType touched)
    {
        var (lines, areas, colors) = (0, 0, 0);
        foreach (var powerUp in powerUps)
        {
            if (powerUp.PowerUpType > PowerUpType.Combination) return powerUp.PowerUpType;
            if (powerUp.PowerUpType == PowerUpType.Line) lines++;
            else if (powerUp.PowerUpType == PowerUpType.Area) areas++;
            else colors++;
        }
        return Manager.StartInfo.combination2 ? GetPowerUpCombiType(lines, areas, colors) : GetPowerUpCombiType(touched, lines, areas, colors);
    }

    /// Returns the combination of the two strongest power-ups.
    public static PowerUpType GetPowerUpCombiType(int lineCount, int areaCount, int colorCount) => (colorCount, areaCount, lineCount) switch
    {
        (>= 2, _, _) => PowerUpType.Color_Color,
        (1, >= 1, _) => PowerUpType.Color_Area,
        (1, _, >= 1) => PowerUpType.Color_Line,
        (0, >= 2, _) => PowerUpType.Area_Area,
        (0, 1, >= 1) => PowerUpType.Area_Line,
        (0, 0, >= 2) => PowerUpType.Line_Line,
        _ => PowerUpType.None,
    };

    /// Returns the combination of the tapped power-up and the strongest of the others. Two colour power-ups always come first.
    public static PowerUpType GetPowerUpCombiType(PowerUpType touchedPowerUpType, int lineCount, int areaCount, int colorCount)
    {
        if (colorCount > 1) return PowerUpType.Color_Color;
        if (touchedPowerUpType == PowerUpType.Line) lineCount--;
        else if (touchedPowerUpType == PowerUpType.Area) areaCount--;
        else colorCount--;
        var other = colorCount > 0 ? PowerUpType.Color : areaCount > 0 ? PowerUpType.Area : lineCount > 0 ? PowerUpType.Line : PowerUpType.None;
        return other > touchedPowerUpType ? GetPowerUpCombiType(other, touchedPowerUpType) : GetPowerUpCombiType(touchedPowerUpType, other);
    }

    /// `powerUpType1`: the stronger one.
    public static PowerUpType GetPowerUpCombiType(PowerUpType powerUpType1, PowerUpType powerUpType2)
    {
        switch (powerUpType1, powerUpType2)
        {
            case (PowerUpType.Color, PowerUpType.Line): return PowerUpType.Color_Line;
            case (PowerUpType.Color, PowerUpType.Area): return PowerUpType.Color_Area;
            case (PowerUpType.Color, PowerUpType.Color): return PowerUpType.Color_Color;
            case (PowerUpType.Area, PowerUpType.Line): return PowerUpType.Area_Line;
            case (PowerUpType.Area, PowerUpType.Area): return PowerUpType.Area_Area;
            case (PowerUpType.Line, PowerUpType.Line): return PowerUpType.Line_Line;
        }
        Log.Error("Board", $"Invalid PowerUpCombi Types. Type1 : {powerUpType1}, Type2 : {powerUpType2}");
        return PowerUpType.None;
    }

    static int GetCombinationID(PowerUpType type, List<ABE_PowerUp> powerUps)
    {
        var color = powerUps.Find(static powerUp => powerUp.PowerUpType == PowerUpType.Color)?.GetPieceColorType() ?? powerUps[0].GetPieceColorType();
        return type switch
        {
            PowerUpType.Line_Line => ElementIDs.PowerUpLineLine,
            PowerUpType.Area_Line => ElementIDs.PowerUpAreaLine,
            PowerUpType.Area_Area => ElementIDs.PowerUpAreaArea,
            PowerUpType.Color_Line => ElementIDs.GetPowerUpID_Color_Line(color),
            PowerUpType.Color_Area => ElementIDs.GetPowerUpID_Color_Area(color),
            PowerUpType.Color_Color => ElementIDs.PowerUpColorColor,
            _ => 0,
        };
    }

    /// Returns a test for the cells that a tap on this power-up hits, together with those that join it; null if nothing would happen. With a colour
    /// power-up, the direction of firecrackers is random: the test accepts all cells that they may hit.
    public Predicate<Coord>? FindReach(ABE_PowerUp touched)
    {
        const int TwoBombs = 3;
        if (!IsPowerUpInView(touched.Coord) || MakePowerUpInfo(touched, true) is not { } info) return null;
        var color = info.powerUps.Find(static powerUp => powerUp.PowerUpType == PowerUpType.Color)?.GetPieceColorType();
        var pieces = Board.CellsInView.ConvertAll(static cell => cell.Coord)
            .FindAll(coord => Board.GetBaseElement(coord) is BE_Piece piece && piece.PieceColorType == color);
        return info.powerUpType switch
        {
            PowerUpType.Line_Line => coord => IsInLine(touched.Coord, coord, 0),
            PowerUpType.Area_Line => coord => IsInLine(touched.Coord, coord, 1),
            PowerUpType.Area_Area => coord => IsNear(touched.Coord, coord, TwoBombs),
            PowerUpType.Color => pieces.Contains,
            PowerUpType.Color_Line => coord => pieces.Exists(piece => IsInLine(piece, coord, 0)),
            PowerUpType.Color_Area => coord => pieces.Exists(piece => IsNear(piece, coord, 1)),
            PowerUpType.Color_Color => static _ => true,
            _ => touched.Reaches,
        };

        static bool IsInLine(Coord from, Coord to, int width) => Math.Abs(to.x - from.x) <= width || Math.Abs(to.y - from.y) <= width;
        static bool IsNear(Coord from, Coord to, int distance) => Math.Abs(to.x - from.x) <= distance && Math.Abs(to.y - from.y) <= distance;
    }

    // ---- how it is shown

    IEnumerator<Wait> ProcessLaunchPowerUpCombination(PowerUpInfo info)
    {
        yield return Wait.For(ProcessShowPowerUpCombination(info));
        if (info.newPowerUp is not { } powerUp) yield break;
        // The points of the combination include two power-ups. Each further one is a bonus.
        var surplus = Math.Max(info.powerUpBEUIDList.Count - 2, 0);
        var points = InGameSkillManager.CalculateSkillPoint(info.powerUpID) + surplus * ConstDataManager.I.Data.surplusPowerUpSkillPoint;
        Manager.SkillManager.ArmSkillPoints(powerUp, points, SkillPointKind.Combination, surplus);
        Board.DieBaseElement(powerUp);
    }

    IEnumerator<Wait> ProcessShowPowerUpCombination(PowerUpInfo info)
    {
        using var move = Board.Lock(InGameLogicLockType.Combination);
        World.Sounds.Play("sfx_combi_mix");
        var middle = Board.GetWorldPos(info.startCoord);
        var fromCoords = new List<Coord>();
        foreach (var uid in info.powerUpBEUIDList)
        {
            if (Board.GetElement(uid) is not ABaseElement element) continue;
            if (element.Coord != info.startCoord)
            {
                fromCoords.Add(element.Coord);
                // The power-up breaks the net that holds it: an empty net could not be removed any more.
                if (Board.GetCoverElement(element.Coord)?.IsValidHold() is true) Board.HitCoverAbove(element, default);
            }
            element.MatchMove(middle);
        }
        if (!Logic.IsFastMode() && Manager.SkillManager.IsEnabled() && fromCoords.Count > 1)
            StartRoutine(Manager.SkillManager.ProcessShowSkillPointMoveForPowerUpCombination(fromCoords, info.startCoord));
        while (info.powerUpBEUIDList.Exists(uid => Board.GetElement(uid) is { IsMoving: true })) yield return Wait.NextFrame;

        foreach (var uid in info.powerUpBEUIDList)
        {
            if (Board.GetElement(uid) is not ABaseElement element) continue;
            var coord = element.Coord;
            Board.DestroyBaseElement(coord);
            // A dummy keeps the cell, so that nothing falls into it before the combination goes off.
            if (coord != info.startCoord && Board.SetBaseElement(ElementIDs.Dummy, coord) is BE_Dummy dummy)
                dummy.SetPowerUpID(info.powerUpID);
        }
        // Replace whatever is there: a missile may have set off the tapped power-up, and another element may have fallen into its cell.
        info.newPowerUp = Board.ChangeBaseElement(info.powerUpID, info.startCoord);
        if (info.newPowerUp is not null)
        {
            info.newPowerUp.SetIsMoving(true);
            Manager.MissionManager.AddGeneratedPowerUp(info.powerUpID, info.newPowerUp);
        }
    }

    // ---- the glow of power-ups that could be combined

    public void UpdatePowerUpMatchConnectedShadow()
    {
        if (!Board.EnabledUpdatePieceForm || Logic.IsFastMode()) return;
        foreach (var cell in Board.CellsInView)
        {
            if (!IsPowerUpInView(cell.Coord)) continue;
            cell.BaseElement!.ShowMatchConnectedShadow(IsBesidePowerUp(cell.Coord));
        }
    }

    public void ResetPowerUpMatchConnectedShadow()
    {
        foreach (var cell in Board.CellsInView) if (cell.BaseElement is ABE_PowerUp powerUp) powerUp.ShowMatchConnectedShadow(false);
    }

    public bool IsPowerUpInView(Coord coord) =>
        Board.GetCellInView(coord) is { BaseElement: ABE_PowerUp } cell && cell.CoverElement?.IsValidBETouch() is not false;

    /// Returns true if a power-up here would combine with one beside it.
    public bool IsBesidePowerUp(Coord coord)
    {
        return Joins(coord.Up()) || Joins(coord.Down()) || Joins(coord.Left()) || Joins(coord.Right());

        bool Joins(Coord at) => IsPowerUpInView(at) && Board.GetCellInView(at)!.CoverElement?.IsValidPowerUpCombination() is not false;
    }

    readonly List<Coord> _searchedCoords = [];
    readonly List<PowerUpType> _missingTypes = [];

    /// Returns true if power-ups of these types touch each other, directly or through others.
    public bool HasCombination(List<PowerUpType> powerUpTypes)
    {
        _searchedCoords.Clear();
        foreach (var cell in Board.CellsInView)
        {
            _missingTypes.Clear();
            _missingTypes.AddRange(powerUpTypes);
            if (FindMissingTypes(cell.Coord)) return true;
        }
        return false;
    }

    bool FindMissingTypes(Coord coord)
    {
        if (Board.GetCellInView(coord)?.BaseElement is not ABE_PowerUp powerUp || _searchedCoords.Contains(coord)) return false;
        _searchedCoords.Add(coord);
        for (var i = 0; i < _missingTypes.Count; i++)
        {
            if (!ElementIDs.IsPowerUpID(powerUp.ID, _missingTypes[i])) continue;
            _missingTypes.RemoveAt(i);
            break;
        }
        return _missingTypes.Count == 0 || FindMissingTypes(coord.Left()) || FindMissingTypes(coord.Right()) || FindMissingTypes(coord.Down())
            || FindMissingTypes(coord.Up());
    }

    public void RecurGetConnectedPowerUpList(List<Coord> visitedCoordList, List<ABE_PowerUp> powerUpList, Coord coord)
    {
        if (visitedCoordList.Contains(coord)) return;
        visitedCoordList.Add(coord);
        if (Board.GetCellInView(coord) is not { BaseElement: ABE_PowerUp powerUp } cell || cell.CoverElement?.IsValidPowerUpCombination() is false)
            return;
        powerUpList.Add(powerUp);
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Up());
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Down());
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Left());
        RecurGetConnectedPowerUpList(visitedCoordList, powerUpList, coord.Right());
    }
}

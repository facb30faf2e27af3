namespace Fernwick;

/// <summary>Sets off power-ups. A tapped power-up takes along all power-ups that touch it, and together they become one combination.</summary>
public sealed partial class PowerUps
{
    public event Action<ABE_PowerUp>? OnPowerUpLaunched;
    public event Action<PowerUpType>? OnResultPowerUpLaunched;

    /// <summary>The power-up that will go off, and the power-ups on the board that it is made of: one, or all of a combination.</summary>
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

    /// <summary>Sets off the power-up. `checkCombination`: true after a tap, which takes others along.
    /// If one of them is busy, does nothing and returns false.</summary>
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

    /// <summary>Returns the power-up and those that would join it. Stops at the first busy one.</summary>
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

    /// <summary>Returns a test for the cells that a tap on this power-up hits, together with those that join it; null if nothing would happen. With a
    /// colour power-up, the direction of firecrackers is random: the test accepts all cells that they may hit.</summary>
    public Predicate<Coord>? FindReach(ABE_PowerUp touched)
    {
        const int TwoBombs = 3;
        if (!IsPowerUpInView(touched.Coord) || MakePowerUpInfo(touched, true) is not { } info) return null;
        var color = info.powerUps.Find(static powerUp => powerUp.PowerUpType == PowerUpType.Color)?.GetPieceColorType();
        // The joined power-ups go off like the pieces of this colour.
        var pieces = Board.CellsInView.ConvertAll(static cell => cell.Coord)
            .FindAll(coord => Board.GetBaseElement(coord) is BE_Piece piece && piece.PieceColorType == color
                || info.powerUps.Count > 1 && info.powerUps.Exists(powerUp => powerUp.Coord == coord));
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

    // ---- combinations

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
}

namespace Fernwick;

/// <summary>Plays levels while somebody watches.</summary>
public abstract class AManualAuto_InGame : Component
{
    /// <summary>Turns a piece into a power-up each time the number of moves left is a multiple of this number. 0: never.</summary>
    public int SetPowerUpTerm { get; set; }
}

/// <summary>Taps a random cell of the board that can be tapped.</summary>
public sealed class ManualAuto_InGame_RandomCoord : AManualAuto_InGame
{
    protected override void OnUpdate()
    {
        if (InGameManager.I is not { State: InGameState.Play } level || TopDimmer.I?.IsEnabled() is not false) return;
        var cells = level.Board.CellsInView.FindAll(cell => level.Logic.IsValidInputTouch(cell.Coord));
        if (cells.Count == 0) return;
        var coord = cells[World.Random.Range(0, cells.Count)].Coord;
        if (IsTimeForPowerUps(level) && ChangeBEToPowerUp(level, coord))
        {
            // Make a second power-up beside the first: both together do more.
            foreach (var beside in (ReadOnlySpan<Coord>)[coord.Up(), coord.Down(), coord.Left(), coord.Right()])
                if (ChangeBEToPowerUp(level, beside)) break;
        }
        level.InputController.Touch_NormalMode(coord);
    }

    bool IsTimeForPowerUps(InGameManager level) =>
        SetPowerUpTerm > 0 && !level.Logic.IsPlayingOrWaiting() && level.GoalManager.HasGoal() && level.GoalManager.MoveCount % SetPowerUpTerm == 0;

    /// <summary>Turns a piece into a random power-up. Returns false if there is neither a piece nor a power-up that can be tapped.</summary>
    bool ChangeBEToPowerUp(InGameManager level, Coord coord)
    {
        if (level.Board.GetCell(coord) is not { BaseElement: { } element } cell || cell.CoverElement?.IsValidBETouch() is false) return false;
        if (element is ABE_PowerUp) return true;
        if (element is not BE_Piece) return false;
        var color = level.Logic.Spawner.GetAvailableColorAt(World.Random.Range(0, level.Logic.Spawner.GetAvailableColorCount()));
        int[] ids = [ElementIDs.PowerUpLineHor, ElementIDs.PowerUpLineVer, ElementIDs.PowerUpArea,
            ElementIDs.GetPowerUpID_Color(color)];
        level.Board.ChangeBaseElement(ids[World.Random.Range(0, ids.Length)], coord);
        return true;
    }
}

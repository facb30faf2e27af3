using System.Numerics;

namespace Fernwick;

/// The board of the running episode is made from the player's record.
public sealed partial class MergeSystemLocalLogic
{
    public void StartMergeSystem(bool resetCamera) { }

    public void RestartMergeSystem()
    {
        DestroyAll();
        StartMergeSystem(false);
    }

    public void DestroyAll() { }

    /// The middle of a cell, from the cell (0, 0) on.
    public Vector2 GetCellPosition(Coord coord) => default;

    /// The place on the board, in parts of cells, of a point seen from the cell (0, 0).
    public Vector2 WorldToIsometric(Vector2 position) => default;

    public static bool IsHideShipInEpisode1(MergeData mergeData) => false;
    public static bool IsShipCellCoord(Coord coord) => false;
    public Coord CheckShipCellCoordPos(Vector2 mouseWorldPos) => Common.INVALID_COORD;
}

namespace Fernwick;

/// <summary>An element that will drop into a column. The board, the snapshots and the element share this object: never change it.</summary>
public sealed class ReservedSpawnData
{
    public int beID;
    public int beStage;
    public List<string>? beParamList;

    /// <summary>Lowest hidden cell of the column in which the element appears.</summary>
    public Coord spawnStartCoord;
}

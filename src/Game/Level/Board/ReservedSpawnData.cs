namespace Fernwick;

/// An element that will drop into a column. The board, the snapshots and the element share this object: never change it.
public sealed class ReservedSpawnData
{
    public int beID;
    public int beStage;
    public List<string>? beParamList;

    /// Lowest hidden cell of the column in which the element appears.
    public Coord spawnStartCoord;
}

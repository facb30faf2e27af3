namespace Fernwick;

/// An element that will drop into a column. The board, snapshots and the element share this object: never change it.
public sealed class ReservedSpawnData
{
    public int beID;
    public int beStage;
    public List<string>? beParamList;

    /// The lowest hidden cell of the column in which it appears.
    public Coord spawnStartCoord;
}

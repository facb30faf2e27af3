namespace Fernwick;

/// An element that is to drop in. Board, snapshots and the element share the record: nobody changes it once it waits.
public sealed class ReservedSpawnData
{
    public int beID;
    public int beStage;
    public List<string>? beParamList;

    /// The lowest hidden cell of the column in which it appears.
    public Coord spawnStartCoord;
}

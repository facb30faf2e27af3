namespace Fernwick;

/// An element that is to drop in. Board, snapshots and the element share the record: nobody changes it once it waits.
public sealed class ReservedSpawnData
{
    public int beID;
    public int beStage;

    /// The lowest hidden cell of the column in which it appears.
    public Coord spawnStartCoord;
}

public sealed class SS_Board
{
    public List<ReservedSpawnInfoData> reservedSpawnInfoDataList = [];
    public uint nextElementUID;

    public sealed class ReservedSpawnInfoData
    {
        public Coord coord;
        public List<ReservedSpawnData> reservedSpawnDataList = [];
    }
}

/// What a snapshot keeps of an element. Each kind adds its own fields.
public abstract class ASS_Element
{
    public uint UID;
    public int ID;
    public int stage;
    public Coord coord;
    public uint lastHitMoveUID;
    public uint lastFallUID;
    public int moveCountWhenInit;
    public ReservedSpawnData? reservedSpawnData;
}

public abstract class ASS_BaseElement : ASS_Element;

public abstract class ASS_CoverElement : ASS_Element;

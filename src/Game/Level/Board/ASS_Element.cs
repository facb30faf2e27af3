namespace Fernwick;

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

namespace Fernwick;

/// What stands on the merge board.
public abstract class AMergeElement : Component
{
    public int ID { get; protected set; }
    public uint UID { get; protected set; }
    public Coord Coord { get; protected set; } = Common.INVALID_COORD;
}

public sealed class MergeBaseElement : AMergeElement;

public sealed class MergeCoverElement : AMergeElement;

namespace Fernwick;

/// An object of the merge board. In the inventory it has no cell.
public abstract class AMergeElementData
{
    [Field(1)] public uint UID;
    [Field(2)] public int ID;
    [Field(3)] public Coord coord = Coord.none;
}

/// An element that can be merged, moved, tapped, consumed or stored.
public sealed partial class MergeBaseElementData : AMergeElementData
{
    /// Properties that only some elements have, such as the end of a timer: one JSON text each.
    [Field(12)] public List<string> specialPropertyList = [];
}

/// A lid that hides and locks what lies under it.
public sealed class MergeCoverElementData : AMergeElementData;

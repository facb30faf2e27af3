namespace Fernwick;

/// An object of the merge board. In the inventory it has no cell.
public abstract class AMergeElementData
{
    [FireStoreField(1)] public uint UID;
    [FireStoreField(2)] public int ID;
    [FireStoreField(3)] public Coord coord = Common.INVALID_COORD;
}

/// What can be merged, moved, tapped, consumed or stored.
public sealed partial class MergeBaseElementData : AMergeElementData
{
    /// What only some elements have, such as the end of a timer: one JSON text each.
    [FireStoreField(12)] public List<string> specialPropertyList = [];
}

/// A lid that hides and locks what lies under it.
public sealed class MergeCoverElementData : AMergeElementData;

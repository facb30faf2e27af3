namespace Fernwick;

/// An object of the merge board. In the inventory it has no cell.
public abstract class AMergeElementData
{
    [Field(1)] public uint UID;
    [Field(2)] public int ID;
    [Field(3)] public Coord coord = Coord.none;
}

/// A cover, such as fog. Hides and locks the element below it.
public sealed class MergeCoverElementData : AMergeElementData;

namespace Fernwick;

/// <summary>An object of the merge board. In the inventory it has no cell.</summary>
public abstract class AMergeElementData
{
    [Field(1)] public uint UID;
    [Field(2)] public int ID;
    [Field(3)] public Coord coord = Coord.none;
}

/// <summary>A cover, such as fog. Hides and locks the element below it.</summary>
public sealed class MergeCoverElementData : AMergeElementData;

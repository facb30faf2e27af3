namespace Fernwick;

/// <summary>An element that can be merged, moved, tapped, consumed or stored.</summary>
public sealed partial class MergeBaseElementData : AMergeElementData
{
    /// <summary>Properties that only some elements have, such as the end of a timer: one JSON text each.</summary>
    [Field(12)] public List<string> specialPropertyList = [];
}

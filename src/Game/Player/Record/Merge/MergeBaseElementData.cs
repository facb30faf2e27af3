namespace Fernwick;

/// An element that can be merged, moved, tapped, consumed or stored.
public sealed partial class MergeBaseElementData : AMergeElementData
{
    /// Properties that only some elements have, such as the end of a timer: one JSON text each.
    [Field(12)] public List<string> specialPropertyList = [];
}

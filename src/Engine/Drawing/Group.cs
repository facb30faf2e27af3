namespace Engine;

/// Sets the opacity of its node and all nodes below, and may keep the pointer away from them.
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// False if the group's nodes don't react to the pointer, but still keep it away from the things behind.
    public bool Interactable { get; set; } = true;

    /// False if the pointer reaches through the group's nodes to the things behind.
    public bool BlocksPointer { get; set; } = true;

    /// The next group above in the tree. Set when the draw order is refreshed.
    internal Group? Above { get; set; }

    /// The alpha of this group times that of all groups above.
    internal float Opacity
    {
        get
        {
            var opacity = 1f;
            for (var group = this; group is not null; group = group.Above) if (group.Enabled) opacity *= group.Alpha;
            return opacity;
        }
    }
}

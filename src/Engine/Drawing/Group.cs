namespace Engine;

/// <summary>Sets the opacity of its node and all nodes below, and may keep the pointer away from them.</summary>
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>False if the group's nodes don't react to the pointer, but still keep it away from the things behind.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False if the pointer reaches through the group's nodes to the things behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>The next group above in the tree. Set when the draw order is refreshed.</summary>
    internal Group? Above { get; set; }

    /// <summary>The alpha of this group times that of all groups above.</summary>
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

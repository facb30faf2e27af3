namespace Engine;

/// Sets the opacity of everything below it, and may keep the pointer away from it.
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// False if nothing below answers the pointer, although it still covers what lies behind.
    public bool Interactable { get; set; } = true;

    /// False if the pointer reaches through everything below to what lies behind.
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

namespace Engine;

/// Makes everything below it more or less opaque, and may keep the pointer away from it.
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// Whether what lies below answers the pointer.
    public bool Interactable { get; set; } = true;

    /// Whether what lies below is in the pointer's way at all.
    public bool BlocksPointer { get; set; } = true;

    /// The next one above in the tree, as of the last draw order.
    internal Group? Above { get; set; }

    /// Its own, times that of the groups above.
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

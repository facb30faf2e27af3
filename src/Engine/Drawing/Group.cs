namespace Engine;

/// Makes everything below it more or less opaque, and may keep the pointer away from it.
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// Whether what lies below answers the pointer.
    public bool Interactable { get; set; } = true;

    /// Whether what lies below is in the pointer's way at all.
    public bool BlocksPointer { get; set; } = true;
}

namespace Engine;

/// Everything below it is seen only within its node's rectangle.
public sealed class Mask : Component
{
    public float CornerRadius { get; set; }
}

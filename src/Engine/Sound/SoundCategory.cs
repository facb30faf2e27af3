namespace Engine;

/// Sounds that are made louder and softer together.
public sealed class SoundCategory
{
    /// At 0 its sounds go on unheard.
    public float Volume { get; set; } = 1;
}

namespace Engine;

/// Sounds that are made louder and softer together.
public sealed class SoundCategory
{
    public string Name { get; set; } = "";

    /// At 0 its sounds go on unheard.
    public float Volume { get; set; } = 1;
}

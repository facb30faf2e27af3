namespace Engine;

/// Sounds that are made louder and softer together.
public sealed class SoundCategory
{
    public string Name { get; set; } = "";

    /// Volume of all sounds in this category. At 0 the sounds go on, but can't be heard.
    public float Volume { get; set; } = 1;
}

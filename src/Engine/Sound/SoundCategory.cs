namespace Engine;

/// <summary>Sounds that are made louder and softer together.</summary>
public sealed class SoundCategory
{
    public string Name { get; set; } = "";

    /// <summary>Volume of all sounds in this category. At 0 the sounds go on, but can't be heard.</summary>
    public float Volume { get; set; } = 1;
}

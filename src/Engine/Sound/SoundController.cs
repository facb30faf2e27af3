namespace Engine;

/// <summary>Sets the usual volume of each category of sounds.</summary>
public sealed class SoundController : Component
{
    public List<SoundCategory> Categories { get; set; } = [];

    protected override void OnCreate()
    {
        foreach (var category in Categories) World.Sounds.Category(category.Name).Volume = category.Volume;
    }
}

namespace Engine;

/// Sets how loud the categories of sounds usually are.
public sealed class SoundController : Component
{
    public List<SoundCategory> Categories { get; set; } = [];

    protected override void OnCreate()
    {
        foreach (var category in Categories) World.Sounds.Category(category.Name).Volume = category.Volume;
    }
}

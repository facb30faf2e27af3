namespace Fernwick;

/// <summary>Pictures of the power-ups to take along into a level.</summary>
public static class PrePlayBoosterPictures
{
    public static Picture Of(PrePlayBoosterType type) => Picture.Get(type switch
    {
        PrePlayBoosterType.Line => "powerups/line_h",
        PrePlayBoosterType.Area => "powerups/area",
        _ => "powerups/color_purple",
    });
}

namespace Fernwick;

/// Pictures of the power-ups to take along into a level.
public static class PrePlayBoosters
{
    public static Picture PictureOf(PrePlayBoosterType type) => Picture.Get(type switch
    {
        PrePlayBoosterType.Line => "powerups/line_h",
        PrePlayBoosterType.Area => "powerups/area",
        _ => "powerups/color_purple",
    });
}

namespace Fernwick;

/// What can be taken into a level.
public static class PrePlayBoosters
{
    public static Picture PictureOf(PrePlayBoosterType type) => Picture.Get(type switch
    {
        PrePlayBoosterType.Line => "powerups/line_h",
        PrePlayBoosterType.Area => "powerups/area",
        _ => "powerups/color_purple",
    });
}

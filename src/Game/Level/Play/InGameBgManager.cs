namespace Fernwick;

/// The scenery behind a level.
public sealed class InGameBgManager : Component
{
    const string DEFAULT_BG_NAME = "1";

    /// The middle, and what goes on to both sides in a wide window.
    readonly List<Image> _bg = [];

    /// A name that there is no picture for shows the usual one.
    public void SetBg(int levelCategoryID, string bgName)
    {
        var path = $"InGameBg/{levelCategoryID}/{bgName}";
        if (bgName == "" || !Picture.Exists(path)) path = $"InGameBg/{levelCategoryID}/{DEFAULT_BG_NAME}";
        foreach (var image in _bg) image.Picture = Picture.Get(path);
    }
}

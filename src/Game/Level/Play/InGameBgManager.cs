namespace Fernwick;

/// The scenery behind a level.
public sealed class InGameBgManager : Component
{
    const string DEFAULT_BG_NAME = "1";

    Image _bg = null!;

    /// What goes on with it in a wide window.
    readonly List<Image> _left = [], _right = [];

    /// A name that there is no picture for shows the usual one.
    public void SetBg(int levelCategoryID, string bgName)
    {
        var path = $"InGameBg/{levelCategoryID}/{bgName}";
        if (bgName == "" || !Picture.Exists(path)) path = $"InGameBg/{levelCategoryID}/{DEFAULT_BG_NAME}";
        _bg.Picture = Picture.Get(path);
        foreach (var image in _left) image.Picture = Picture.Get($"{path}_left");
        foreach (var image in _right) image.Picture = Picture.Get($"{path}_right");
    }
}

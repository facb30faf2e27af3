namespace Fernwick;

/// The scenery behind a level.
public sealed class InGameBgManager : Component
{
    const string DEFAULT_BG_NAME = "1";

    Image _bg = null!;
    int _levelCategoryID;
    string _name = "";

    /// What goes on with it in a wide window: first the wing beside it, then what lies beyond.
    readonly List<Image> _left = [], _right = [];

    /// A name that there is no picture for shows the usual one. A season may have a picture of its own for either.
    public void SetBg(int levelCategoryID, string bgName)
    {
        _levelCategoryID = levelCategoryID;
        _name = bgName != "" && Picture.Exists($"InGameBg/{levelCategoryID}/{bgName}") ? bgName : DEFAULT_BG_NAME;
        var path = $"InGameBg/{levelCategoryID}/{_name}";
        _bg.Picture = Find(path);
        GoOn(_left, path, "left");
        GoOn(_right, path, "right");
    }

    /// They are numbered; the first comes after the last.
    public void ShowNext() => SetBg(_levelCategoryID, int.TryParse(_name, out var number) ? $"{number + 1}" : DEFAULT_BG_NAME);

    Picture? Find(string path) => World.Resources.Load<Picture>(path);

    /// What lies beyond has a picture of its own, or is the wing mirrored.
    void GoOn(List<Image> wings, string path, string side)
    {
        var (near, far) = (Find($"{path}_{side}"), Find($"{path}_far_{side}"));
        for (var i = 0; i < wings.Count; i++)
        {
            wings[i].Picture = i > 0 ? far ?? near : near;
            wings[i].Node.Scale = new(i > 0 && far is null ? -1 : 1, 1);
        }
    }
}

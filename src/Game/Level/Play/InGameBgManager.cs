namespace Fernwick;

/// <summary>The scenery behind a level.</summary>
public sealed class InGameBgManager : Component
{
    const string DefaultBgName = "1";

    Image _bg = null!;
    int _levelCategoryID;
    string _name = "";

    /// <summary>Pictures that continue the scenery to each side in a wide window, from the inside out.</summary>
    readonly List<Image> _left = [], _right = [];

    /// <summary>Shows the scenery with this name, or the default one if there is no such picture. A season may replace either of them.</summary>
    public void SetBg(int levelCategoryID, string bgName)
    {
        _levelCategoryID = levelCategoryID;
        _name = bgName != "" && Picture.Exists($"InGameBg/{levelCategoryID}/{bgName}") ? bgName : DefaultBgName;
        var path = $"InGameBg/{levelCategoryID}/{_name}";
        _bg.Picture = Find(path);
        GoOn(_left, path, "left");
        GoOn(_right, path, "right");
    }

    /// <summary>Shows the scenery with the next number, or the first one after the last.</summary>
    public void ShowNext() => SetBg(_levelCategoryID, int.TryParse(_name, out var number) ? $"{number + 1}" : DefaultBgName);

    Picture? Find(string path) => World.Resources.Load<Picture>(path);

    /// <summary>Sets the pictures of one side. If the outer picture is missing, the inner one is shown there, mirrored.</summary>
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

namespace Fernwick;

/// <summary>The light of an island that was built again: night with lanterns, then autumn, then snow. Shaders colour the landscape, the buildings and
/// the picture on the map. `Air`: template of the things that move in the sky.</summary>
public sealed record IslandLight(string Name, string Landscape, string Building, string Map, string Air)
{
    static readonly IslandLight[] _lights =
    [
        new("", "", "", "", ""),
        new("night", "night", "night_building", "night_island", "Merge/BackgroundView/Lanterns"),
        new("autumn", "autumn", "autumn", "autumn", "ResourceTheme/4/Effect/Misc/FairAir"),
        new("snow", "snow", "snow_building", "snow_building", "ResourceTheme/5/Effect/Misc/FairAir"),
    ];

    public static IslandLight Of(int episodeID) => Global.Player?.Record is { } record ? Of(record, episodeID) : _lights[0];

    /// <summary>Returns the light in which the island stands, or in which it is being built.</summary>
    public static IslandLight Of(PlayerRecord record, int episodeID) =>
        record.IsBuildingAgain && IsInWork(record, episodeID) ? OfNext(record, episodeID) : Get(record.CountIslandStars(episodeID));

    /// <summary>Returns the light in which the island will stand when it is built again.</summary>
    public static IslandLight OfNext(PlayerRecord record, int episodeID) => Get(record.CountIslandStars(episodeID) + 1);

    static IslandLight Get(int timesBuiltAgain) => _lights[Math.Min(timesBuiltAgain, _lights.Length - 1)];

    static bool IsInWork(PlayerRecord record, int episodeID) =>
        record.mergeData.currentEpisodeID == episodeID && !Episodes.CheckComplete(record.mergeData);

    /// <summary>Returns the path of the picture in the colours of a shader. An empty `shader` changes nothing.</summary>
    public static string In(string picture, string shader) => shader == "" ? picture : $"{picture}@{shader}";

    public string MapOf(EpisodeData island) => In($"lobby/island_{island.scene}", Map);

    public void ColourLandscape(Node view) => Colour(view, "merge/scenes/", Landscape);

    /// <summary>Colours all pictures of a building, because some buildings are made of several.</summary>
    public void ColourBuilding(Node view) => Colour(view, "merge/landmarks/", Building);

    static void Colour(Node view, string folder, string shader)
    {
        if (shader == "") return;
        foreach (var sprite in view.FindAll<Sprite>()) if (IsPlain(sprite.Picture)) sprite.SetSprite(In(sprite.Picture!.Path, shader));
        foreach (var image in view.FindAll<Image>()) if (IsPlain(image.Picture)) image.SetSprite(In(image.Picture!.Path, shader));

        bool IsPlain(Picture? picture) => picture?.Path.StartsWith(folder) is true && !picture.Path.Contains('@');
    }
}

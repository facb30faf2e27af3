namespace Fernwick;

/// <summary>The picture of a thing, a building or a spawner of the merge board.</summary>
public sealed class UIMergeElementIcon : Component
{
    Image _icon = null!;

    public void SetInfo(int elementID) =>
        Show(Global.MergePlay.GetMergeBaseElementViewImagePath(Global.MergePlay.MergeInfo.currentEpisodeID, elementID));
    public void SetSpawner(int spawnerID, bool isResting = false) => Show(PictureOfSpawner(spawnerID, isResting));

    /// <summary>Shows the player's first spawner, or the first one of the island if the player has none.</summary>
    public void SetFirstSpawner(bool isResting)
    {
        var board = Global.Player!.MergeData!;
        var episode = DataManager.I.GetEpisodeData(board.currentEpisodeID) ?? DataManager.I.GetEpisodeDataList()[0];
        var first = board.GetMergeSpawnerUserDataAt(0)?.ID ?? DataManager.I.GetSortedMergeSpawnerDataList(episode.spawnerGroupIDs[0])[0].ID;
        SetSpawner(first, isResting);
    }

    public void Reset() => _icon.Enabled = false;

    /// <summary>Makes the picture grey, for elements that the player has seen, but never made.</summary>
    public void SetGrey(bool isGrey) => _icon.Color = isGrey ? new(0.45f, 0.4f, 0.42f, 0.55f) : Color.White;

    /// <summary>Makes the picture pale, for elements in fog, as on the board, and for spawners that aren't needed.</summary>
    public void SetMisty(bool isMisty) => _icon.Color = isMisty ? new(1, 1, 1, 0.6f) : Color.White;

    void Show(string path) => (_icon.Picture, _icon.Enabled) = (Picture.Get(path), true);

    /// <summary>Returns the path of the picture. A resting spawner wears a nightcap.</summary>
    public static string PictureOfSpawner(int spawnerID, bool isResting = false) =>
        $"merge/{DataManager.I.GetMergeSpawnerData(spawnerID)?.imageName ?? "beehive_1"}{(isResting ? "_rest" : "")}";
}

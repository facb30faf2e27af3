namespace Fernwick;

/// The picture of a thing, a building or a spawner of the merge board.
public sealed class UIMergeElementIcon : Component
{
    Image _icon = null!;

    public void SetInfo(int elementID) =>
        Show(Global.MergePlay.GetMergeBaseElementViewImagePath(Global.MergePlay.MergeInfo.currentEpisodeID, elementID));
    public void SetSpawner(int spawnerID, bool isResting = false) => Show(PictureOfSpawner(spawnerID, isResting));

    /// Shows the player's first spawner, or the first one of the island if the player has none.
    public void SetFirstSpawner(bool isResting)
    {
        var board = Global.Player!.MergeData!;
        var episode = DataManager.I.GetEpisodeData(board.currentEpisodeID) ?? DataManager.I.GetEpisodeDataList()[0];
        var first = board.GetMergeSpawnerUserDataAt(0)?.ID ?? DataManager.I.GetSortedMergeSpawnerDataList(episode.spawnerGroupIDs[0])[0].ID;
        SetSpawner(first, isResting);
    }

    public void Reset() => _icon.Enabled = false;

    /// Makes the picture grey, for elements that the player has seen, but never made.
    public void SetGrey(bool isGrey) => _icon.Color = isGrey ? new(0.45f, 0.4f, 0.42f, 0.55f) : Color.White;

    /// Makes the picture pale, for elements in fog, as on the board, and for spawners that aren't needed.
    public void SetMisty(bool isMisty) => _icon.Color = isMisty ? new(1, 1, 1, 0.6f) : Color.White;

    void Show(string path) => (_icon.Picture, _icon.Enabled) = (Picture.Get(path), true);

    /// Returns the path of the picture. A resting spawner wears a nightcap.
    public static string PictureOfSpawner(int spawnerID, bool isResting = false) =>
        $"merge/{DataManager.I.GetMergeSpawnerData(spawnerID)?.imageName ?? "beehive_1"}{(isResting ? "_rest" : "")}";
}

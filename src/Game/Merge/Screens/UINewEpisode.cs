namespace Fernwick;

/// <summary>The button with the next island, beside the merge board.</summary>
public sealed class UINewEpisode : Component
{
    Image _island = null!;
    Node _btnNewEpisode = null!, _btnUnableNewEpisode = null!;
    Text _text = null!;
    UIGauge _gauge = null!;

    public bool IsReady => Node.Active && _btnNewEpisode.Active;

    public static string PictureOf(int episodeID, bool isLocked = false) =>
        DataManager.I.GetEpisodeData(episodeID) is not { } row ? "lobby/island_coming_soon"
            : isLocked ? $"lobby/island_{row.scene}_locked" : IslandLight.Of(episodeID).MapOf(row);

    public void Hide() => Node.Active = false;

    public void ShowReady(int episodeID) => Show(PictureOf(episodeID), true, "", 0);

    /// <summary>`progress`: share of the levels before the next island that the player has won, from 0 to 1.</summary>
    public void ShowRemainingLevels(int episodeID, int levels, float progress) =>
        Show(PictureOf(episodeID, true), false, StringDataManager.I.GetString("merge_board.levels_to_go", levels), progress);

    public void ShowComingSoon() => Show("lobby/island_coming_soon", false, StringDataManager.I.GetString("merge_board.icon.main.0.0.0.3"), 0);

    void Show(string picture, bool isReady, string text, float progress)
    {
        _island.Picture = Picture.Get(picture);
        (Node.Active, _btnNewEpisode.Active, _btnUnableNewEpisode.Active) = (true, isReady, !isReady);
        _text.Value = text;
        _gauge.SetValue(progress);
    }
}

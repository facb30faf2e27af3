namespace Fernwick;

/// A finished island as it stands now. Its parameter is the episode.
public sealed class UIEpisodeIslandView : APopup
{
    Text _islandTitle = null!;
    UIMergeIsland _island = null!;

    public override PopupID PopupID => PopupID.EpisodeIslandView;

    protected override void OnUISetInfo()
    {
        var episode = (int)GetParam()!;
        _islandTitle.Value = StringDataManager.I.GetString($"episode_roadmap.page.main.{episode}.0.title.island_name");
        _island.SetInfo(episode, true);
    }
}

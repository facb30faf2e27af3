namespace Fernwick;

/// <summary>Follows the link with which the game was opened.</summary>
public sealed class DeepLinkStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (World.GetOrMake<DeepLinkManager>().HasDeepLink) yield return new(AnnouncementKind.Service, Follow);
    }

    IEnumerator<Wait> Follow()
    {
        var link = World.GetOrMake<DeepLinkManager>();
        var (isSeasonEvent, episode) = (link.IsSeasonEvent, link.EpisodeID);
        link.Reset();
        if (isSeasonEvent && Global.SeasonManager.Activated.FirstOrDefault(static each => each.IsStarted) is { } season)
        {
            Analytics.I?.LogSelectContent($"{season.EventData.contentsType}", season.ID);
            yield return Wait.For(Show(season.EventData.mainPopupID, season));
        }
        if (episode is not { } id || PageManager.I.GetCurrPageData()?.Page is not UINewLobby lobby) yield break;
        Analytics.I?.LogSelectContent($"{ContentsOpenType.Merge}", id);
        lobby.MovePanelWithFocus(PanelID.LobbyMap);
        var last = Episodes.GetLastEpisodeID();
        if (id < 1 || id > last)
        {
            Log.Error("Link", $"ChangeRoadMap Error. MaxEpisodeID: {last}, episodeID: {id}");
            id = 1;
        }
        ((UILobbyMapPanel)lobby.GetPanelUnitbyPanelID(PanelID.LobbyMap)).LookAt(id);
    }
}

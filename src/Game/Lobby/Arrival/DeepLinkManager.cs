using System.Globalization;

namespace Fernwick;

/// What the game was opened for: a link such as fernwickfair://open?episode_3, given as "-link" at the start or sent to the running game.
public sealed class DeepLinkManager
{
    const string Scheme = "fernwickfair:", SeasonEvent = "season_event", Episode = "episode_";

    public DeepLinkManager() : this(StartArguments.Current.Find("link") ?? "") { }
    internal DeepLinkManager(string link)
    {
        SetLink(link);
        World.Current.App.AddressReceived += received =>
        {
            if (received.StartsWith(Scheme, StringComparison.OrdinalIgnoreCase)) SetLink(received);
        };
    }

    /// What stands behind the first question mark, until it was followed.
    public string DeepLinkParameter { get; private set; } = "";
    public bool HasDeepLink => DeepLinkParameter != "";
    public bool IsSeasonEvent => DeepLinkParameter == SeasonEvent;

    /// The island that it names; none for any other link.
    public int? EpisodeID => DeepLinkParameter.StartsWith(Episode, StringComparison.Ordinal)
        && int.TryParse(DeepLinkParameter.AsSpan(Episode.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : null;

    void SetLink(string link) => DeepLinkParameter = link.Split('?') is [_, var parameter, ..] ? parameter : "";
    public void Reset() => DeepLinkParameter = "";
}

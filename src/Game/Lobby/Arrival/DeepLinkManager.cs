using System.Globalization;

namespace Fernwick;

/// <summary>Keeps the link with which the game was opened, such as fernwickfair://open?episode_3.
/// It comes from the argument "-link", or while the game runs.</summary>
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

    /// <summary>Part of the link behind the first question mark; empty once the link was followed.</summary>
    public string DeepLinkParameter { get; private set; } = "";
    public bool HasDeepLink => DeepLinkParameter != "";
    public bool IsSeasonEvent => DeepLinkParameter == SeasonEvent;

    /// <summary>Number of the island that the link names; null for other links.</summary>
    public int? EpisodeID => DeepLinkParameter.StartsWith(Episode, StringComparison.Ordinal)
        && int.TryParse(DeepLinkParameter.AsSpan(Episode.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : null;

    void SetLink(string link) => DeepLinkParameter = link.Split('?') is [_, var parameter, ..] ? parameter : "";
    public void Reset() => DeepLinkParameter = "";
}

namespace Fernwick;

/// Events of a season.
public sealed class ContentsEventManager
{
    /// Events whose icon stands in the lobby: only these count what a level brings.
    public readonly HashSet<int> lastShownContentEventIDSet = [];

    // ---- what kind of event an ID names: an event without a row is of none

    public static bool IsFrameDealEvent(int contentsEventID) => DataManager.I.GetContentsEventData(contentsEventID) is { IsFrameDeal: true };
    public static bool IsDecorationEvent(int contentsEventID) => DataManager.I.GetContentsEventData(contentsEventID) is { IsFrameDeal: false };
}

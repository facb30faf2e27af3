namespace Fernwick;

/// Missions, and the events that bring them.
public sealed partial class PlayerView
{
    // ---- events

    public PlayerRecord.ContentEventData? GetContentEventInfo(int contentsEventID) => Record.GetContentEventData(contentsEventID);
}

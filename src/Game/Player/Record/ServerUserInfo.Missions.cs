namespace Fernwick;

/// Missions, and the events that bring them.
public sealed partial class ServerUserInfo
{
    // ---- events

    public ServerUserData.ContentEventData? GetContentEventInfo(int contentsEventID) => Record.GetContentEventData(contentsEventID);
}

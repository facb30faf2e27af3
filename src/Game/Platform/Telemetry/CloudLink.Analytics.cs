using System.Globalization;

namespace Fernwick;

/// What players do, as events with a name and some parameters. They are gathered, and a page of them goes the way of the play logs.
public sealed partial class CloudLink
{
    const int MAX_PARAM_COUNT = 25;

    /// Seconds until a page is closed, and the most that one holds.
    const float PageInterval = 300;
    const int EventsOfPage = 500;

    /// A page as it is read later.
    public sealed class EventPage : ALog
    {
        public string version = "", deviceUniqueIdentifier = "", installationID = "";
        public List<ReservedData> events = [];
    }

    public sealed class ReservedData
    {
        public string log_timestamp = "", eventName = "";

        /// Each as "name:value".
        public List<string> paramList = [];
    }

    List<ReservedData> _reservedLogs = [];

    /// The same after every start; at a server, the folder of what this computer sends.
    public string InstallationID => cloud.User;

    /// What has no room at the end is left out.
    public void LogEvent(string eventName, params IEnumerable<(string Name, object Value)> parameters)
    {
        if (LogScheduler.I is null or { IsAutoPlayMode: true }) return;
        var list = parameters.Select(static each => string.Create(CultureInfo.InvariantCulture, $"{each.Name}:{each.Value}")).ToList();
        if (list.Count > MAX_PARAM_COUNT)
        {
            Log.Error("Cloud", $"Analytics.RemoveItem: {eventName} has {list.Count} parameters.");
            list.RemoveRange(MAX_PARAM_COUNT, list.Count - MAX_PARAM_COUNT);
        }
        _reservedLogs.Add(new() { log_timestamp = Formats.GetLogTimestamp(GameTimeManager.UtcNow), eventName = eventName, paramList = list });
        if (_reservedLogs.Count >= EventsOfPage) SendReservedData();
    }

    IEnumerator<Wait> ProcessSendReservedAnalytics()
    {
        while (true)
        {
            yield return Wait.RealSeconds(PageInterval);
            SendReservedData();
        }
    }

    /// Also at the end of the game.
    public void SendReservedData()
    {
        if (_reservedLogs.Count == 0) return;
        LogScheduler.I.Keep(new EventPage
        {
            remotePath = PlayDataMaker.MakeLogFolder(PlayerType.User, GameTimeManager.UtcNow, "events"), version = GameBuild.ApplicationVersion,
            deviceUniqueIdentifier = PlatformData.GetDeviceUniqueIdentifier(), installationID = InstallationID, events = _reservedLogs,
        }, "events");
        _reservedLogs = [];
    }
}

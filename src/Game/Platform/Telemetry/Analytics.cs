using System.Globalization;

namespace Fernwick;

/// Reports what players do, as events with a name and parameters. Events are collected on pages, which are sent like play logs.
public sealed partial class Analytics : Singleton<Analytics>
{
    const int MaxParamCount = 25;

    /// A page is sent after `PageInterval` seconds, or as soon as it has `EventsOfPage` events.
    const float PageInterval = 300;
    const int EventsOfPage = 500;

    public sealed class EventPage : ALog
    {
        public string version = "", deviceUniqueIdentifier = "", installationID = "";
        public List<ReservedData> events = [];
    }

    public sealed class ReservedData
    {
        public string log_timestamp = "", eventName = "";

        /// Parameters of the event, each as "name:value".
        public List<string> paramList = [];
    }

    List<ReservedData> _reservedLogs = [];

    /// Called whenever the game begins with the title. The routine belongs to `owner`, and ends with it.
    public void Initialize(Component owner)
    {
        owner.StartRoutine(ProcessSendReservedAnalytics());
        RecordKeeper.I.Changed += LogCurrencies;
    }

    /// Adds an event to the page. If there are too many parameters, the last ones are dropped.
    public void LogEvent(string eventName, params IEnumerable<(string Name, object Value)> parameters)
    {
        if (LogScheduler.I is null or { IsAutoPlayMode: true }) return;
        var list = parameters.Select(static each => string.Create(CultureInfo.InvariantCulture, $"{each.Name}:{each.Value}")).ToList();
        if (list.Count > MaxParamCount)
        {
            Log.Error("Cloud", $"Analytics.RemoveItem: {eventName} has {list.Count} parameters.");
            list.RemoveRange(MaxParamCount, list.Count - MaxParamCount);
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

    /// Sends the page. Also called when the game ends.
    public void SendReservedData()
    {
        if (_reservedLogs.Count == 0) return;
        LogScheduler.I.Keep(new EventPage
        {
            remotePath = PlayDataMaker.MakeLogFolder(PlayerType.User, GameTimeManager.UtcNow, "events"), version = GameBuild.ApplicationVersion,
            deviceUniqueIdentifier = PlatformData.GetDeviceUniqueIdentifier(), installationID = CloudLink.I.InstallationID, events = _reservedLogs,
        }, "events");
        _reservedLogs = [];
    }
}

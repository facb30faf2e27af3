using System.Globalization;

namespace Fernwick;

/// <summary>Reports what players do, as events with a name and parameters. Events are collected on pages, which are sent like play logs.</summary>
public sealed partial class Analytics : Singleton<Analytics>
{
    const int MaxParamCount = 25;

    /// <summary>A page is sent after `PageInterval` seconds, or as soon as it has `EventsOfPage` events.</summary>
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

        /// <summary>Parameters of the event, each as "name:value".</summary>
        public List<string> paramList = [];
    }

    List<ReservedData> _reservedLogs = [];

    /// <summary>Called whenever the game begins with the title. The routine belongs to `owner`, and ends with it.</summary>
    public void Initialize(Component owner)
    {
        owner.StartRoutine(ProcessSendReservedAnalytics());
        RecordKeeper.I.Changed += LogCurrencies;
    }

    /// <summary>Adds an event to the page. If there are too many parameters, the last ones are dropped.</summary>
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

    /// <summary>Sends the page. Also called when the game ends.</summary>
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

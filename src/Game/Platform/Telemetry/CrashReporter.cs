using System.Globalization;

namespace Fernwick;

/// <summary>Sends errors to the developers, with what helps to understand them.</summary>
public sealed class CrashReporter : SingletonComponent<CrashReporter>
{
    /// <summary>Largest number of reports in one run of the game, since a broken game repeats its errors.</summary>
    const int MostReports = 10;

    const float IntervalRefreshCustomKey = 30;
    const int FramesOfMeasure = 60;

    public sealed class Report : ALog
    {
        public string log_timestamp = "", version = "", category = "", message = "", exception = "";

        /// <summary>Values set by `SetCustomKey`, each as "name:value".</summary>
        public List<string> customKeys = [];
    }

    readonly SortedDictionary<string, string> _customKeys = [];
    readonly HashSet<string> _reported = [];
    int _lastFPSValue;

    protected override void OnCreate()
    {
        base.OnCreate();
        Log.Written += OnWritten;
    }

    protected override void OnStart() => StartRoutine(CalculateFPS());

    protected override void OnDestroy()
    {
        Log.Written -= OnWritten;
        base.OnDestroy();
    }

    /// <summary>Sets a value that is sent with each later report.</summary>
    public void SetCustomKey(string key, string value) => _customKeys[key] = value;

    IEnumerator<Wait> CalculateFPS()
    {
        while (true)
        {
            var (frame, time) = (World.Clock.Frame, World.Clock.RealNow);
            while (World.Clock.Frame < frame + FramesOfMeasure) yield return Wait.NextFrame;
            _lastFPSValue = (int)(FramesOfMeasure / (World.Clock.RealNow - time));
            yield return Wait.RealSeconds(IntervalRefreshCustomKey);
        }
    }

    /// <summary>Called on any thread, also for errors of other games in this process, which are ignored.</summary>
    void OnWritten(LogEntry entry)
    {
        if (entry.Level < LogLevel.Error || World.HasCurrent && World.Current != World) return;
        World.Post(() => Send(entry));
    }

    /// <summary>Reports a problem that is no error, but keeps the player from playing.</summary>
    public void Tell(string category, string message)
    {
        Log.Warning(category, message);
        World.Post(() => Send(new(LogLevel.Warning, category, message, null)));
    }

    void Send(LogEntry entry)
    {
        if (LogScheduler.I is not { } logs || _reported.Count >= MostReports || !_reported.Add($"{entry.Message} {entry.Exception?.Message}")) return;
        var now = GameTimeManager.UtcNow;
        logs.Keep(new Report
        {
            remotePath = PlayDataMaker.MakeLogFolder(PlayerType.User, now, "errors"), log_timestamp = Formats.GetLogTimestamp(now),
            version = GameBuild.ApplicationVersion, category = entry.Category, message = WithoutName(entry.Message),
            exception = WithoutName($"{entry.Exception}"), customKeys = MakeCustomKeys(),
        }, "errors");
    }

    /// <summary>Removes the player's home folder, which may contain their name.</summary>
    static string WithoutName(string text)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        return home.Length > 1 ? text.Replace(home, "~") : text;
    }

    List<string> MakeCustomKeys()
    {
        var (notes, player) = (Global.Notes, Global.Player);
        SetCustomKey("device_id", PlatformData.GetDeviceUniqueIdentifier());
        SetCustomKey("device_spec", World.App.Graphics);
        SetCustomKey("language", World.App.Language);
        SetCustomKey("country_code", notes is { countryCode: not "" } ? notes.countryCode : "unknown");
        SetCustomKey("install_ver", notes is { installedVersion: not "" } ? notes.installedVersion : "unknown");
        SetCustomKey("abusing_state", $"{player?.IsAbusingState() is true}");
        SetCustomKey("encrypted_userUID", player?.UserUID is { } uid ? Cipher.Encrypt(uid) : "");
        SetCustomKey("gc_memory", $"{GC.GetTotalMemory(false) >> 20}");
        SetCustomKey("fps", $"{_lastFPSValue}");
        SetCustomKey("ping_duration", MainThreadHelper.I is { LastPingDuration: > 0 and var seconds }
            ? seconds.ToString("0.000", CultureInfo.InvariantCulture) : "unknown");
        return [.. _customKeys.Select(static key => $"{key.Key}:{key.Value}")];
    }
}

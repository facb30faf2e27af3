namespace Fernwick;

/// <summary>Writes each play log to a file, on another thread, and sends the files one at a time, in a level only while a popup is open. Without a
/// data folder there are no logs.</summary>
public sealed partial class LogScheduler(string dataFolder) : SingletonComponent<LogScheduler>
{
    const string LogDirectoryName = "LogDataFiles";

    /// <summary>Folder for logs that stay on this computer. The oldest ones are deleted,
    /// so it needs a name that no player gives a folder of their own.</summary>
    internal const string SentDirectory = "SentLogDataFiles";

    /// <summary>Name of the same folder in earlier versions.</summary>
    const string FormerSentDirectory = "sent";

    /// <summary>`Interval`: seconds between two attempts to send a log. `TimeAfterFailure`: additional seconds after a failed attempt.</summary>
    const float Interval = 2, TimeAfterFailure = 60;

    /// <summary>While there is nothing to send, only one of this many attempts is made. That attempt also tries refused logs again.</summary>
    const int RestoreInterval = 10;

    const float QuitCheckInterval = 5;

    readonly LogFolder _logs = new(Path.Combine(dataFolder, LogDirectoryName));
    readonly CancellationTokenSource _end = new();
    uint _uniqueSequentialNumber;

    /// <summary>Number of logs that are being written or sent.</summary>
    int _running;

    /// <summary>Number of attempts to send while the folder had no logs.</summary>
    int _restoreCounter;

    /// <summary>False once the folder was found empty, until another log is written.</summary>
    bool _mayHaveFiles = true;

    /// <summary>True once the player has deleted everything.</summary>
    bool _dropsLogs;

    /// <summary>True if no person plays: every log is kept, and none is sent from here.</summary>
    public bool IsAutoPlayMode { get; set; }

    /// <summary>Describes the automatic player; null for a person.</summary>
    public PlayData.AutoPlay_Info? AutoPlayer { get; set; }

    /// <summary>True while a log is being written or sent.</summary>
    public bool IsWriting => Volatile.Read(in _running) > 0;

    /// <summary>True while somebody tries things out: the logs don't count as those of a player.</summary>
    public bool isTestMode { get; set; }

    protected override void OnStart()
    {
        StartRoutine(WatchQuitInAutoPlay());
        if (dataFolder == "") return;
        WriteAll();
        StartRoutine(ProcessScheduler());
    }

    /// <summary>Waits until all logs are written, but not so long that a player would notice.
    /// A log that is being sent is sent again another time.</summary>
    protected override void OnDestroy()
    {
        Analytics.I?.SendReservedData();
        ComeToRest();
        base.OnDestroy();
    }

    void ComeToRest()
    {
        _end.Cancel();
        SpinWait.SpinUntil(() => !IsWriting, TimeSpan.FromSeconds(IsAutoPlayMode ? 30 : 1));
    }

    /// <summary>Deletes all logs on this computer, and drops all later ones.</summary>
    public void DeleteAll()
    {
        _dropsLogs = true;
        ComeToRest();
        if (dataFolder == "") return;
        foreach (var folder in (ReadOnlySpan<string>)[LogDirectoryName, SentDirectory, FormerSentDirectory])
            DataFolder.DeleteTree(Path.Combine(dataFolder, folder), LogFolder.Names);
        LocalSaveManager.I.DeleteKey(LocalSaveManager.Key.LogLocalData);
    }
}

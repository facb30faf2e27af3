namespace Fernwick;

/// Writes each play log to a file, on another thread, and sends the files one at a time, in a level only while a popup is open. Without a data folder
/// there are no logs.
public sealed partial class LogScheduler(string dataFolder) : SingletonComponent<LogScheduler>
{
    const string LogDirectoryName = "LogDataFiles";

    /// Folder for logs that stay on this computer. The oldest ones are deleted, so it needs a name that no player gives a folder of their own.
    internal const string SentDirectory = "SentLogDataFiles";

    /// Name of the same folder in earlier versions.
    const string FormerSentDirectory = "sent";

    /// `Interval`: seconds between two attempts to send a log. `TimeAfterFailure`: additional seconds after a failed attempt.
    const float Interval = 2, TimeAfterFailure = 60;

    /// While there is nothing to send, only one of this many attempts is made. That attempt also tries refused logs again.
    const int RestoreInterval = 10;

    const float QuitCheckInterval = 5;

    readonly LogFolder _logs = new(Path.Combine(dataFolder, LogDirectoryName));
    readonly CancellationTokenSource _end = new();
    uint _uniqueSequentialNumber;

    /// Number of logs that are being written or sent.
    int _running;

    /// Number of attempts to send while the folder had no logs.
    int _restoreCounter;

    /// False once the folder was found empty, until another log is written.
    bool _mayHaveFiles = true;

    /// True once the player has deleted everything.
    bool _dropsLogs;

    /// True if no person plays: every log is kept, and none is sent from here.
    public bool IsAutoPlayMode { get; set; }

    /// Describes the automatic player; null for a person.
    public PlayData.AutoPlay_Info? AutoPlayer { get; set; }

    /// True while a log is being written or sent.
    public bool IsWriting => Volatile.Read(in _running) > 0;

    /// True while somebody tries things out: the logs don't count as those of a player.
    public bool isTestMode { get; set; }

    protected override void OnStart()
    {
        StartRoutine(WatchQuitInAutoPlay());
        if (dataFolder == "") return;
        WriteAll();
        StartRoutine(ProcessScheduler());
    }

    /// Waits until all logs are written, but not so long that a player would notice. A log that is being sent is sent again another time.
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

    /// Deletes all logs on this computer, and drops all later ones.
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

using System.Globalization;
using System.Text.Json;

namespace Fernwick;

/// Writes each play log to a file, on another thread, and sends the files one at a time while no level is played. Without a data folder there are no
/// logs.
public sealed class LogScheduler(string dataFolder) : SingletonComponent<LogScheduler>
{
    const string LogDirectoryName = "LogDataFiles";

    /// Folder for logs that stay on this computer. The oldest ones are deleted, so it needs a name that no player gives a folder of their own.
    internal const string SentDirectory = "SentLogDataFiles";

    /// Name of the same folder in earlier versions.
    const string FormerSentDirectory = "sent";

    /// Seconds between two attempts to send a log, and after a failed one.
    const float Interval = 2, TimeAfterFailure = 60;

    /// While there is nothing to send, only one of this many attempts is made. It also tries refused logs again.
    const int RestoreInterval = 10;

    const float QuitCheckInterval = 5;

    readonly LogFolder _logs = new(Path.Combine(dataFolder, LogDirectoryName));
    readonly CancellationTokenSource _end = new();
    uint _uniqueSequentialNumber;
    int _running, _restoreCounter;
    bool _mayHaveFiles = true, _dropsLogs;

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
        CloudLink.I?.SendReservedData();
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

    // ---- writing

    /// Writes a log. It must not be changed any more: another thread reads it.
    public void PreWriteLog(PlayData log)
    {
        Log.Info("LOG_SCHEDULER", $"[Log]PreWriteLog {log}");
        Log.Info("LOG_SCHEDULER", $"Recorded PlayData. CurrCount : {++_currCount}");
        Keep(log, log.log_eventName.ToLowerInvariant());
    }

    /// Gives the log its name, and writes it on another thread.
    internal void Keep(ALog log, string kind)
    {
        if (dataFolder == "" || _dropsLogs || !GameBuild.UseStorageLog()) return;
        var time = GameTimeManager.Now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture);
        var sequence = ++_uniqueSequentialNumber;
        log.remotePath += $"/{kind}_{time}_{PlatformData.GetDeviceUniqueIdentifier()}_{sequence}.gz";
        WriteBeside($"{kind}_{time}_{sequence}", log);
    }

    void WriteBeside(string name, ALog log)
    {
        var most = IsAutoPlayMode ? int.MaxValue : MostFiles;
        Interlocked.Increment(ref _running);
        World.RunJob(() => Write(name, log, most), isWritten => _mayHaveFiles |= isWritten);
    }

    static int MostFiles => ConstDataManager.I?.Data.logCountMax ?? int.MaxValue;

    /// Writes the logs that could not become files in an earlier run.
    void WriteAll()
    {
        var waiting = LocalLogData.GetLocalLogData().containerList;
        Log.Info("LOG_SCHEDULER", $"[Log]Write All prefs to file. count:{waiting.Count}");
        if (waiting.Count == 0) return;
        LocalLogData.SetLocalLogData(new());
        foreach (var kept in waiting)
        {
            try
            {
                if (kept.fileName != "" && Json.JsonToObject<PlayData>(kept.json) is { } log) WriteBeside(kept.fileName, log);
            }
            catch (JsonException e)
            {
                Log.Warning("LOG_SCHEDULER", $"WriteAll.Exception:{e.Message}");
            }
        }
    }

    void KeepAmongSaves(PlayData log, string fileName)
    {
        var waiting = LocalLogData.GetLocalLogData();
        if (_dropsLogs || waiting.containerList.Count >= MostFiles) return;
        waiting.Add(log, fileName);
        LocalLogData.SetLocalLogData(waiting);
    }

    bool Write(string name, ALog log, int most)
    {
        try
        {
            if (_logs.Count() > most)
            {
                Log.Info("LOG_SCHEDULER", $"[Log]Can't Write. File Count > {most}. reason:Empty");
                return false;
            }
            using var json = Json.WriteJson(log);
            _logs.Write(name, json.Written);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("LOG_SCHEDULER", $"[Log]Can't Write GZ File({name}):{e.Message}");
            if (log is PlayData played) World.Post(() => KeepAmongSaves(played, name));
            return false;
        }
        finally
        {
            Interlocked.Decrement(ref _running);
        }
    }

    // ---- sending

    /// True while a level is played. Then logs are sent only while a popup is open.
    public bool IsLevelPlayed { get; set; }

    bool CanSendLogInGame() =>
        CloudLink.I is not null && Global.Player is not null && (!IsLevelPlayed || PopupManager.I?.GetStackCount() > 0);

    IEnumerator<Wait> ProcessScheduler()
    {
        while (true)
        {
            yield return Wait.RealSeconds(Interval);
            if (IsAutoPlayMode)
            {
                Log.Info("LOG_SCHEDULER", "[Log]Process can't started. This is automode");
                yield break;
            }
            if (!CanSendLogInGame() || !_mayHaveFiles && ++_restoreCounter % RestoreInterval != 0) continue;
            var (send, restores) = (GetSender(), !_mayHaveFiles);
            Interlocked.Increment(ref _running);
            var look = new Answer<bool>(Task.Run(() => SendNext(send, restores)), "SendLog");
            while (!look.HasCome) yield return Wait.NextFrame;
            _mayHaveFiles = look.Value;
            if (!look.IsSuccess) yield return Wait.RealSeconds(TimeAfterFailure);
        }
    }

    /// Sends to the server or, if the player has not agreed to that, into a folder on this computer.
    LogSender GetSender() => CloudLink.I.IsAlone || PlatformData.Load().isAcceptedSendingLogs ? CloudLink.I.Cloud.Send
        : (path, file, stop) => SentFiles.Keep(Path.Combine(dataFolder, SentDirectory), path, file, stop);

    /// Sends one log, purchases first. Returns false if there was none.
    async Task<bool> SendNext(LogSender send, bool restores)
    {
        try
        {
            if (restores) _logs.RestoreTempFiles();
            if (_logs.FindNext($"{LogEventType.InAppPurchase}".ToLowerInvariant()) is not { } file) return false;
            if (LogFolder.ReadRemotePath(file) is { } remotePath) await LogFolder.Send(file, remotePath, send, _end.Token);
            else File.Delete(file);
            return true;
        }
        finally
        {
            Interlocked.Decrement(ref _running);
        }
    }

    /// Sends up to `most` logs at once, for `SendLogs`.
    public Task<int> SendAll(ICloud cloud, int most) => _logs.SendAll(cloud.Send, most, _end.Token);

    // ---- the end of an unattended run

    int _currCount, _maxCount;
    bool _enabledQuit = true;

    /// Number of logs after which the game quits by itself; 0 for never.
    public void SetMaxCount(int maxCount) => _maxCount = maxCount;
    public void SetEnabledQuit(bool enabledQuit) => _enabledQuit = enabledQuit;

    IEnumerator<Wait> WatchQuitInAutoPlay()
    {
        while (!_enabledQuit || _maxCount <= 0 || _currCount < _maxCount) yield return Wait.RealSeconds(QuitCheckInterval);
        Log.Info("LOG_SCHEDULER", "###Quit1");
        World.App.RequestQuit(isOrder: true);
    }
}

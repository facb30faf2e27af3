namespace Fernwick;

/// <summary>Sends the files one at a time, in a level only while a popup is open.</summary>
public sealed partial class LogScheduler
{
    /// <summary>True while a level is played. Then logs are sent only while a popup is open.</summary>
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

    /// <summary>Sends to the server or, if the player has not agreed to that, into a folder on this computer.</summary>
    LogSender GetSender() => CloudLink.I.IsAlone || PlatformData.Load().isAcceptedSendingLogs ? CloudLink.I.Cloud.Send
        : (path, file, stop) => SentFiles.Keep(Path.Combine(dataFolder, SentDirectory), path, file, stop);

    /// <summary>Sends one log, purchases first. Returns false if there was none.</summary>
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

    /// <summary>Sends up to `most` logs at once, for `SendLogs`.</summary>
    public Task<int> SendAll(ICloud cloud, int most) => _logs.SendAll(cloud.Send, most, _end.Token);
}

using System.Globalization;
using System.Text.Json;

namespace Fernwick;

/// <summary>Writes each log to a file, on another thread.</summary>
public sealed partial class LogScheduler
{
    /// <summary>Writes a log. It must not be changed any more: another thread reads it.</summary>
    public void PreWriteLog(PlayData log)
    {
        Log.Info("LOG_SCHEDULER", $"[Log]PreWriteLog {log}");
        Log.Info("LOG_SCHEDULER", $"Recorded PlayData. CurrCount : {++_currCount}");
        Keep(log, log.log_eventName.ToLowerInvariant());
    }

    /// <summary>Gives the log its name, and writes it on another thread.</summary>
    internal void Keep(ALog log, string kind)
    {
        if (dataFolder == "" || _dropsLogs || !GameBuild.UseStorageLog()) return;
        var time = GameTimeManager.Now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture);
        var sequence = ++_uniqueSequentialNumber;
        log.remotePath += $"/{kind}_{time}_{PlatformData.GetDeviceUniqueIdentifier()}_{sequence}.gz";
        WriteBeside($"{kind}_{time}_{sequence}", log);
    }

    /// <summary>Writes a log on another thread.</summary>
    void WriteBeside(string name, ALog log)
    {
        var most = IsAutoPlayMode ? int.MaxValue : MostFiles;
        Interlocked.Increment(ref _running);
        World.RunJob(() => Write(name, log, most), isWritten => _mayHaveFiles |= isWritten);
    }

    static int MostFiles => ConstDataManager.I?.Data.logCountMax ?? int.MaxValue;

    /// <summary>Writes the logs that could not become files in an earlier run.</summary>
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

    /// <summary>Keeps a log among the saves if its file can't be written. The next start tries again (`WriteAll`).</summary>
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
}

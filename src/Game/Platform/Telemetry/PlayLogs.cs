namespace Fernwick;

/// Whoever sends a play log goes on as if nothing could fail.
public static class PlayLogs
{
    /// Nobody reads the logs of a guest, but for one who plays by itself. So a level that is told to begin is also told to end.
    internal static bool IsLogged => LogScheduler.I is { } logs
        && (logs.AutoPlayer is not null || Global.Player?.UserID is not (null or "" or NotesKeeper.GUEST_USER_ID));

    /// A failure is reported with what the log was about, and answered by false.
    internal static bool TrySendLog(LogEventType type, Func<string> describe, Action<PlayData> tell) => !IsLogged || TryLog(describe, () =>
    {
        var log = PlayDataMaker.MakePlayData(type, LogScheduler.I.isTestMode ? PlayerType.Tester : PlayerType.User);
        tell(log);
        LogScheduler.I.PreWriteLog(log);
    });

    internal static bool TryLog(Func<string> describe, Action log)
    {
        try
        {
            log();
            return true;
        }
        catch (Exception e)
        {
            Log.Error("Telemetry", describe(), e);
            return false;
        }
    }

    // ---- contents

    /// With whatever else the content has to tell.
    public static void TrySendContentsLog(string contentType, ContentProgressType progressType, PlayData.ContentPlay? content = null)
    {
        content ??= new();
        (content.contentType, content.progressType) = (contentType, $"{progressType}");
        TrySendLog(LogEventType.ContentPlay, () => $"""
            SendContentsLog Exception
            contentType : {contentType}
            missionType : {content.missionType}
            statusRanking : {content.statusRanking}
            progressType : {progressType}
            progress10 : {content.progress10}
            progress100 : {content.progress100}
            progress1000 : {content.progress1000}
            progress10000 : {content.progress10000}
            """, log => log.contentPlay = content);
    }

    internal static string NameOf(MissionType missionType) => missionType == MissionType.None ? "" : $"{missionType}";

    /// The analytics know some contents by names of their own. A contest ends with a place.
    internal static void LogContent(string name, ContentProgressType progressType, int place = -1)
    {
        if (progressType == ContentProgressType.Start) CloudLink.I?.LogContentStart(name);
        else if (progressType == ContentProgressType.Clear) CloudLink.I?.LogContentClear(name, place);
    }
}

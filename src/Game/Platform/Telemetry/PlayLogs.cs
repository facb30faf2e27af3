namespace Fernwick;

/// <summary>Sends play logs. Errors are logged, and never stop the caller.</summary>
public static class PlayLogs
{
    /// <summary>True if logs are sent: for all players but guests, and for automatic players.</summary>
    internal static bool IsLogged => LogScheduler.I is { } logs
        && (logs.AutoPlayer is not null || Global.Player?.UserID is not (null or "" or NotesKeeper.GuestUserID));

    /// <summary>Sends a log that `tell` fills in. Returns false after an error, which is reported with the text of `describe`.</summary>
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

    /// <summary>Sends a log about a content. `content` may hold further details.</summary>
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

    /// <summary>Reports a start or an end to the analytics. `name`: the content's name there; `place`: the player's place in a contest.</summary>
    internal static void LogContent(string name, ContentProgressType progressType, int place = -1)
    {
        if (progressType == ContentProgressType.Start) Analytics.I?.LogContentStart(name);
        else if (progressType == ContentProgressType.Clear) Analytics.I?.LogContentClear(name, place);
    }
}

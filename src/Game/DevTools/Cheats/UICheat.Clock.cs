namespace Fernwick;

/// <summary>Commands that move the clock. The game treats the skipped time as a long pause.</summary>
public sealed partial class UICheat
{
    Dictionary<string, Func<CheatLine, bool>> ClockCommands
    {
        get
        {
            var commands = new Dictionary<string, Func<CheatLine, bool>>
            {
                ["setlocaltimeoffset"] = static line => MoveClock(line.GetNumber(1)), ["resetlocaltimeoffset"] = static _ => MoveClock(0),
                ["addlocaltimeoffset"] = static line => MoveClock(DevSettings.I!.DateTimeOffset + line.GetNumber(1)),
                ["adddays"] = static line => MoveClock(DevSettings.I!.DateTimeOffset + 86400 * line.GetNumber(1)),
                ["setservertimeoffset"] = static line => MoveServerClock(line.GetNumber(1)),
                ["addservertimeoffset"] = static line => MoveServerClock(ServerTime.Offset + line.GetNumber(1)),
            };
            foreach (var season in Enum.GetValues<SeasonType>())
            {
                if (season == SeasonType.None) continue;
                var name = $"set{season}".ToLowerInvariant();
                commands[$"{name}event1"] = _ => GoTo(FindEvent(season, static row => row.IsDecoration), static row => row.GetStartTime());
                commands[$"{name}event2"] = _ => GoTo(FindEvent(season, static row => row.IsFrameDeal), static row => row.GetStartTime());
                commands[$"{name}seasonend"] = _ => GoTo(FindEvent(season, static _ => true), static row => row.GetEndTime());
            }
            return commands;
        }
    }

    static bool MoveClock(int? seconds)
    {
        if (seconds is not { } offset) return false;
        var app = World.Current.App;
        app.Pause(true);
        Global.ChangeNotes(notes => notes.devDateTimeOffset = DevSettings.I!.DateTimeOffset = offset);
        app.Pause(false);
        // Accept an earlier time, too (`forcedSet`): a developer has moved the clock, so nobody has cheated.
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RestoreTimeFromPausedState,
            new Protocol_RestoreTimeFromPausedState.RequestParam { forcedSet = true, lastPausedTicks = GameTimeManager.UtcNow.Ticks });
        return true;
    }

    static bool MoveServerClock(int? seconds)
    {
        if (seconds is not { } offset) return false;
        Global.ChangeNotes(notes => notes.devServerTimeOffset = offset);
        return true;
    }

    // ---- seasons

    static DateTime TimeOfComputer => GameTimeManager.Now.AddSeconds(-DevSettings.I!.DateTimeOffset);

    /// <summary>Returns the season's event of this kind that runs now or comes next, or else the last one.
    /// If the season has no event of this kind, looks among all its events.</summary>
    static ContentsEventData? FindEvent(SeasonType season, Func<ContentsEventData, bool> isOfKind)
    {
        var ofSeason = DataManager.I.GetAllContentEventDatas().Where(row => row.seasonType == season);
        var events = ofSeason.OrderBy(static row => row.GetStartTime()).ToList();
        if (events.Exists(row => isOfKind(row))) events.RemoveAll(row => !isOfKind(row));
        return events.Find(static row => row.GetEndTime() > TimeOfComputer) ?? events.LastOrDefault();
    }

    /// <summary>Moves the clock to some seconds after the time of the event that `when` returns.</summary>
    static bool GoTo(ContentsEventData? row, Func<ContentsEventData, DateTime> when)
    {
        if (row is null) return false;
        var time = row.timeType == TimeType.Utc ? GameTimeManager.ToLocal(when(row)) : when(row);
        return MoveClock((int)(time - TimeOfComputer).TotalSeconds + 10);
    }
}

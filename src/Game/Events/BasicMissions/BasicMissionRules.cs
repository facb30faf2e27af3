namespace Fernwick;

/// <summary>Rules of the fair tasks: missions for a part of the week, one after the other.</summary>
public static class BasicMissionRules
{
    /// <summary>Least time for a player's first tasks.</summary>
    static readonly TimeSpan _leastAtFirst = TimeSpan.FromDays(2);

    /// <summary>Returns this weekday and hour in the present week, or in the week of `day`. In local time; a week ends with Sunday.</summary>
    public static DateTime GetTargetDateTime(DayType targetDay, int targetHour, DateTime? day = null) =>
        new DateTime(Calendar.GetDayStartTimeTicks((day ?? GameTimeManager.Now).Date.Ticks, targetDay)).AddHours(targetHour);

    /// <summary>Returns the tasks for this time. If there are several for these days and the player's pace, they take turns week by week.</summary>
    public static BasicMissionData? GetActiveBasicMission(PlayerRecord record, long currentTicks) =>
        FindRows(record, currentTicks).FirstOrDefault();

    /// <summary>Returns all tasks for this time: first those whose turn it is this week, then the others.
    /// The tasks of the last week and of the next week are at the end.</summary>
    static BasicMissionData[] FindRows(PlayerRecord record, long currentTicks)
    {
        var now = GameTimeManager.At(currentTicks);
        var rows = DataManager.I.GetAllBasicMissionDataList().FindAll(row =>
                GetTargetDateTime(row.startOfWeek, row.startHour, now) <= now && now < GetTargetDateTime(row.endOfWeek, row.endHour, now))
            .ForPaceOf(record, static row => row.winCount);
        var week = (int)(Calendar.GetWeekStartTimeTicks(now.Date.Ticks) / (7 * TimeSpan.TicksPerDay));
        return [.. Enumerable.Range(0, rows.Length).OrderByDescending(i => i == 0 ? rows.Length : Math.Min(i, rows.Length - i))
            .Select(i => rows[(week + i) % rows.Length])];
    }

    /// <summary>True if the tasks were over at this time. They end by the player's local time.</summary>
    public static bool HadEnded(PlayerRecord.BasicMissionData chain, long utcTicks) =>
        chain.basicMissionEndTicks > 0 && GameTimeManager.ToUtc(chain.basicMissionEndTicks) <= utcTicks;

    /// <summary>Begins new tasks if the old ones are over, and returns them.
    /// Null while the old ones stay: until their end, and then until the player has seen the result.</summary>
    public static PlayerRecord.BasicMissionData? CheckRefreshBasicMission(PlayerRecord record, FairMoment moment)
    {
        if (record.basicMissionData is { ID: not 0, currentSequence: not -1 } old && !IsWhole(old)) record.basicMissionData = new() { UID = old.UID };
        if (!record.IsOpenContents(ContentsOpenType.BasicMission)) return null;
        if (GetActiveBasicMission(record, GameTimeManager.Now.Ticks) is not { } active) return null;
        if (record.basicMissionData is { ID: not 0, currentSequence: not -1, currentMissionData: { } mission } chain)
        {
            if (!mission.isRewarded && (mission.isAchieved || Global.Notes?.lastShownBasicMissionProgress < mission.progress)) return null;
            if (GetTargetDateTime(active.startOfWeek, active.startHour).Ticks < chain.basicMissionEndTicks) return null;
        }
        var (now, end) = (GameTimeManager.Now, GetTargetDateTime(active.endOfWeek, active.endHour));
        // If the present tasks end too soon, a new player begins with the tasks of the next days.
        return record.basicMissionData is not { UID: > 0 } && end - now < _leastAtFirst && GetActiveBasicMission(record, end.Ticks) is not null
            ? RefreshBasicMission(record, end, moment) : RefreshBasicMission(record, now, moment);
    }

    /// <summary>Returns the tasks whose first mission gets progress from the next level. Of several, returns those whose first two missions share the
    /// fewest types with other events.</summary>
    static BasicMissionData ChooseRow(PlayerRecord record, DateTime day)
    {
        var asked = MissionRules.GetKindsAskedFor(record, typeof(BasicMissionEvent));
        return FindRows(record, day.Ticks).MinBy(row => GetMissionsOfChain(row) is [var first, ..] missions
            ? (LevelFiles.GetRateFor(record.levelGroupID, record.level, first) == 0,
                missions.Take(2).Count(mission => asked.Contains(mission.missionTypeID))) : default)!;
    }

    /// <summary>True if the tables still have the current mission at its place in the chain.</summary>
    static bool IsWhole(PlayerRecord.BasicMissionData chain) => chain.currentMissionData is { } mission
        && DataManager.I.GetBasicMissionData(chain.ID) is { } row
        && GetMissionsOfChain(row).ElementAtOrDefault(chain.currentSequence)?.ID == mission.ID;

    /// <summary>Begins the tasks for the week of this day.</summary>
    static PlayerRecord.BasicMissionData RefreshBasicMission(PlayerRecord record, DateTime day, FairMoment moment)
    {
        var active = ChooseRow(record, day);
        var chain = record.basicMissionData ??= new();
        var done = chain.CountDone();
        (chain.ID, chain.currentSequence, chain.remainingProgress) = (active.ID, 0, 0);
        chain.basicMissionEndTicks = GetTargetDateTime(active.endOfWeek, active.endHour, day).Ticks;
        chain.startTicks =
            GameTimeManager.ToUtc(Math.Min(GetTargetDateTime(active.startOfWeek, active.startHour, day).Ticks, GameTimeManager.Now.Ticks));
        chain.currentMissionData = new()
        {
            UID = record.GenerateNextMissionUID(), ID = GetMissionsOfChain(active).FirstOrDefault()?.ID ?? 0,
            size = Pace.GetSizeForDays(record, active.winCount),
        };
        chain.UID++;
        record.LayOutPrizes(GetMissionsOfChain(active).Select(static mission => mission.rewardID));
        moment.Note(notes => (notes.lastShownBasicMissionProgress, notes.basicMissionsDoneBefore) = (0, done));
        return chain;
    }

    /// <summary>Returns the missions in their order. If `current` has a size, all missions get that percentage of their counts.</summary>
    public static List<MissionData> GetMissionsOfChain(BasicMissionData basicMission, PlayerRecord.MissionData? current = null) =>
    [
        .. DataManager.I.GetDatas<BasicMissionSequenceData>()
            .GetCurrentBasicMissionSequenceDataEnumerable(basicMission.sequenceID)
            .Select(row => DataManager.I.GetMissionData(row.missionID)?.WithSize(current?.size ?? 0)).OfType<MissionData>(),
    ];
}

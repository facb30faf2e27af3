namespace Fernwick;

/// A chain of missions for a part of the week.
public static class BasicMissionRules
{
    /// Nobody's first missions end sooner.
    static readonly TimeSpan leastAtFirst = TimeSpan.FromDays(2);

    /// A moment of this week, or of that of another day, in the player's own time. Sunday is the last day.
    public static DateTime GetTargetDateTime(DayType targetDay, int targetHour, DateTime? day = null) =>
        new DateTime(Calendar.GetDayStartTimeTicks((day ?? GameTimeManager.Now).Date.Ticks, targetDay)).AddHours(targetHour);

    /// Rows for the same days and the same pace take turns, week by week.
    public static BasicMissionData? GetActiveBasicMission(PlayerRecord record, long currentTicks) =>
        FindRows(record, currentTicks).FirstOrDefault();

    /// The one whose turn it is, and then those whose own is farthest.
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

    /// By the player's own clock.
    public static bool HadEnded(PlayerRecord.BasicMissionData chain, long utcTicks) =>
        chain.basicMissionEndTicks > 0 && GameTimeManager.ToUtc(chain.basicMissionEndTicks) <= utcTicks;

    /// None as long as the old chain stays: for its part of the week, and then until the player has seen how it went.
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
        // Whoever has never had any begins with those of the next days.
        return record.basicMissionData is not { UID: > 0 } && end - now < leastAtFirst && GetActiveBasicMission(record, end.Ticks) is not null
            ? RefreshBasicMission(record, end, moment) : RefreshBasicMission(record, now, moment);
    }

    /// The next level brings the first mission forward, and nobody else asks for that or the second one.
    static BasicMissionData ChooseRow(PlayerRecord record, DateTime day)
    {
        var asked = MissionRules.GetKindsAskedFor(record, typeof(BasicMissionEvent));
        return FindRows(record, day.Ticks).MinBy(row => GetMissionsOfChain(row) is [var first, ..] missions
            ? (LevelFiles.GetRateFor(record.levelGroupID, record.level, first) == 0,
                missions.Take(2).Count(mission => asked.Contains(mission.missionTypeID))) : default)!;
    }

    /// The mission is the one that the tables have at this place of the chain.
    static bool IsWhole(PlayerRecord.BasicMissionData chain) => chain.currentMissionData is { } mission
        && DataManager.I.GetBasicMissionData(chain.ID) is { } row
        && GetMissionsOfChain(row).ElementAtOrDefault(chain.currentSequence)?.ID == mission.ID;

    /// Of the week that a day lies in.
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

    /// In the order of play, as large as that in hand.
    public static List<MissionData> GetMissionsOfChain(BasicMissionData basicMission, PlayerRecord.MissionData? current = null) =>
    [
        .. DataManager.I.GetDatas<BasicMissionSequenceData>(DataManager.Key.BasicMissionSequenceData)
            .GetCurrentBasicMissionSequenceDataEnumerable(basicMission.sequenceID)
            .Select(row => DataManager.I.GetMissionData(row.missionID)?.WithSize(current?.size ?? 0)).OfType<MissionData>(),
    ];
}

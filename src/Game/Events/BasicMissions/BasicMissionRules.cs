namespace Fernwick;

/// A chain of missions for a part of the week.
public static class BasicMissionRules
{
    /// A moment of this week in the player's own time. Sunday is the last day.
    public static DateTime GetTargetDateTime(DayType targetDay, int targetHour) =>
        new DateTime(Calendar.GetDayStartTimeTicks(GameTimeManager.Now.Date.Ticks, targetDay)).AddHours(targetHour);

    /// Rows for the same days take turns, week by week.
    public static BasicMissionData? GetActiveBasicMission(long currentTimeTicks)
    {
        var rows = DataManager.I.GetAllBasicMissionDataList().FindAll(row =>
            GetTargetDateTime(row.startOfWeek, row.startHour).Ticks <= currentTimeTicks
            && currentTimeTicks < GetTargetDateTime(row.endOfWeek, row.endHour).Ticks);
        var week = (int)(GetTargetDateTime(DayType.Monday, 0).Ticks / (7 * TimeSpan.TicksPerDay));
        return rows.Count == 0 ? null : rows[week % rows.Count];
    }

    /// By the player's own clock.
    public static bool HadEnded(PlayerRecord.BasicMissionData chain, long utcTicks) =>
        chain.basicMissionEndTimeTick > 0 && GameTimeManager.ToUtc(chain.basicMissionEndTimeTick) <= utcTicks;

    /// None as long as the old chain stays: for its part of the week, and then until the player has seen how it went.
    public static PlayerRecord.BasicMissionData? CheckRefreshBasicMission(PlayerRecord record, FairMoment moment)
    {
        if (record.basicMissionData is { ID: not 0, currentSequence: not -1 } old && !IsWhole(old)) record.basicMissionData = new() { UID = old.UID };
        if (GetActiveBasicMission(GameTimeManager.Now.Ticks) is not { } active || !record.IsOpenContents(ContentsOpenType.BasicMission)) return null;
        if (record.basicMissionData is { ID: not 0, currentSequence: not -1, currentMissionData: { } mission } chain)
        {
            if (!mission.isRewarded && (mission.isAchieved || Global.Notes?.lastShownBasicMissionProgress < mission.progress)) return null;
            if (GetTargetDateTime(active.startOfWeek, active.startHour).Ticks < chain.basicMissionEndTimeTick) return null;
        }
        return RefreshBasicMission(record, active, moment);
    }

    /// The mission is the one that the tables have at this place of the chain.
    static bool IsWhole(PlayerRecord.BasicMissionData chain) => chain.currentMissionData is { } mission
        && DataManager.I.GetBasicMissionData(chain.ID) is { } row
        && GetMissionsOfChain(row).ElementAtOrDefault(chain.currentSequence)?.ID == mission.ID;

    public static PlayerRecord.BasicMissionData RefreshBasicMission(PlayerRecord record, BasicMissionData active, FairMoment moment)
    {
        var chain = record.basicMissionData ??= new();
        (chain.ID, chain.currentSequence, chain.remainingProgress) = (active.ID, 0, 0);
        chain.basicMissionEndTimeTick = GetTargetDateTime(active.endOfWeek, active.endHour).Ticks;
        chain.startTimeTicks = GameTimeManager.ToUtc(GetTargetDateTime(active.startOfWeek, active.startHour).Ticks);
        chain.currentMissionData = new() { UID = record.GenerateNextMissionUID(), ID = GetMissionsOfChain(active).FirstOrDefault()?.ID ?? 0 };
        chain.UID++;
        moment.Note(static notes => notes.lastShownBasicMissionProgress = 0);
        return chain;
    }

    /// In the order of play.
    public static List<MissionData> GetMissionsOfChain(BasicMissionData basicMission) =>
    [
        .. DataManager.I.GetDatas<BasicMissionSequenceData>(DataManager.Key.BasicMissionSequenceData)
            .GetCurrentBasicMissionSequenceDataEnumerable(basicMission.sequenceID)
            .Select(static row => DataManager.I.GetMissionData(row.missionID)).OfType<MissionData>(),
    ];
}

namespace Fernwick;

/// Missions that change with the days: a quest for each day, a chain of missions for a part of the week, and the row of an event.
public static class QuestRules
{
    /// None as long as the old quest stays: for its day, and then until its reward was taken.
    public static PlayerRecord.MissionData? CheckRefreshSingleQuest(PlayerRecord record, DateTime utcNow)
    {
        if (record.singleQuest is not { UID: not 0 } quest || DataManager.I.GetMissionData(quest.ID) is null)
            return RefreshSingleQuest(record, utcNow);
        if (!record.IsOpenContents(ContentsOpenType.SingleQuest) || !quest.isRewarded && quest.IsAchieved()) return null;
        var day = record.singleQuestDay > 0 ? record.singleQuestDay : Calendar.LocalDayOf(GameTimeManager.At(quest.addedTimeTick));
        var isFromToday = quest.addedTimeTick > 0 && day >= Calendar.LocalDayOf(utcNow);
        return isFromToday ? null : RefreshSingleQuest(record, utcNow);
    }

    /// The next of the list, and after the last the first.
    public static PlayerRecord.MissionData RefreshSingleQuest(PlayerRecord record, DateTime utcNow)
    {
        var missions = ConstDataManager.I.Data.singleQuestMissionList;
        record.singleQuestMissionIndex = record.singleQuest is null ? 0 : (int)((uint)(record.singleQuestMissionIndex + 1) % missions.Length);
        record.singleQuestDay = Calendar.LocalDayOf(utcNow);
        return record.singleQuest = new() { UID = record.GenerateNextMissionUID(), ID = missions[record.singleQuestMissionIndex],
            addedTimeTick = utcNow.Ticks };
    }

    // ---- the chain of the week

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

    /// None as long as the old chain stays: for its part of the week, and then until the player has seen how it went.
    public static PlayerRecord.BasicMissionData? CheckRefreshBasicMission(PlayerRecord record, DateTime utcNow)
    {
        if (record.basicMissionData is { ID: not 0, currentSequence: not -1 } old && !IsWhole(old)) record.basicMissionData = new() { UID = old.UID };
        if (GetActiveBasicMission(GameTimeManager.Now.Ticks) is not { } active || !record.IsOpenContents(ContentsOpenType.BasicMission)) return null;
        if (record.basicMissionData is { ID: not 0, currentSequence: not -1, currentMissionData: { } mission } chain)
        {
            if (mission is { isAchieved: true, isRewarded: false } || Global.Notes?.lastShownBasicMissionProgress < mission.progress) return null;
            if (GetTargetDateTime(active.startOfWeek, active.startHour).Ticks < chain.basicMissionEndTimeTick) return null;
        }
        return RefreshBasicMission(record, active);
    }

    /// The mission is the one that the tables have at this place of the chain.
    static bool IsWhole(PlayerRecord.BasicMissionData chain) => chain.currentMissionData is { } mission
        && DataManager.I.GetBasicMissionData(chain.ID) is { } row
        && GetMissionsOfChain(row).ElementAtOrDefault(chain.currentSequence)?.ID == mission.ID;

    public static PlayerRecord.BasicMissionData RefreshBasicMission(PlayerRecord record, BasicMissionData active)
    {
        var chain = record.basicMissionData ??= new();
        (chain.ID, chain.currentSequence, chain.remainingProgress) = (active.ID, 0, 0);
        chain.basicMissionEndTimeTick = GetTargetDateTime(active.endOfWeek, active.endHour).Ticks;
        chain.startTimeTicks = GameTimeManager.ToUtc(GetTargetDateTime(active.startOfWeek, active.startHour).Ticks);
        chain.currentMissionData = new() { UID = record.GenerateNextMissionUID(), ID = GetMissionsOfChain(active).FirstOrDefault()?.ID ?? 0 };
        chain.UID++;
        Global.ChangeNotes(static notes => notes.lastShownBasicMissionProgress = 0);
        return chain;
    }

    /// In the order of play.
    public static List<MissionData> GetMissionsOfChain(BasicMissionData basicMission) =>
    [
        .. DataManager.I.GetDatas<BasicMissionSequenceData>(DataManager.Key.BasicMissionSequenceData)
            .GetCurrentBasicMissionSequenceDataEnumerable(basicMission.sequenceID)
            .Select(static row => DataManager.I.GetMissionData(row.missionID)).OfType<MissionData>(),
    ];

    // ---- events

    /// Missions that the tables no longer have at their place begin anew; so do those that are missing.
    public static void MendContentEventQuest(PlayerRecord record, PlayerRecord.ContentEventData contentEvent, DateTime utcNow)
    {
        if (contentEvent.IsReadyToStart() || DataManager.I.GetContentsEventData(contentEvent.GetID()) is not { IsFrameDeal: false } row) return;
        var old = contentEvent.missionDataList;
        var missions = DataManager.I.GetContentEventSequenceDataList(row.eventSequenceID).OrderBy(static step => step.sequence)
            .Select(static step => step.missionID).ToArray();
        contentEvent.currentSequence = Math.Clamp(contentEvent.currentSequence, 1, Math.Max(missions.Length, 1));
        if (old.Select(static mission => mission.ID).SequenceEqual(missions)) return;
        contentEvent.missionDataList = RefreshContentEventQuest(record, utcNow, row.eventSequenceID);
        foreach (var (i, id) in missions.Index())
            if (old.ElementAtOrDefault(i) is { } known && known.ID == id) contentEvent.missionDataList[i] = known;
    }

    /// One mission for each step of the event.
    public static List<PlayerRecord.MissionData> RefreshContentEventQuest(PlayerRecord record, DateTime utcNow, int eventSequenceID) =>
    [
        .. DataManager.I.GetContentEventSequenceDataList(eventSequenceID).OrderBy(static row => row.sequence)
            .Select(row =>
                new PlayerRecord.MissionData { UID = record.GenerateNextMissionUID(), ID = row.missionID, addedTimeTick = utcNow.Ticks }),
    ];
}

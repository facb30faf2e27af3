namespace Fernwick;

/// A quest for each day.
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
}

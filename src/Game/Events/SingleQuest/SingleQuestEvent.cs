namespace Fernwick;

/// The wish of the day.
public sealed class SingleQuestEvent : ARunEvent<(PlayerRecord.MissionData? Quest, int Index, int Day)>, IToldInLogs
{
    public void Describe(PlayerView player, PlayData log) => SingleQuestLogs.DescribeSingleQuest(player, log);

    /// The first wish is spent from the beginning: the first check makes a real one.
    public override void OnNewPlayer(PlayerRecord record, DateTime now)
    {
        var quest = QuestRules.RefreshSingleQuest(record, now);
        (quest.addedTimeTick, quest.isRewarded) = (0, true);
    }

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && !record.IsAbusingState() && record.IsOpenContents(ContentsOpenType.SingleQuest)
            && record.singleQuest is { isRewarded: false } quest) MissionProgress.Of(level).Advance(quest);
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (QuestRules.CheckRefreshSingleQuest(record, moment.Now) is { } quest) moment.Note(notes => notes.showRefreshSingleQuestUID = quest.UID);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        clock.BringBack(ref record.singleQuestDay);
        if (record.singleQuest is { } quest) clock.BringBack(ref quest.addedTimeTick);
    }

    // ---- its runs

    protected override (PlayerRecord.MissionData? Quest, int Index, int Day) RunOf(PlayerRecord record) =>
        (record.singleQuest, record.singleQuestMissionIndex, record.singleQuestDay);
    protected override void SetRun(PlayerRecord record, (PlayerRecord.MissionData? Quest, int Index, int Day) run) =>
        (record.singleQuest, record.singleQuestMissionIndex, record.singleQuestDay) = run;
    protected override (PlayerRecord.MissionData? Quest, int Index, int Day) RunOf(PlayerRecord.OtherRunsData other) =>
        (other.quest, other.questIndex, other.questDay);
    protected override void SetRun(PlayerRecord.OtherRunsData other, (PlayerRecord.MissionData? Quest, int Index, int Day) run) =>
        (other.quest, other.questIndex, other.questDay) = run;
    protected override (long UID, long Start) BeginningOf((PlayerRecord.MissionData? Quest, int Index, int Day) run) =>
        run.Quest is { } quest ? (quest.UID, quest.addedTimeTick) : default;
}

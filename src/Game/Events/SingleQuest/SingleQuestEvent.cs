namespace Fernwick;

/// The wish of the day.
public sealed class SingleQuestEvent : AFairEvent
{
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && !record.IsAbusingState() && record.IsOpenContents(ContentsOpenType.SingleQuest)
            && record.singleQuest is { isRewarded: false } quest) MissionProgress.Of(level).Advance(quest);
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (QuestRules.CheckRefreshSingleQuest(record, moment.Now) is { } quest) moment.Note(notes => notes.showRefreshSingleQuestUID = quest.UID);
    }
}

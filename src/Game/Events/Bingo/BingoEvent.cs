namespace Fernwick;

/// The bingo board. Only the mission that the player has chosen goes on.
public sealed class BingoEvent : AFairEvent
{
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && !record.IsAbusingState() && record.IsOpenContents(ContentsOpenType.Bingo)
            && record.bingoMissionData?.GetPlayingMissionData() is { } mission) MissionProgress.Of(level).Advance(mission);
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (BingoRules.CheckRefreshBingoMission(record, moment.Now, moment.OldLevel) is { } board)
            moment.Note(notes => notes.showRefreshBingoMissionUID = board.UID);
    }
}

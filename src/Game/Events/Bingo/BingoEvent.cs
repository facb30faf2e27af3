namespace Fernwick;

/// <summary>The bingo board. Levels only count for the mission that the player has chosen.</summary>
public sealed class BingoEvent : AFieldRunEvent<BingoMissionData>, IToldInLogs, IAsksForMissions
{
    public IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record) => [record.bingoMissionData?.GetPlayingMissionData()?.GetRow()];

    public void Describe(PlayerView player, PlayData log) => BingoLogs.DescribeBingo(player, log);

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && !record.IsAbusingState() && record.IsOpenContents(ContentsOpenType.Bingo)
            && record.bingoMissionData?.GetPlayingMissionData() is { } mission) MissionProgress.Of(level).Advance(mission);
    }

    public override void OnLevelSettled(PlayerView before, PlayerView after) => BingoLogs.UpdateNotesForLog(before, after);

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (BingoRules.CheckRefreshBingoMission(record, moment.Now, moment.OldLevel) is { } board)
            moment.Note(notes => notes.showRefreshBingoMissionUID = board.UID);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        if (record.bingoMissionData is not { } board) return;
        clock.BringBack(ref board.startTicks);
        clock.BringBack(ref board.rewardedTicks);
        clock.BringBack(ref board.refreshAvailableTime);
    }

    protected override ref BingoMissionData? FieldOf(PlayerRecord record) => ref record.bingoMissionData;
    protected override ref BingoMissionData? FieldOf(PlayerRecord.OtherRunsData other) => ref other.bingo;
}

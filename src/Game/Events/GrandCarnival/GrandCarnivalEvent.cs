namespace Fernwick;

/// The carnival. Its stars wait until a lobby shows them.
public sealed class GrandCarnivalEvent : ARunEvent<GrandCarnivalPlayData?>
{
    public override bool ComesFirst => true;

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && level.Played.levelCategoryID == LevelCategory.GRANDCARNIVAL && record.grandCarnivalPlayData is { } carnival)
            carnival.remainObtainedStar++;
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (GrandCarnivalRules.CheckRefreshGrandCarnival(record, moment.Now) && record.grandCarnivalPlayData is { } carnival)
            moment.Note(notes => notes.showRefreshGrandCarnivalUID = carnival.UID);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        if (record.grandCarnivalPlayData is not { } carnival) return;
        clock.BringBack(ref carnival.startTimeTicks);
        clock.BringBack(ref carnival.finishedTimeTicks);
    }

    // ---- its runs

    protected override GrandCarnivalPlayData? RunOf(PlayerRecord record) => record.grandCarnivalPlayData;
    protected override void SetRun(PlayerRecord record, GrandCarnivalPlayData? run) => record.grandCarnivalPlayData = run;
    protected override GrandCarnivalPlayData? RunOf(PlayerRecord.OtherRunsData other) => other.carnival;
    protected override void SetRun(PlayerRecord.OtherRunsData other, GrandCarnivalPlayData? run) => other.carnival = run;
    protected override (long UID, long Start) BeginningOf(GrandCarnivalPlayData? run) => run is null ? default : (run.UID, run.startTimeTicks);
}

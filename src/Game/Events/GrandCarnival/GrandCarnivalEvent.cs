namespace Fernwick;

/// The carnival. A won level is noted in `remainObtainedStar`, until the carnival's popup shows and pays it.
public sealed class GrandCarnivalEvent : AFieldRunEvent<GrandCarnivalPlayData>
{
    public override bool ComesFirst => true;

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && level.Played.levelCategoryID == LevelCategory.GrandCarnival && record.grandCarnivalPlayData is { } carnival)
            carnival.remainObtainedStar++;
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        record.ChangeUselessLetters();
        // After one of its levels the player may try again or go on at once, so the wagons stay for that, even after their end.
        if (moment is EndedLevel { Played.levelCategoryID: LevelCategory.GrandCarnival }) return;
        var isUnderWay = GrandCarnivalRules.IsUnderWay(record.grandCarnivalPlayData);
        if (GrandCarnivalRules.CheckRefreshGrandCarnival(record, moment.Now) && record.grandCarnivalPlayData is { } carnival)
            moment.Note(notes => notes.NoteNewGrandCarnival(carnival.UID, isUnderWay));
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        if (record.grandCarnivalPlayData is not { } carnival) return;
        clock.BringBack(ref carnival.startTicks);
        clock.BringBack(ref carnival.finishedTicks);
    }

    protected override ref GrandCarnivalPlayData? FieldOf(PlayerRecord record) => ref record.grandCarnivalPlayData;
    protected override ref GrandCarnivalPlayData? FieldOf(PlayerRecord.OtherRunsData other) => ref other.carnival;
}

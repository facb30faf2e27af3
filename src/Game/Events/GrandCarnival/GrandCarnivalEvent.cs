namespace Fernwick;

/// <summary>The carnival. A won level is noted in `remainObtainedStar`, until the carnival's popup shows and pays it.</summary>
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
        // Keep the wagons after a level of the carnival, even if their time is over: the player may try the level again or go on at once.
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

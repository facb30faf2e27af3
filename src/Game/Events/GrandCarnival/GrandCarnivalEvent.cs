namespace Fernwick;

/// The carnival. Its stars wait until a lobby shows them.
public sealed class GrandCarnivalEvent : AFairEvent
{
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
}

namespace Fernwick;

public sealed class PonyRaceEvent : AFairEvent
{
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (!level.IsWon || record.IsAbusingState() || !record.IsOpenContents(ContentsOpenType.PonyRace)) return;
        var (contest, race) = (record.multiPlayData, record.multiPlayData.ponyRaceData);
        if (!contest.IsPlayingPonyRace() || !contest.IsRunningLevelPonyRace()) return;
        FairMoment.IsNew(ref race.lastUpdateTick, GameTimeManager.UtcNow);
        race.currentLevel = record.level;
        // Those who keep to the player's pace need every step of it.
        level.Afterwards(static () => Global.MultiPlayManager.PonyRace.Fetch(FetchData.AfterLevel with { LifeTimeInSeconds = 0 }));
    }
}

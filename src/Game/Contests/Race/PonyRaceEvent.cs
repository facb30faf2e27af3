namespace Fernwick;

public sealed class PonyRaceEvent : AFairEvent, IToldInLogs, IToldInReminders
{
    public void Describe(PlayerView player, PlayData log) => RaceLogs.DescribePonyRace(player, log);

    public ContentsOpenType Contents => ContentsOpenType.PonyRace;
    public bool HasOffer(PlayerView player, DateTime time) => !player.multiPlayInfo.IsPlayingPonyRace() && !player.IsOverAllLevel();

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

    /// One that has paid is over.
    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (moment is not EndedLevel && record.multiPlayData.ponyRaceData is { isRewarded: true } race) race.ResetRace();
    }

    public override void OnLevelSettled(PlayerView before, PlayerView after)
    {
        var contests = after.multiPlayInfo;
        if (contests.IsPlayingPonyRace() && contests.GetPonyRaceTotalClearCount() > before.multiPlayInfo.GetPonyRaceTotalClearCount())
            RaceLogs.SendPonyRaceLog(contests, ContentProgressType.Progress, contests.CalculatePonyRaceRanking());
    }

    /// It counts from now on.
    public override void OnClockSetBack(PlayerRecord record, long now)
    {
        var contest = record.multiPlayData.ponyRaceData;
        contest.lastUpdateTick = Math.Min(contest.lastUpdateTick, now);
    }
}

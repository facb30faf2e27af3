namespace Fernwick;

public sealed class PonyRaceEvent : AFairEvent, IToldInLogs, IToldInReminders
{
    public void Describe(PlayerView player, PlayData log) => PonyRaceLogs.DescribePonyRace(player, log);

    public ContentsOpenType Contents => ContentsOpenType.PonyRace;
    public bool HasOffer(PlayerView player, DateTime time) => !player.Contests.IsPlayingPonyRace() && PonyRaceStandings.HasLevelsLeft(player);

    public override bool IsResting(PlayerRecord record, ContentsOpenType type) =>
        type == ContentsOpenType.PonyRace && !record.contests.IsNewPonyRaceOpen();

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (!level.Played.applyContents || level.Played.isUntouched) return;
        if (record.IsAbusingState() || !record.IsOpenContents(ContentsOpenType.PonyRace)) return;
        var (contest, race) = (record.contests, record.contests.ponyRaceData);
        if (!contest.IsPlayingPonyRace() || !contest.IsRunningLevelPonyRace()) return;
        if (!level.IsWon)
        {
            if (level.Played.levelCategoryID != LevelCategory.Main || !contest.IsPonyRaceClearFirstLevel()
                || level.LoseStreak >= PonyRaceRivals.MostLostTries) return;
            PonyRaceRivals.UpdatePonyRaceFakeUserData(record, race.GetCompetitorList() ?? []);
            race.lostTries++;
            PonyRaceRivals.PlayOn(record, hasWon: false);
            return;
        }
        var hasMoved = record.level > race.currentLevel || level.Played.levelCategoryID == LevelCategory.AllStarArena;
        // Add the levels that the rivals have won since the last win: perhaps nobody has looked at the race meanwhile.
        PonyRaceRivals.UpdatePonyRaceFakeUserData(record, race.GetCompetitorList() ?? []);
        race.currentLevel = record.level;
        // Wins after the finish leave the finishing time as it is.
        if (hasMoved && contest.GetPonyRaceTotalClearCount() <= ConstDataManager.I.Data.ponyRaceObjectiveCount)
            FairMoment.IsNew(ref race.lastUpdateTicks, GameTimeManager.UtcNow);
        if (hasMoved) PonyRaceRivals.PlayOn(record, hasWon: true);
        level.Afterwards(static () => Global.ContestManager.PonyRace.Fetch(FetchData.AfterLevel with { LifeTimeInSeconds = 0 }));
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (moment is EndedLevel) return;
        var race = record.contests.ponyRaceData;
        if (race.isRewarded) race.ResetRace();
        race.FitToLength(record.contests.totalAllStarArenaPlayCount);
        var number = race.accumulatedAttendedCount;
        if (Global.Notes is { } known && known.ponyRaceNoted != number) moment.Note(notes => notes.BeginPonyRace(number));
    }

    public override void OnLevelSettled(PlayerView before, PlayerView after)
    {
        var contests = after.Contests;
        if (contests.IsPlayingPonyRace() && contests.GetPonyRaceTotalClearCount() > before.Contests.GetPonyRaceTotalClearCount())
            PonyRaceLogs.SendPonyRaceLog(contests, ContentProgressType.Progress, contests.CalculatePonyRaceRanking());
    }

    public override void OnOtherComputer(PlayerRecord record, PlayerRecord before)
    {
        var (race, seen) = (record.contests.ponyRaceData, before.contests.ponyRaceData);
        if (race.accumulatedAttendedCount == seen.accumulatedAttendedCount)
            Competitors.KeepBetterResults(race.competitorList, seen.competitorList, static racer => racer.GetPonyRacePlayLevel());
    }

    /// <summary>Called when the clock was set back. Sets saved times to `now` if they would lie in the future.</summary>
    public override void OnClockSetBack(PlayerRecord record, long now)
    {
        var race = record.contests.ponyRaceData;
        race.lastUpdateTicks = Math.Min(race.lastUpdateTicks, now);
        foreach (var racer in race.competitorList)
            if (racer.IsFakeUser())
                (racer.lastUpdateTicks, racer.gainComesTicks) = (Math.Min(racer.lastUpdateTicks, now), Math.Min(racer.gainComesTicks, now));
    }
}

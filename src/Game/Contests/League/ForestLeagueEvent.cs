namespace Fernwick;

public sealed class ForestLeagueEvent : AFairEvent, IToldInLogs
{
    public void Describe(PlayerView player, PlayData log) => ForestLeagueLogs.DescribeForestLeague(player, log);

    public override bool IsResting(PlayerRecord record, ContentsOpenType type) =>
        type == ContentsOpenType.ForestLeague && !record.contests.IsNewForestLeagueOpen();

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.Played.applyContents && !record.IsAbusingState() && record.IsOpenContents(ContentsOpenType.ForestLeague)) Count(record, level);
    }

    static void Count(PlayerRecord record, EndedLevel level)
    {
        var (contest, league) = (record.contests, record.contests.forestLeagueData);
        contest.UpdateLastLeaguePlayState();
        if (!level.IsWon) return;
        if (!contest.IsPlayingForestLeague())
        {
            if (league.IsAttended() && contest.IsReadyToStartForestLeague() && level.Played.canEnterNewLeague) EnterNextLeague(record, level);
            return;
        }
        if (!league.lastLeaguePlayState) return;
        // Add the stars that the rivals have won since the last win: perhaps nobody has looked at the league meanwhile.
        ForestLeagueRivals.Settle(record);
        if (FairMoment.IsNew(ref league.lastUpdateTicks, GameTimeManager.UtcNow)) record.forestLeagueScore += level.LeagueScore;
        (league.currentLevel, league.currentScore) = (record.level, record.forestLeagueScore);
        level.Afterwards(static () => Global.ContestManager.ForestLeague.Fetch(FetchData.AfterLevel));
    }

    /// <summary>Called if a player who has been in a league before wins a level outside of one. Notes that the player takes part in the present
    /// league, with this level and all later ones. The player enters that league with the next visit to the fair,
    /// even if the game was closed meanwhile.</summary>
    static void EnterNextLeague(PlayerRecord record, EndedLevel level)
    {
        var league = record.contests.forestLeagueData;
        if (!record.contests.IsRequestedLeagueForAutoAttend())
        {
            PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out var start, out _);
            (league.autoAttendedStartScore, league.autoAttendedStartLevel, league.autoAttendedLeagueStartTicks) =
                (record.forestLeagueScore, level.OldLevel, start.Ticks);
        }
        record.forestLeagueScore += level.LeagueScore;
        (league.autoAttendedCurrentScore, league.autoAttendedCurrentLevel) = (record.forestLeagueScore, record.level);
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (moment is EndedLevel) return;
        var league = record.contests.forestLeagueData;
        if (league.forestLeagueLastCycleEndUtcTicks is 0 or -1)
            league.forestLeagueLastCycleEndUtcTicks = GameTimeManager.ToUtc(league.leagueEndTicks);
        if (league.isRewarded) league.ResetLeague(record.forestLeagueScore);
        var start = league.leagueStartTicks;
        if (Global.Notes is { } known && known.forestLeagueNoted != start) moment.Note(notes => notes.BeginForestLeague(start));
    }

    public override void OnLevelSettled(PlayerView before, PlayerView after)
    {
        var contests = after.Contests;
        if (contests.IsPlayingForestLeague() && contests.forestLeagueData.GetTotalScore() > before.Contests.forestLeagueData.GetTotalScore())
            ForestLeagueLogs.SendForestLeagueLog(contests, ContentProgressType.Progress, contests.CalculateForestLeagueRanking());
    }

    public override void OnOtherComputer(PlayerRecord record, PlayerRecord before)
    {
        var (league, seen) = (record.contests.forestLeagueData, before.contests.forestLeagueData);
        if (league.leagueStartTicks == seen.leagueStartTicks)
            Competitors.KeepBetterResults(league.competitorList, seen.competitorList, static rival => rival.GetLeagueStars());
    }

    /// <summary>Called when the clock was set back. Sets a saved time to `now` if it would lie in the future.</summary>
    public override void OnClockSetBack(PlayerRecord record, long now)
    {
        var league = record.contests.forestLeagueData;
        league.lastUpdateTicks = Math.Min(league.lastUpdateTicks, now);
    }
}

namespace Fernwick;

public sealed partial class ForestLeagueMatching : AMatching
{
    /// <summary>Levels that players win in a day with about twenty minutes of play.</summary>
    const double NormalPace = 4;

    /// <summary>New players win more levels in their first days than later.
    /// So their average is multiplied by `PartOfFirstDays`, and taken over at least `FewestDays`.</summary>
    const double PartOfFirstDays = 0.9, FewestDays = 4;

    /// <summary>Levels a day by which the search asks for slower rivals than the player.
    /// A player who wins about one level a day meets the slowest invented players.</summary>
    const double PaceReduction = 0.15;

    protected override ProtocolID Protocol => ProtocolID.ForestLeagueFetchScore;
    protected override int MostPlayers => Constants.forestLeagueAttendUserCount;
    protected override List<Competitor> Participants => Contests.forestLeagueData.GetCompetitorList() ?? [];
    protected override bool IsOver => !Contests.IsRunningTimeForestLeague(ContestManager.SyncedNow);
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.forestLeagueLastServerSyncTicks;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterForestLeagueEndedFetch;

    /// <summary>In a player's first leagues, fewer of the rivals are above the player's level. A search for more rivals (`moreUser`) uses the larger
    /// numbers of later leagues: otherwise it could find only those who take part already.</summary>
    protected override PlayerSearch MakeSearch(bool moreUser)
    {
        var (lower, upper) = !moreUser && Contests.forestLeagueData.attendedCount <= Constants.forestLeagueEarlyMatchingThreshold
            ? (Constants.forestLeagueEarlyMatchingLowerUserCount, Constants.forestLeagueEarlyMatchingUpperUserCount)
            : (Constants.forestLeagueNormalMatchingLowerUserCount, Constants.forestLeagueNormalMatchingUpperUserCount);
        return ContestManager.FindLast(Math.Max(Constants.forestLeagueSearchTimeInMinutes, MinutesOfLeague),
            new(Player.UserUID!, Player.Level, lower, upper, MostPlayers - 1) { Pace = FindPace() - PaceReduction });
    }

    /// <summary>Minutes since the present league began. Players who have been here since then can be rivals in it.</summary>
    static int MinutesOfLeague => PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out var start, out _)
        ? (int)(ContestManager.SyncedNow - start).TotalMinutes : 0;

    /// <summary>Returns how many levels the player wins a day, by the first of these that is known: the last league (not the player's first one,
    /// which often begins late in its week), the present league once the player has a star in it, or the average since the first day.
    /// On that day, returns `NormalPace`.</summary>
    static double FindPace() => FindPace(Contests, Player.Level, GameTimeManager.UtcNow.Ticks);

    internal static double FindPace(PlayerRecord.ContestData contests, int level, long utcTicks)
    {
        var league = contests.forestLeagueData;
        var isInside = league.sequence == ForestLeagueSequence.IsPlaying;
        if (league.attendedCount - (isInside ? 1 : 0) > 1 && league.lastLeagueStars > 0) return ToLevels(league.lastLeagueStars) / WholeDays;
        if (isInside && league.joinedTicks > 0 && league.GetTotalScore() > 0)
            return ToLevels(league.GetTotalScore()) / Math.Max(1, DaysSince(league.joinedTicks));
        var days = DaysSince(contests.installedTicks);
        return days < 1 ? NormalPace : PartOfFirstDays * (level - 1) / Math.Max(days, FewestDays);

        double DaysSince(long ticks) => TimeSpan.FromTicks(utcTicks - ticks).TotalDays;
    }

    static double ToLevels(int stars) => stars * 6.0 / Crowd.StarsOfSixLevels;

    static int WholeDays => Constants.forestLeagueContentsLengthInMinutes.Max() / (24 * 60);

    /// <summary>Returns rivals near the player's level. Invented rivals begin with some stars, and real ones without any. But a real rival who is
    /// found later (`moreUser`) and is in the same league keeps the stars won there, up to as many as the player has.</summary>
    protected override List<Competitor> Choose(List<PlayerDocument> found, bool moreUser)
    {
        if (!moreUser && found.Count + 1 < MostPlayers * Constants.releaseForestLeagueJoinUserCountPermyriadMin / 10000) return [];
        var known = moreUser ? Participants.Select(static competitor => competitor.GetID()).ToHashSet() : [];
        // Take real players first, and then the players whose level is nearest to the player's.
        var near = found.Where(other => !known.Contains(other.GetID())).OrderBy(static other => other.IsInvented())
            .ThenBy(static other => Math.Abs(other.currentLevel - Player.Level));
        return [.. near.Take(moreUser ? Room : MostPlayers - 1).Select(other =>
        {
            var competitor = other.ToCompetitor();
            var won = other.currentScore - other.startScore;
            var ahead = moreUser && IsThisLeague(other, other.forestLeagueLastCycleEndUtcTicks) && !HasLeft(other)
                ? Math.Clamp(won, 0, Contests.forestLeagueData.GetTotalScore()) : 0;
            (competitor.startScore, competitor.startLevel) = (competitor.currentScore - ahead, competitor.currentLevel);
            competitor.scoreAtWin = competitor.currentScore;
            // The player had as many stars before.
            if (ahead > 0) competitor.lastUpdateTicks = GameTimeManager.UtcNow.Ticks;
            if (other.IsInvented()) ForestLeagueRivals.Begin(Player.Record, competitor);
            return competitor;
        })];
    }

    /// <summary>True if a league of a real player that ends at `end` is the one that this player is in. In another time zone, the same league ends at
    /// the same local time, but at another moment.</summary>
    static bool IsThisLeague(PlayerDocument other, long end) => !other.IsInvented()
        && Math.Abs(end - Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks) < 2 * TimeSpan.TicksPerDay;

    /// <summary>True if this league is already over for a real player. Stars won since then belong to that player's next league.</summary>
    static bool HasLeft(PlayerDocument other) => IsThisLeague(other, other.forestLeaguePrevCycleEndUtcTicks);

    protected override DateTime End => At(Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks);

    /// <summary>Takes over new scores from the rivals' documents. A score never falls, and keeps its time until it grows, since of two equal rivals
    /// the earlier one is ahead. Invented rivals have stars of their own in each league, so their documents don't count.</summary>
    protected override void Merge(List<PlayerDocument> documents, List<Competitor> competitors)
    {
        var won = Contests.forestLeagueData.GetTotalScore();
        foreach (var document in documents)
        {
            if (competitors.Find(competitor => competitor.GetID() == document.GetID()) is not { lockUpdate: false } competitor) continue;
            competitor.UpdateName(document);
            var (score, time) = competitor.IsInvented() ? (competitor.currentScore, 0)
                : HasLeft(document) ? (document.forestLeaguePrevScore, Math.Min(document.forestLeaguePrevCycleEndUtcTicks, document.lastUpdateTicks))
                : (document.currentScore, document.lastUpdateTicks);
            if (score <= competitor.startScore || score < competitor.currentScore) continue;
            if (score > competitor.currentScore) competitor.lastUpdateTicks = ContestManager.ToGameClock(time);
            (competitor.currentLevel, competitor.currentScore) = (document.currentLevel, score);
            competitor.lastUpdateHour = document.lastUpdateHour;
        }
        UpdateForestLeagueFakeUserData(Player.Level + Contests.totalAllStarArenaPlayCount, won, competitors);
        PlayOn(competitors);
        Cheats.MoveInLeague(competitors, won);
    }

    protected override void PlayOn(List<Competitor> competitors) => ForestLeagueRivals.PlayOn(Player.Record, competitors);
}

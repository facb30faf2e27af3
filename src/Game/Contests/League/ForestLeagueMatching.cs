namespace Fernwick;

public sealed partial class ForestLeagueMatching : AMatching
{
    /// Levels that somebody wins a day who plays some twenty minutes.
    const double NormalPace = 4;

    /// Somebody who has just begun doesn't keep up for weeks what the first days brought.
    const double PartOfFirstDays = 0.9, FewestDays = 4;

    /// So many levels a day fewer than the player's are asked for. Few invented players win less than one: whoever wins no more than that
    /// meets the slowest of them.
    const double Ease = 0.15;

    protected override ProtocolID Protocol => ProtocolID.ForestLeagueFetchScore;
    protected override int MostPlayers => Constants.forestLeagueAttendUserCount;
    protected override List<Competitor> Present => Contests.forestLeagueData.GetCompetitorList() ?? [];
    protected override bool IsOver => !Contests.IsRunningTimeForestLeague(ContestManager.SyncedNow);
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.forestLeagueLastServerSyncTicks;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterForestLeagueEndedFetch;

    /// The first leagues are easier.
    protected override PlayerSearch MakeSearch(bool moreUser)
    {
        var (lower, upper) = Contests.forestLeagueData.attendedCount <= Constants.forestLeagueEarlyMatchingThreshold
            ? (Constants.forestLeagueEarlyMatchingLowerUserCount, Constants.forestLeagueEarlyMatchingUpperUserCount)
            : (Constants.forestLeagueNormalMatchingLowerUserCount, Constants.forestLeagueNormalMatchingUpperUserCount);
        return new(Player.UserUID!, Player.Level, lower, upper, MostPlayers - 1)
        {
            SeenIn = ContestManager.MakeKeysOfLast(Constants.forestLeagueSearchTimeInMinutes), Pace = FindPace() - Ease,
        };
    }

    /// In levels a day, as the last league showed it. The first one often began late in its week: until another has gone by, this one shows it with
    /// its first star, and before that all days since the player began. A first evening says nothing of those that follow.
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

    /// Real players begin where they stand. Who has entered the same league, and is met later, has what was won in it, but is not ahead. Invented
    /// ones have won something already.
    protected override List<Competitor> Choose(List<PlayerDocument> found, bool moreUser)
    {
        if (!moreUser && found.Count + 1 < MostPlayers * Constants.releaseForestLeagueJoinUserCountPermyriadMin / 10000) return [];
        var known = moreUser ? Present.Select(static competitor => competitor.GetID()).ToHashSet() : [];
        // On both sides of the player's level.
        var near = found.Where(other => !known.Contains(other.GetID())).OrderBy(static other => other.IsInvented())
            .ThenBy(static other => Math.Abs(other.currentLevel - Player.Level));
        return [.. near.Take(moreUser ? Room : MostPlayers - 1).Select(other =>
        {
            var competitor = other.ToCompetitor();
            var won = other.currentScore - other.startScore;
            var ahead = moreUser && IsInSameLeague(other) ? Math.Clamp(won, 0, Contests.forestLeagueData.GetTotalScore()) : 0;
            (competitor.startScore, competitor.startLevel) = (competitor.currentScore - ahead, competitor.currentLevel);
            competitor.scoreAtWin = competitor.currentScore;
            if (other.IsInvented()) LeagueRivals.Begin(Player.Record, competitor);
            return competitor;
        })];
    }

    /// Leagues end at the same hour, but each by the player's own clock.
    static bool IsInSameLeague(PlayerDocument other) => !other.IsInvented()
        && Math.Abs(other.forestLeagueLastCycleEndUtcTicks - Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks)
            < 2 * TimeSpan.TicksPerDay;

    protected override DateTime End => At(Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks);

    /// A score never falls, and who stays at it has had it first. What invented ones win here has nothing to do with what they win
    /// elsewhere.
    protected override void Merge(List<PlayerDocument> documents, List<Competitor> competitors)
    {
        var won = Contests.forestLeagueData.GetTotalScore();
        foreach (var document in documents)
        {
            if (competitors.Find(competitor => competitor.GetID() == document.GetID()) is not { lockUpdate: false } competitor) continue;
            var score = competitor.IsInvented() ? competitor.currentScore : document.currentScore;
            if (score <= competitor.startScore || score < competitor.currentScore) continue;
            if (score > competitor.currentScore) competitor.lastUpdateTicks = ContestManager.ToGameClock(document.lastUpdateTicks);
            (competitor.currentLevel, competitor.currentScore) = (document.currentLevel, score);
            competitor.HearName(document);
            competitor.lastUpdateHour = document.lastUpdateHour;
        }
        UpdateForestLeagueFakeUserData(Player.Level + Contests.totalAllStarArenaPlayCount, won, competitors);
        PlayOn(competitors);
        Cheats.MoveInLeague(competitors, won);
    }

    protected override void PlayOn(List<Competitor> competitors) => LeagueRivals.PlayOn(Player.Record, competitors);
}

namespace Fernwick;

public sealed partial class ForestLeagueMatching : AMatching
{
    /// Levels that players win in a day with about twenty minutes of play.
    const double NormalPace = 4;

    /// New players win more in their first days than later. So their average counts a little less, and is taken over at least this many days.
    const double PartOfFirstDays = 0.9, FewestDays = 4;

    /// Rivals win this many levels a day less than the player. A player who wins about one a day then meets the slowest of the invented players, of
    /// whom few win less.
    const double PaceReduction = 0.15;

    protected override ProtocolID Protocol => ProtocolID.ForestLeagueFetchScore;
    protected override int MostPlayers => Constants.forestLeagueAttendUserCount;
    protected override List<Competitor> Present => Contests.forestLeagueData.GetCompetitorList() ?? [];
    protected override bool IsOver => !Contests.IsRunningTimeForestLeague(ContestManager.SyncedNow);
    protected override ref long LastSyncTick(PlayerNotes notes) => ref notes.forestLeagueLastServerSyncTicks;
    protected override ref bool AfterEndedFetch(PlayerNotes notes) => ref notes.afterForestLeagueEndedFetch;

    /// In a player's first leagues, fewer of the rivals are above the player's level. A search for more rivals (`moreUser`) uses the larger numbers
    /// of later leagues: otherwise it could find only those who take part already.
    protected override PlayerSearch MakeSearch(bool moreUser)
    {
        var (lower, upper) = !moreUser && Contests.forestLeagueData.attendedCount <= Constants.forestLeagueEarlyMatchingThreshold
            ? (Constants.forestLeagueEarlyMatchingLowerUserCount, Constants.forestLeagueEarlyMatchingUpperUserCount)
            : (Constants.forestLeagueNormalMatchingLowerUserCount, Constants.forestLeagueNormalMatchingUpperUserCount);
        return ContestManager.FindLast(Math.Max(Constants.forestLeagueSearchTimeInMinutes, MinutesOfLeague),
            new(Player.UserUID!, Player.Level, lower, upper, MostPlayers - 1) { Pace = FindPace() - PaceReduction });
    }

    /// Minutes since the present league began. Players who have been here since can all meet in it.
    static int MinutesOfLeague => PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out var start, out _)
        ? (int)(ContestManager.SyncedNow - start).TotalMinutes : 0;

    /// Returns how many levels the player wins a day, judged by the last league. The first one doesn't count, since it often begins late in its week.
    /// Until the second one is over, the present league counts as soon as the player has a star in it, and before that the average since the player's
    /// first day. New players get `NormalPace` on that day.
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

    /// Returns rivals near the player's level. Real ones begin without a star. But if they are in the same league and found later, they keep the
    /// stars they have won there, up to as many as the player has. Invented ones have won some already.
    protected override List<Competitor> Choose(List<PlayerDocument> found, bool moreUser)
    {
        if (!moreUser && found.Count + 1 < MostPlayers * Constants.releaseForestLeagueJoinUserCountPermyriadMin / 10000) return [];
        var known = moreUser ? Present.Select(static competitor => competitor.GetID()).ToHashSet() : [];
        // Real players first, then by distance from the player's level, up or down.
        var near = found.Where(other => !known.Contains(other.GetID())).OrderBy(static other => other.IsInvented())
            .ThenBy(static other => Math.Abs(other.currentLevel - Player.Level));
        return [.. near.Take(moreUser ? Room : MostPlayers - 1).Select(other =>
        {
            var competitor = other.ToCompetitor();
            var won = other.currentScore - other.startScore;
            var ahead = moreUser && IsInSameLeague(other) ? Math.Clamp(won, 0, Contests.forestLeagueData.GetTotalScore()) : 0;
            (competitor.startScore, competitor.startLevel) = (competitor.currentScore - ahead, competitor.currentLevel);
            competitor.scoreAtWin = competitor.currentScore;
            if (other.IsInvented()) ForestLeagueRivals.Begin(Player.Record, competitor);
            return competitor;
        })];
    }

    /// True if a real player's league is the same as this player's. It ends at the same local time, but in another time zone that is another moment.
    static bool IsInSameLeague(PlayerDocument other) => !other.IsInvented()
        && Math.Abs(other.forestLeagueLastCycleEndUtcTicks - Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks)
            < 2 * TimeSpan.TicksPerDay;

    protected override DateTime End => At(Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks);

    /// Takes over new scores from the rivals' documents. A score never falls, and its time only changes with it, since of two equal rivals the
    /// earlier one is ahead. Invented rivals have stars of their own in each league, so their documents don't count.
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
            competitor.UpdateName(document);
            competitor.lastUpdateHour = document.lastUpdateHour;
        }
        UpdateForestLeagueFakeUserData(Player.Level + Contests.totalAllStarArenaPlayCount, won, competitors);
        PlayOn(competitors);
        Cheats.MoveInLeague(competitors, won);
    }

    protected override void PlayOn(List<Competitor> competitors) => ForestLeagueRivals.PlayOn(Player.Record, competitors);
}

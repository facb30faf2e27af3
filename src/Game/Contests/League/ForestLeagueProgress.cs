namespace Fernwick;

/// <summary>The player's place in the league.</summary>
public sealed class ForestLeagueProgress : ALevelProgress
{
    /// <summary>Most stars that may be missing for a place that counts as near. A few levels bring them.</summary>
    const int Near = 5;

    public override bool IsMultiplied(State state) => true;

    public override State? Of(PlayerView player)
    {
        if (ForestLeagueStandings.GetForestLeagueStage(player) != ForestLeagueStage.Running) return null;
        var rank = player.Contests.CalculateForestLeagueRanking();
        return new(player.Contests.forestLeagueData.GetTotalScore(), 0, Picture.Get("ui/star"),
            Text: StringDataManager.I.GetString("contest.place", rank), Rank: rank)
        {
            // Leaders have no next place: keeping the first one counts as one star away.
            ToNextPlace = (int)(ForestLeagueStandings.GetPlaceAbove(ForestLeagueStandings.GetForestLeagueStandings(player))?.Missing ?? 1),
        };
    }

    /// <summary>Returns the result if the league is over, the next place if it is near on the league's last day,
    /// or else news of the rivals since the player's last win.</summary>
    public override State? FindGoal(PlayerView player)
    {
        if (ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Over)
        {
            var me = ForestLeagueStandings.GetForestLeagueStandings(player).Find(static row => row.IsMe)!;
            return Global.Notes!.afterForestLeagueEndedFetch ? ResultOf("league.title", me.Rank, me.Prize) : null;
        }
        if (!IsKnown(player)) return null;
        // Leaders have no next place: keeping the first one counts as one star away.
        var (missing, rank) = ForestLeagueStandings.GetPlaceAbove(ForestLeagueStandings.GetForestLeagueStandings(player)) ?? (1, 1);
        var isEnding = rank < CalculateRank(player) && missing <= Near && IsLastDay(player);
        var news = isEnding ? null : FindNews(player);
        if (!isEnding && news is null) return null;
        var score = player.Contests.forestLeagueData.GetTotalScore();
        return new(score, score + (int)missing, Picture.Get("ui/star"),
            Text: StringDataManager.I.GetString("contest.place", CalculateRank(player)), Rank: rank)
        {
            News = news?.TextID ?? "", Words = news?.Words ?? "", Rival = news?.Rival,
            // The loss of the first place comes before all other news.
            Urgency = news is not null && FindOrderBefore(player) is { Count: 1 } && CalculateRank(player) > 1 ? Urgency.EndsToday : Urgency.Rest,
        };
    }

    /// <summary>Returns true for a better place, and also for the first stars in a league.</summary>
    public override bool IsPlaceWon(State before, State after) => before.Value == 0 && after.Value > 0 || base.IsPlaceWon(before, after);

    static int CalculateRank(PlayerView player) => player.Contests.CalculateForestLeagueRanking();

    /// <summary>Returns what the rivals have done since the player's last win; null if there is nothing to tell. Good news go first: the player still
    /// leads, still has a medal, or can win a lost place back soon.</summary>
    static (string TextID, string Words, Picture? Rival)? FindNews(PlayerView player)
    {
        if (FindOrderBefore(player) is not { } before) return null;
        var standings = ForestLeagueStandings.GetForestLeagueStandings(player);
        var place = standings.FindIndex(static row => row.IsMe);
        if (place == 0)
            return standings is [var me, var follower, ..] && me.Score > follower.Score
                ? Tell(null, "ahead.league_leads", me.Score - follower.Score, me.Rank, follower.NickName)
                : ("ahead.league_leads", StringDataManager.I.GetString("contest.leads"), null);
        if (ForestLeagueStandings.GetPlaceAbove(standings) is not var (missing, rank)) return null;
        var (mine, next) = (standings[place], standings[place - 1]);
        if (FindLoss(player) is not var (rival, words))
            return mine.HasMedal && place < before.Count ? Tell(next, "ahead.league_kept", missing, rank, next.NickName, mine.Rank) : null;
        return place == before.Count && rival.ID == next.ID && missing <= Near
            ? Tell(next, "ahead.league_close", missing, rank, next.NickName) : (Passed, words, rival.Portrait);

        static (string, string, Picture?)? Tell(RankingRow? rival, string textID, params object?[] values) =>
            (textID, StringDataManager.I.GetString(textID, values), rival?.Portrait);
    }

    const string Passed = "ahead.league_passed";

    /// <summary>Returns the nearest rival who has passed the player since the last win, and the words about it. Null if no place was lost.</summary>
    public static (RankingRow Rival, string Words)? FindLoss(PlayerView player)
    {
        if (FindOrderBefore(player) is not { } before) return null;
        var standings = ForestLeagueStandings.GetForestLeagueStandings(player);
        var ahead = standings.TakeWhile(static row => !row.IsMe).ToList();
        if (ahead.Count < before.Count || ForestLeagueStandings.GetPlaceAbove(standings) is not var (missing, rank)) return null;
        return ahead.FindAll(row => !before.Contains(row.ID)) switch
        {
            [] => null,
            [var rival] => (rival, StringDataManager.I.GetString(Passed, missing, rank, rival.NickName)),
            [.., var nearest] all => (nearest, StringDataManager.I.GetString("ahead.league_passed_many", missing, rank, all.Count)),
        };
    }

    /// <summary>Returns the IDs of the competitors in their order after the player's last win, from the first place down to the player.
    /// Null within some hours after that win.</summary>
    static List<string?>? FindOrderBefore(PlayerView player) => IsKnown(player) && Global.Notes!.forestLeagueOrder is { Count: > 0 } before
        && player.Contests.forestLeagueData.lastUpdateTicks <= GameTimeManager.UtcNow.AddHours(-DailyGreeting.HoursAway).Ticks ? before : null;

    static bool IsLastDay(PlayerView player) =>
        ContestManager.SyncedUtcNow.AddDays(1).Ticks >= player.Contests.forestLeagueData.forestLeagueLastCycleEndUtcTicks;

    /// <summary>True if the rivals' stars were fetched within the last hour.</summary>
    internal static bool IsKnown(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Running
        && Global.Notes!.forestLeagueLastServerSyncTicks >= GameTimeManager.UtcNow.AddHours(-1).Ticks;

    public override long GetEndTicks(PlayerView player) => ContestManager.ToGameTicks(player.Contests.forestLeagueData.leagueEndTicks);
}

namespace Fernwick;

/// The player's place in the league.
public sealed class ForestLeagueProgress : ALevelProgress
{
    /// Stars that a few levels bring.
    const int Near = 5;

    /// Since the last won level: who has been away for less hears of the others after the next one.
    const double HoursOfNight = 5;

    public override bool IsMultiplied(State state) => true;

    public override State? Of(PlayerView player)
    {
        if (ForestLeagueStandings.GetForestLeagueStage(player) != ForestLeagueStage.Running) return null;
        var rank = player.Contests.CalculateForestLeagueRanking();
        return new(player.Contests.forestLeagueData.GetTotalScore(), 0, Picture.Get("ui/star"),
            Text: StringDataManager.I.GetString("contest.place", rank), Rank: rank)
        {
            // Who leads has a place to keep.
            ToNextPlace = (int)(RankingRow.GetNextPlace(ForestLeagueStandings.GetForestLeagueStandings(player))?.Missing ?? 1),
        };
    }

    /// Whenever others have passed in the night; on the last day, when hardly anybody moves up while the player is away, if the next place is near.
    public override State? AheadOf(PlayerView player)
    {
        if (!IsKnown(player)
            || RankingRow.GetNextPlace(ForestLeagueStandings.GetForestLeagueStandings(player)) is not var (missing, rank)) return null;
        var loss = FindLoss(player);
        if (loss is null && (missing > Near || !IsLastDay(player))) return null;
        var (score, place) = (player.Contests.forestLeagueData.GetTotalScore(), player.Contests.CalculateForestLeagueRanking());
        return new(score, score + (int)missing, Picture.Get("ui/star"), Text: StringDataManager.I.GetString("contest.place", place), Rank: rank)
        {
            IsNews = loss is not null, Words = loss?.Words ?? "",
        };
    }

    /// Who has passed in the night, the nearest of them, and what that means. None if no place was lost.
    public static (RankingRow Rival, string Words)? FindLoss(PlayerView player)
    {
        if (!IsKnown(player) || Global.Notes!.forestLeagueOrder is not { Count: > 0 } before
            || GameTimeManager.UtcNow.AddHours(-HoursOfNight).Ticks < player.Contests.forestLeagueData.lastUpdateTicks) return null;
        var standings = ForestLeagueStandings.GetForestLeagueStandings(player);
        var ahead = standings.TakeWhile(static row => !row.IsMe).ToList();
        return ahead.Count >= before.Count && ahead.FindLast(row => !before.Contains(row.ID)) is { } rival
            && RankingRow.GetNextPlace(standings) is var (missing, rank)
                ? (rival, StringDataManager.I.GetString("ahead.league_passed", missing, rank, rival.NickName)) : null;
    }

    static bool IsLastDay(PlayerView player) => ContestManager.SyncedUtcNow >= LeagueRivals.LastDayOf(player.Contests.forestLeagueData);

    /// The others' stars were heard not long ago.
    internal static bool IsKnown(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Running
        && Global.Notes!.forestLeagueLastServerSyncTicks >= GameTimeManager.UtcNow.AddHours(-1).Ticks;

    public override long GetEndTicks(PlayerView player) => ContestManager.ToGameTicks(player.Contests.forestLeagueData.leagueEndTicks);
}

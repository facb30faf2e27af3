namespace Fernwick;

/// The player's place in the league.
public sealed class ForestLeagueProgress : ALevelProgress
{
    /// Stars that a few levels bring.
    const int Near = 5;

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

    /// If the next place is near: on the last day, when hardly anybody moves up while the player is away, and whenever others have passed meanwhile.
    public override State? AheadOf(PlayerView player)
    {
        if (!IsKnown(player)) return null;
        var (score, place) = (player.Contests.forestLeagueData.GetTotalScore(), player.Contests.CalculateForestLeagueRanking());
        var wasPassed = Global.Notes!.forestLeagueRankAfterLevel is > 0 and var before && place > before;
        return (wasPassed || IsLastDay(player))
            && RankingRow.GetNextPlace(ForestLeagueStandings.GetForestLeagueStandings(player)) is var (missing, rank) && missing <= Near
                ? new(score, score + (int)missing, Picture.Get("ui/star"), Text: StringDataManager.I.GetString("contest.place", place), Rank: rank)
                {
                    NewsID = wasPassed ? "ahead.league_passed" : "",
                } : null;
    }

    static bool IsLastDay(PlayerView player) => ContestManager.SyncedUtcNow >= LeagueRivals.LastDayOf(player.Contests.forestLeagueData);

    /// The others' stars were heard not long ago.
    internal static bool IsKnown(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Running
        && Global.Notes!.forestLeagueLastServerSyncTicks >= GameTimeManager.UtcNow.AddHours(-1).Ticks;

    public override long GetEndTicks(PlayerView player) => ContestManager.ToGameTicks(player.Contests.forestLeagueData.leagueEndTicks);
}

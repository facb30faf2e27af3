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
            Text: StringDataManager.I.GetString("contest.place", rank), Rank: rank);
    }

    /// On the last day only, and if it is near: hardly anybody moves up then while the player is away.
    public override State? AheadOf(PlayerView player)
    {
        if (!IsLastDay(player) || !IsKnownToday(player)) return null;
        var score = player.Contests.forestLeagueData.GetTotalScore();
        return RankingRow.GetNextPlace(ForestLeagueStandings.GetForestLeagueStandings(player)) is var (missing, rank) && missing <= Near
            ? new(score, score + (int)missing, Picture.Get("ui/star"),
                Text: StringDataManager.I.GetString("contest.place", player.Contests.CalculateForestLeagueRanking()), Rank: rank) : null;
    }

    internal static bool IsLastDay(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Running
        && ContestManager.SyncedUtcNow >= LeagueRivals.LastDayOf(player.Contests.forestLeagueData);

    /// The others' stars were heard since that day began.
    internal static bool IsKnownToday(PlayerView player) =>
        Global.Notes!.forestLeagueLastServerSyncTicks >= ContestManager.ToGameClock(LeagueRivals.LastDayOf(player.Contests.forestLeagueData).Ticks);

    public override long GetEndTicks(PlayerView player) => ContestManager.ToGameTicks(player.Contests.forestLeagueData.leagueEndTicks);
}

namespace Fernwick;

/// On the last day of a league the host may greet with the next place in it: for that he must know how the others stand.
public sealed class LeagueLastDayStep : ALobbyStep
{
    /// Nobody waits longer for a greeting.
    const float MostSeconds = 1;

    public override IEnumerator<Wait> Process()
    {
        if (!Arrival.IsBeforePresent || Global.Player is not { } player || !ForestLeagueProgress.IsLastDay(player)
            || ForestLeagueProgress.IsKnownToday(player)) yield break;
        var (isAnswered, end) = (false, World.Clock.RealNow + MostSeconds);
        Global.ContestManager.ForestLeague.Fetch(FetchData.InTheFair, _ => isAnswered = true);
        while (!isAnswered && World.Clock.RealNow < end) yield return Wait.NextFrame;
    }
}

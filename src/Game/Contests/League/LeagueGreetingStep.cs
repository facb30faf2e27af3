namespace Fernwick;

/// The host may greet with the next place in the league, or with who has passed in the night: for that he must know how the others stand.
public sealed class LeagueGreetingStep : ALobbyStep
{
    /// Nobody waits longer for a greeting.
    const float MostSeconds = 1;

    public override IEnumerator<Wait> Process()
    {
        if (!Arrival.IsBeforePresent || Global.Player is not { } player || ForestLeagueProgress.IsKnown(player)
            || ForestLeagueStandings.GetForestLeagueStage(player) != ForestLeagueStage.Running) yield break;
        var (isAnswered, end) = (false, World.Clock.RealNow + MostSeconds);
        Global.ContestManager.ForestLeague.Fetch(FetchData.InTheFair, _ => isAnswered = true);
        while (!isAnswered && World.Clock.RealNow < end) yield return Wait.NextFrame;
    }
}

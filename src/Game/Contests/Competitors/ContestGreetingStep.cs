namespace Fernwick;

/// The host may greet with how a contest has ended, with the next place in the league, or with who has passed in the night: for that he must know
/// how the others stand. What has happened in the night is told beside the league's sign when he speaks of something else.
public sealed class ContestGreetingStep : ALobbyStep
{
    /// Nobody waits longer for a greeting.
    const float MostSeconds = 1;

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player) yield break;
        var (stage, contests) = (ForestLeagueStandings.GetForestLeagueStage(player), Global.ContestManager);
        if (stage == ForestLeagueStage.Running && World.Root.Find<UIForestLeagueLobbyIcon>() is { } sign) TellBeside(sign, () => TellLoss(sign));
        if (!Arrival.IsBeforePresent && !DailyGreeting.IsForReturn(Arrival)) yield break;
        if (AllStarArenaStandings.GetAllStarArenaStage(player) == AllStarArenaStage.Over) yield return Wait.For(ProcessHear(contests.AllStarArena));
        if (ForestLeagueProgress.IsKnown(player)) yield return contests.ForestLeague.GoOn();
        else if (stage is ForestLeagueStage.Running or ForestLeagueStage.Over) yield return Wait.For(ProcessHear(contests.ForestLeague));
    }

    IEnumerator<Wait> ProcessHear(AMatching contest)
    {
        var (isAnswered, end) = (false, World.Clock.RealNow + MostSeconds);
        contest.Fetch(FetchData.InTheFair, _ => isAnswered = true);
        while (!isAnswered && World.Clock.RealNow < end) yield return Wait.NextFrame;
    }

    /// Once for each night, and not in the same words as after the last one.
    static void TellLoss(UIForestLeagueLobbyIcon sign)
    {
        if (ForestLeagueProgress.FindLoss(Global.Player!) is not var (rival, words)) return;
        var isNew = words != Global.Notes!.toldOfNight;
        Global.ChangeNotes(notes => (notes.forestLeagueOrder, notes.toldOfNight) = ([], words));
        if (isNew && sign.World.Root.Find<UIDailyGreeting>() is not { Named.IsNews: true }) sign.Tell(rival.Portrait, words);
    }
}

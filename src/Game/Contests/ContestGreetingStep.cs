namespace Fernwick;

/// <summary>Updates the standings before the host's greeting, which may tell of them. If the greeting is about something else, a bubble at the
/// league's icon tells who has passed the player overnight.</summary>
public sealed class ContestGreetingStep : ALobbyStep
{
    const float LongestWaitInSeconds = 1;

    public override IEnumerator<Wait> Prepare()
    {
        if (Global.Player is not { } player) yield break;
        var (stage, contests) = (ForestLeagueStandings.GetForestLeagueStage(player), Global.ContestManager);
        if (stage == ForestLeagueStage.Running && World.Root.Find<UIForestLeagueLobbyIcon>() is { } icon) TellBeside(icon, () => TellLoss(icon));
        if (Visit.Coming != Coming.NewDay && !DailyGreeting.IsForReturn(Visit)) yield break;
        if (AllStarArenaStandings.GetAllStarArenaStage(player) == AllStarArenaStage.Over) yield return Wait.For(ProcessHear(contests.AllStarArena));
        if (ForestLeagueProgress.IsKnown(player)) yield return contests.ForestLeague.UpdateInvented();
        else if (stage is ForestLeagueStage.Running or ForestLeagueStage.Over) yield return Wait.For(ProcessHear(contests.ForestLeague));
    }

    IEnumerator<Wait> ProcessHear(AMatching contest)
    {
        var (isAnswered, end) = (false, World.Clock.RealNow + LongestWaitInSeconds);
        contest.Fetch(FetchData.InTheFair, _ => isAnswered = true);
        while (!isAnswered && World.Clock.RealNow < end) yield return Wait.NextFrame;
    }

    /// <summary>Tells once who has passed the player since the last win. Says nothing if the words would be the same as the last time.</summary>
    static void TellLoss(UIForestLeagueLobbyIcon icon)
    {
        if (ForestLeagueProgress.FindLoss(Global.Player!) is not var (rival, words)) return;
        var isNew = words != Global.Notes!.toldOfNight;
        Global.ChangeNotes(notes => (notes.forestLeagueOrder, notes.toldOfNight) = ([], words));
        if (isNew && icon.World.Root.Find<UIDailyGreeting>() is not { Named.IsNews: true }) icon.Tell(rival.Portrait, words);
    }
}

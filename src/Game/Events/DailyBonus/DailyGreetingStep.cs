namespace Fernwick;

/// Who comes to the fair on a new day is greeted before anything else, by the sign where the day's present waits, and
/// so is who comes back some hours later.
public sealed class DailyGreetingStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        var greeting = World.Root.Find<UIDailyGreeting>();
        if (Arrival.IsBeforePresent) greeting?.Greet();
        if (Arrival.IsBeforePresent || !DailyGreeting.IsForReturn(Arrival)) yield break;
        if (GoalAhead.FindMeanwhile(Global.Player!).Length == 0 && IslandGift.CanComeEarly(Global.Player!.Record, GameTimeManager.UtcNow))
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.BringIslandGift, new Protocol_BringIslandGift.RequestParam());
        Arrival.GreetAgain();
        greeting?.GreetAgain();
    }
}

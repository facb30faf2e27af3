namespace Fernwick;

/// <summary>Lets the host greet the player on a new day, and after some hours away.</summary>
public sealed class DailyGreetingStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (Visit.Coming == Coming.NewDay) yield return new(AnnouncementKind.Greeting, Greet);
        else if (DailyGreeting.IsForReturn(Visit)) yield return new(AnnouncementKind.Greeting, GreetAgain);
    }

    static UIDailyGreeting? Host => World.Current.Root.Find<UIDailyGreeting>();

    static IEnumerator<Wait> Greet()
    {
        Host?.Greet();
        yield break;
    }

    static IEnumerator<Wait> GreetAgain()
    {
        if (GoalAhead.FindMeanwhile(Global.Player!).Length == 0 && IslandGift.CanComeEarly(Global.Player!.Record, GameTimeManager.UtcNow))
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.BringIslandGift, new Protocol_BringIslandGift.RequestParam());
        Host?.GreetAgain();
    }
}

namespace Fernwick;

/// Who comes to the fair on a new day is greeted before anything else, by the sign where the day's present waits.
public sealed class DailyGreetingStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        World.Root.Find<UIDailyBonusIcon>()?.IsGreeting = Arrival.IsBeforePresent;
        yield break;
    }
}

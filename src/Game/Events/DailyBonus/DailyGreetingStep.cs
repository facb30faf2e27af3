namespace Fernwick;

/// Who comes to the fair on a new day is greeted before anything else, by the sign where the day's present waits.
public sealed class DailyGreetingStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Arrival.IsBeforePresent) World.Root.Find<UIDailyBonusIcon>()?.IsGreeting = true;
        yield break;
    }
}

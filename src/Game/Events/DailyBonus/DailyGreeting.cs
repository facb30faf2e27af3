namespace Fernwick;

/// How the host greets today: with other words than yesterday. Whoever has never been given anything has not been away, either.
public static class DailyGreeting
{
    const int Count = 5;

    public static string TextID =>
        $"greeting.{(Global.Player is { LastObtainedDailyBonusID: > 0 } ? Calendar.LocalDayOf(GameTimeManager.UtcNow) % Count : 0)}";
}

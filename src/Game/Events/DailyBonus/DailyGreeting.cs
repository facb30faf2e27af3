namespace Fernwick;

/// How the host greets today: with other words than yesterday.
public static class DailyGreeting
{
    const int Count = 5;

    public static string TextID => $"greeting.{Calendar.LocalDayOf(GameTimeManager.UtcNow) % Count}";
}

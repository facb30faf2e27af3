namespace Fernwick;

/// The player's age stays on the device, as a day of birth that follows from it.
public static class PlayerAge
{
    /// When the game was made: a computer that shows less has lost its clock.
    static readonly DateTime earliest = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    static DateTime Today => GameTimeManager.UtcNow is var now && now > earliest ? now : earliest;

    public static void SetAge(this LocalSaveManager store, int age) =>
        store.SetLong(LocalSaveManager.Key.BIRTHTIME, Today.AddYears(-Math.Clamp(age, 0, Today.Year - 1)).Ticks);

    /// 0 when it was never set, or on a day that is yet to come.
    public static int GetAge(this LocalSaveManager store)
    {
        var ticks = store.GetLong(LocalSaveManager.Key.BIRTHTIME);
        if (ticks <= 0 || ticks > DateTime.MaxValue.Ticks) return 0;
        DateTime today = Today, birth = GameTimeManager.At(ticks);
        var age = today.Year - birth.Year - ((today.Month, today.Day).CompareTo((birth.Month, birth.Day)) < 0 ? 1 : 0);
        // Who was born since is no stranger to a computer without a clock.
        return Math.Max(age, today == earliest ? 1 : 0);
    }
}

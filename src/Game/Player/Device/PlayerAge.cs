namespace Fernwick;

/// <summary>Saves the player's age, only on this device, as a date of birth.</summary>
public static class PlayerAge
{
    /// <summary>Date of the first version. If a computer shows an earlier date, its clock is wrong.</summary>
    static readonly DateTime _earliest = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    static DateTime Today => GameTimeManager.UtcNow is var now && now > _earliest ? now : _earliest;

    public static void SetAge(this LocalSaveManager store, int age) =>
        store.SetLong(LocalSaveManager.Key.BirthTime, Today.AddYears(-Math.Clamp(age, 0, Today.Year - 1)).Ticks);

    /// <summary>Returns 0 if the age is unknown, or if the date of birth lies in the future.</summary>
    public static int GetAge(this LocalSaveManager store)
    {
        var ticks = store.GetLong(LocalSaveManager.Key.BirthTime);
        if (ticks <= 0 || ticks > DateTime.MaxValue.Ticks) return 0;
        DateTime today = Today, birth = GameTimeManager.At(ticks);
        var age = today.Year - birth.Year - ((today.Month, today.Day).CompareTo((birth.Month, birth.Day)) < 0 ? 1 : 0);
        // If the clock is wrong, the date of birth may seem to lie in the future. Return 1 then, because 0 would mean an unknown age.
        return Math.Max(age, today == _earliest ? 1 : 0);
    }
}

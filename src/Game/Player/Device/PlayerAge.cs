namespace Fernwick;

/// The player's age stays on the device, as a day of birth that follows from it.
public static class PlayerAge
{
    public static void SetAge(this LocalSaveManager store, int age) =>
        store.SetLong(LocalSaveManager.Key.BIRTHTIME, GameTimeManager.UtcNow.AddYears(-Math.Clamp(age, 0, GameTimeManager.UtcNow.Year - 1)).Ticks);

    /// 0 when it was never set.
    public static int GetAge(this LocalSaveManager store)
    {
        var ticks = store.GetLong(LocalSaveManager.Key.BIRTHTIME);
        if (ticks <= 0 || ticks > DateTime.MaxValue.Ticks) return 0;
        DateTime now = GameTimeManager.UtcNow, birth = GameTimeManager.At(ticks);
        return now.Year - birth.Year - ((now.Month, now.Day).CompareTo((birth.Month, birth.Day)) < 0 ? 1 : 0);
    }
}

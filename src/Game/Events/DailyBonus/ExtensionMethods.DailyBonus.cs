namespace Fernwick;

/// One for each day on the player's calendar, wherever the player is.
public static partial class ExtensionMethods
{
    public static bool CanObtainDailyBonus(this ServerUserInfo player, DateTime utcNow) => player.Record.CanObtainDailyBonus(utcNow);

    public static bool CanObtainDailyBonus(this ServerUserData record, DateTime utcNow)
    {
        if (!record.IsOpenContents(ContentsOpenType.DailyBonus)) return false;
        if (record.lastObtainedDailyBonusTimeTicks < 1) return true;
        // Older records know only the moment.
        var lastDay = record.lastDailyBonusDay > 0
            ? record.lastDailyBonusDay
            : NetworkCommon.LocalDayOf(GameTimeManager.At(record.lastObtainedDailyBonusTimeTicks));
        return lastDay < NetworkCommon.LocalDayOf(utcNow);
    }
}

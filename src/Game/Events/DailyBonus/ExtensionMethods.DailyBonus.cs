namespace Fernwick;

/// One for each day on the player's calendar, wherever the player is.
public static partial class ExtensionMethods
{
    public static bool CanObtainDailyBonus(this ServerUserData record, DateTime utcNow) =>
        record.IsOpenContents(ContentsOpenType.DailyBonus) && IsNewDay(record.lastDailyBonusDay, record.lastObtainedDailyBonusTimeTicks, utcNow);

    public static bool CanObtainDailyBonus(this ServerUserInfo player, DateTime utcNow) =>
        player.IsOpenContents(ContentsOpenType.DailyBonus) && IsNewDay(player.LastDailyBonusDay, player.LastObtainedDailyBonusTimeTicks, utcNow);

    /// Older records know only the moment.
    static bool IsNewDay(int lastDay, long lastTicks, DateTime utcNow) =>
        lastTicks < 1 || (lastDay > 0 ? lastDay : NetworkCommon.LocalDayOf(GameTimeManager.At(lastTicks))) < NetworkCommon.LocalDayOf(utcNow);
}

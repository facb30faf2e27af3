namespace Fernwick;

/// One for each day on the player's calendar, wherever the player is.
public static partial class ExtensionMethods
{
    public static bool CanObtainDailyBonus(this ServerUserInfo player, DateTime utcNow) => player.Record.CanObtainDailyBonus(utcNow);

    /// Older records know only the moment.
    public static bool CanObtainDailyBonus(this ServerUserData record, DateTime utcNow) =>
        record.IsOpenContents(ContentsOpenType.DailyBonus) && (record.lastObtainedDailyBonusTimeTicks < 1
        || (record.lastDailyBonusDay > 0
        ? record.lastDailyBonusDay
        : NetworkCommon.LocalDayOf(GameTimeManager.At(record.lastObtainedDailyBonusTimeTicks))) < NetworkCommon.LocalDayOf(utcNow));
}

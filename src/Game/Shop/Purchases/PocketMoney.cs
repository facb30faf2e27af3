namespace Fernwick;

/// <summary>Play money of the fair, with which players pay in the shop. They get a little each week, and can neither buy nor win any.
/// Amounts are in cents.</summary>
public static class PocketMoney
{
    static int OfWeek => ConstDataManager.I.Data.pocketMoneyPerWeek;
    static int Most => ConstDataManager.I.Data.pocketMoneyMax;

    /// <summary>Returns whether the player has yet to get the pocket money of this week. While the clock is set back, no week is new.</summary>
    public static bool IsDue(PlayerRecord record, DateTime now) =>
        !record.IsAbusingState() && WeekOf(Calendar.LocalDayOf(now)) > WeekOf(record.lastPocketMoneyDay);

    /// <summary>Days are counted from a Monday.</summary>
    static int WeekOf(int day) => day / 7;

    /// <summary>Gives the pocket money of this week, and returns how much it was.
    /// Weeks without a visit bring nothing, and what exceeds the maximum is lost.</summary>
    public static int Give(PlayerRecord record, DateTime now)
    {
        if (!IsDue(record, now)) return 0;
        var given = Math.Clamp(Most - record.pocketMoney, 0, OfWeek);
        (record.pocketMoney, record.lastPocketMoneyDay) = (record.pocketMoney + given, Calendar.LocalDayOf(now));
        PlayerRecord.NoteDay(record.pocketMoneyDays, record.lastPocketMoneyDay);
        return given;
    }

    public static bool Pay(PlayerRecord record, InAppPurchaseData product)
    {
        var price = (int)(product.Price * 100);
        if (price <= 0 || price > record.pocketMoney) return false;
        record.pocketMoney -= price;
        return true;
    }

    public static string Write(int cents) => StringDataManager.I.GetString("shop.price", cents / 100m);

    /// <summary>Returns a text that says when the next pocket money comes, or that there is no room for it.</summary>
    public static string GetOutlook(int have) => StringDataManager.I.GetString(have + OfWeek > Most ? "pocket_money.full" : "pocket_money.note");

    public static int CountWeeks(int missing) => (missing + OfWeek - 1) / OfWeek;
}

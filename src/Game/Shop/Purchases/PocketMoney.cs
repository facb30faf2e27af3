namespace Fernwick;

/// The shop takes play money of the fair. A little of it comes each week, in cents, and nobody can buy or win any.
public static class PocketMoney
{
    static int OfWeek => ConstDataManager.I.Data.pocketMoneyPerWeek;
    static int Most => ConstDataManager.I.Data.pocketMoneyMax;

    /// Whether this week of the player's calendar has brought none yet. While the clock is set back, no week is new.
    public static bool IsDue(PlayerRecord record, DateTime now) =>
        !record.IsAbusingState() && WeekOf(Calendar.LocalDayOf(now)) > WeekOf(record.lastPocketMoneyDay);

    /// Days are counted from a Monday.
    static int WeekOf(int day) => day / 7;

    /// Weeks without a visit bring nothing, and what doesn't fit into the pouch is not given. Answers how much it was.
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

    /// Where it comes from, as long as there is room for more.
    public static string GetOutlook(int have) => StringDataManager.I.GetString(have + OfWeek > Most ? "pocket_money.full" : "pocket_money.note");

    public static int CountWeeks(int missing) => (missing + OfWeek - 1) / OfWeek;
}

namespace Fernwick;

/// Opens the calendar with the daily bonus when the player comes into the fair. Players who always go on to the next level get the bonus without the
/// calendar, after some arrivals.
public sealed class DailyBonusStep : ALobbyStep
{
    /// Added to the arrivals that the bonus has waited, so that no other prize comes before it.
    const int HeadStart = 100;

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!player.CanObtainDailyBonus(GameTimeManager.UtcNow)) yield break;
        // Everybody sees the calendar once, because it promises the next bonuses.
        var isFirst = player.LastObtainedDailyBonusID == 0;
        if (isFirst) yield return new(AnnouncementKind.Opening, static () => Show(PopupID.DailyBonus));
        // If the day begins while the player stays in the fair, the bonus still comes before the results of the night.
        else yield return new(Visit.Coming == Coming.Start ? AnnouncementKind.Result : AnnouncementKind.Prize,
            static () => Show(PopupID.DailyBonus)) { ArrivalsWaited = HeadStart };
        if (!isFirst) yield return HandOver(static () => UIDailyBonus.Claim(static () => { }), Picture.Get("icons/daily_bonus")) with
            { Patience = ArrivalRules.LongWait };
    }
}

namespace Fernwick;

/// <summary>Opens the calendar with the daily bonus when the player comes into the fair. Players who always go on to the next level get the bonus
/// without the calendar, after some arrivals.</summary>
public sealed class DailyBonusStep : ALobbyStep
{
    /// <summary>Value added to `Announcement.ArrivalsWaited` of the bonus, so that the bonus comes before all other prizes.</summary>
    const int HeadStart = 100;

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!player.CanObtainDailyBonus(GameTimeManager.UtcNow)) yield break;
        // Everybody sees the calendar once, because it promises the next bonuses.
        var isFirst = player.LastObtainedDailyBonusID == 0;
        if (isFirst) yield return new(AnnouncementKind.Opening, static () => Show(PopupID.DailyBonus));
        // If midnight passes while the player stays at the fair, the bonus counts as a `Result`, so that it comes before the results of contests.
        else yield return new(Visit.Coming == Coming.Start ? AnnouncementKind.Result : AnnouncementKind.Prize,
            static () => Show(PopupID.DailyBonus)) { ArrivalsWaited = HeadStart };
        if (!isFirst) yield return HandOver(static () => UIDailyBonus.Claim(static () => { }), Picture.Get("icons/daily_bonus")) with
            { Patience = ArrivalRules.LongWait };
    }
}

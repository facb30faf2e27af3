namespace Fernwick;

/// The present of the day opens by itself the first time that the player comes home. It flies to players who always go on, after some levels.
public sealed class DailyBonusStep : ALobbyStep
{
    /// Arrivals at which the calendar may still open.
    const int ArrivalsBeforeFlight = 4;

    /// Arrivals: no other prize comes before it.
    const int HeadStart = 100;

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!player.CanObtainDailyBonus(GameTimeManager.UtcNow)) yield break;
        // The calendar promises more: everybody sees it once.
        var isFirst = player.LastObtainedDailyBonusID == 0;
        if (isFirst) yield return new(AnnouncementKind.Opening, static () => Show(PopupID.DailyBonus));
        else yield return new(AnnouncementKind.Prize, static () => Show(PopupID.DailyBonus)) { ArrivalsWaited = HeadStart };
        if (!isFirst) yield return HandOver(static () => UIDailyBonus.Claim(static () => { }), Picture.Get("icons/daily_bonus")) with
            { Patience = ArrivalsBeforeFlight };
    }
}

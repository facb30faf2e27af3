namespace Fernwick;

/// <summary>On their second and third day, new players find a present at the fair that was put up overnight:
/// the next small thing that they could buy for coins.</summary>
public sealed class OvernightPresentEvent : AFairEvent
{
    public override void OnNewPlayer(PlayerRecord record, DateTime now) => record.overnightPresentDays = [Calendar.LocalDayOf(now)];

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock) =>
        record.overnightPresentDays = record.overnightPresentDays.ConvertAll(day => Math.Min(day, clock.DayBefore + 1));
}

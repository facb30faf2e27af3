namespace Fernwick;

/// <summary>Brings presents to an unfinished island on each new day. Presents wait beside the board.
/// As long as one from an earlier day is waiting, a new day brings none.</summary>
public sealed class IslandGiftEvent : AFairEvent
{
    public override void OnTimePassed(PlayerRecord record, FairMoment moment) => IslandGift.BringForNewDay(record, moment.Now);

    public override void OnClockSetBack(PlayerRecord record, long now)
    {
        if (!record.WasSetBack) record.islandGiftDay = PlayerRecord.CountForToday(record.islandGiftDays, record.islandGiftDay, now);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock) =>
        record.islandGiftDay = PlayerRecord.BringBackDays(record.islandGiftDays, record.islandGiftDay, clock.DayBefore + 1, 1);
}

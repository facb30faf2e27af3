namespace Fernwick;

/// On their second and third day, newcomers find something at the fair that was put up while they were away: the next of the small things that coins
/// would buy.
public sealed class OvernightPresentEvent : AFairEvent
{
    public override void OnNewPlayer(PlayerRecord record, DateTime now) => record.overnightPresentDays = [Calendar.LocalDayOf(now)];

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock) =>
        record.overnightPresentDays = record.overnightPresentDays.ConvertAll(day => Math.Min(day, clock.DayBefore + 1));
}

public static class OvernightPresent
{
    const int Nights = 2;

    /// What is put up now, if it is a new day for a newcomer.
    public static ContentsEventData? Find(PlayerRecord record, DateTime utcNow) =>
        IsAhead(record) && record.overnightPresentDays[^1] < Calendar.LocalDayOf(utcNow) && !record.IsAbusingState() ? FindNext(record) : null;

    /// One of the next mornings brings another.
    public static bool IsAhead(PlayerRecord record) => record.overnightPresentDays.Count is > 0 and <= Nights && FindNext(record) is not null;

    static ContentsEventData? FindNext(PlayerRecord record) =>
        Array.Find(DataManager.I.GetAllContentEventDatas(), row => row.IsSmall && !SeasonRules.IsFinished(record, row));

    /// The host's word on what has come since then, if it was a present.
    public static string? GetWords(PlayerRecord record, PlayerRecord before) => record.overnightPresentDays.Count > before.overnightPresentDays.Count
        ? StringDataManager.I.GetString($"gallery.overnight.{before.overnightPresentDays.Count - 1}") : null;
}

public sealed partial class PlayerRecord
{
    /// The first day of a newcomer, and those on which something was put up for them. None of who was there before this began.
    [Field(2120)] public List<int> overnightPresentDays = [];
}

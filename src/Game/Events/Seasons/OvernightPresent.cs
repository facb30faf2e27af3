namespace Fernwick;

public static class OvernightPresent
{
    const int Nights = 2;

    /// <summary>Returns the present of this day, or null.</summary>
    public static ContentsEventData? Find(PlayerRecord record, DateTime utcNow) =>
        IsAhead(record) && record.overnightPresentDays[^1] < Calendar.LocalDayOf(utcNow) && !record.IsAbusingState() ? FindNext(record) : null;

    /// <summary>True if one of the next mornings brings a present.</summary>
    public static bool IsAhead(PlayerRecord record) => record.overnightPresentDays.Count is > 0 and <= Nights && FindNext(record) is not null;

    static ContentsEventData? FindNext(PlayerRecord record) =>
        Array.Find(DataManager.I.GetAllContentEventDatas(), row => row.IsSmall && !SeasonRules.IsFinished(record, row));

    /// <summary>Returns the host's words about a present that is new since `before`, or null.</summary>
    public static string? GetWords(PlayerRecord record, PlayerRecord before) => record.overnightPresentDays.Count > before.overnightPresentDays.Count
        ? StringDataManager.I.GetString($"gallery.overnight.{before.overnightPresentDays.Count - 1}") : null;
}

public sealed partial class PlayerRecord
{
    /// <summary>The player's first day, and the days with a present. Empty for players who began before the game had these presents.</summary>
    [Field(2120)] public List<int> overnightPresentDays = [];
}

namespace Fernwick;

/// Things that are in force for a time, at most one of each type.
public sealed partial class PlayerRecord
{
    public sealed class TimeBasedItemData
    {
        [Field(0)] public TimeBasedItemType itemType;

        /// When it ends.
        [Field(1)] public long ticks;
    }

    public void AddTimeBasedItem(TimeBasedItemType type, long seconds) => AddTimeBasedItem(GameTimeManager.UtcNow, type, seconds);

    /// One that is in force lasts longer; one that has ended begins anew.
    public void AddTimeBasedItem(DateTime now, TimeBasedItemType type, long seconds)
    {
        var start = Math.Max(GetTickOfTimeBasedItem(type), now.Ticks);
        var longest = (DateTime.MaxValue.Ticks - start) / TimeSpan.TicksPerSecond;
        SetTimeBasedData(type, start + Math.Min(seconds, longest) * TimeSpan.TicksPerSecond);
    }

    public void SetTimeBasedData(TimeBasedItemType type, long ticks)
    {
        if (GetTimeBasedItemData(type) is { } item) item.ticks = ticks;
        else (timeBasedDataList ??= []).Add(new() { itemType = type, ticks = ticks });
    }

    /// Counters ask in every frame.
    public TimeBasedItemData? GetTimeBasedItemData(TimeBasedItemType type)
    {
        if (timeBasedDataList is not null) foreach (var item in timeBasedDataList) if (item.itemType == type) return item;
        return null;
    }

    public long GetTickOfTimeBasedItem(TimeBasedItemType type) => GetTimeBasedItemData(type)?.ticks ?? 0;

    public bool IsActivatedTimeBasedItem(TimeBasedItemType type, long utcTicks) => GetTimeBasedItemData(type) is { } item && utcTicks < item.ticks;

    public void RemoveTimeBaseItem(TimeBasedItemType type) => timeBasedDataList?.Remove(item => item.itemType == type);
    public void ResetAllTimeBaseItem() => timeBasedDataList?.Clear();
}

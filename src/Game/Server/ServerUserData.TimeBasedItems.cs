namespace Fernwick;

/// Things that are in force for a time, at most one of each type.
public sealed partial class ServerUserData
{
    public sealed class TimeBasedItemData
    {
        [FireStoreField(0)] public TimeBasedItemType itemType;

        /// When it ends.
        [FireStoreField(1)] public long tick;
    }

    public void AddTimeBasedItem(TimeBasedItemType type, long seconds) => AddTimeBasedItem(GameTimeManager.UtcNow, type, seconds);

    /// One that is in force lasts longer; one that has ended begins anew.
    public void AddTimeBasedItem(DateTime now, TimeBasedItemType type, long seconds)
    {
        var start = Math.Max(GetTickOfTimeBasedItem(type), now.Ticks);
        var longest = (DateTime.MaxValue.Ticks - start) / TimeSpan.TicksPerSecond;
        SetTimeBasedData(type, start + Math.Min(seconds, longest) * TimeSpan.TicksPerSecond);
    }

    public void SetTimeBasedData(TimeBasedItemType type, long tick)
    {
        if (GetTimeBasedItemData(type) is { } item) item.tick = tick;
        else (timeBasedDataList ??= []).Add(new() { itemType = type, tick = tick });
    }

    public TimeBasedItemData? GetTimeBasedItemData(TimeBasedItemType type) => timeBasedDataList?.Find(item => item.itemType == type);
    public long GetTickOfTimeBasedItem(TimeBasedItemType type) => GetTimeBasedItemData(type)?.tick ?? 0;

    /// Whoever sets the clock back gets nothing out of it: what has once ended stays ended.
    public bool IsActivatedTimeBasedItem(TimeBasedItemType type, long utcTicks)
    {
        if (IsAbusingState() || GetTimeBasedItemData(type) is not { } item) return false;
        return lastFureTimeTick <= item.tick && utcTicks < item.tick;
    }

    public void RemoveTimeBaseItem(TimeBasedItemType type) => timeBasedDataList?.Remove(item => item.itemType == type);
    public void ResetAllTimeBaseItem() => timeBasedDataList?.Clear();
}

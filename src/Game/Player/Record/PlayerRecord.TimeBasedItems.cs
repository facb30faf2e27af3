namespace Fernwick;

/// Things that are in force for a time, at most one of each type. That time runs only while a level is played: whoever looks around at the fair,
/// builds on the island or is away loses nothing of it. Free bingo boards are of use at the fair, so theirs runs there, too. Nobody is hurried: a
/// level takes a minute at most, however long it is thought over, and nothing while the game explains something.
public sealed partial class PlayerRecord
{
    public sealed class TimeBasedItemData
    {
        [Field(0)] public TimeBasedItemType itemType;

        /// When it ends, if a level is played from the last protocol on.
        [Field(1)] public long ticks;
    }

    public void AddTimeBasedItem(TimeBasedItemType type, long seconds) => AddTimeBasedItem(GameTimeManager.UtcNow, type, seconds);

    /// One that is in force lasts longer; one that has ended begins anew.
    public void AddTimeBasedItem(DateTime now, TimeBasedItemType type, long seconds)
    {
        var start = Math.Max(GetTickOfTimeBasedItem(type), TimeFor(type, now.Ticks));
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

    public bool IsActivatedTimeBasedItem(TimeBasedItemType type, long utcTicks) =>
        GetTimeBasedItemData(type) is { } item && TimeFor(type, utcTicks) < item.ticks;

    /// How much there is of it.
    public long GetTimeLeft(TimeBasedItemType type) =>
        Math.Max(0, GetTickOfTimeBasedItem(type) - TimeFor(type, Math.Max(GameTimeManager.UtcNow.Ticks, lastClockTicks)));

    /// While it isn't used, it stands where the last protocol has seen it, which moves its end on with the time.
    long TimeFor(TimeBasedItemType type, long utcTicks) =>
        lastClockTicks <= 0 || utcTicks <= lastClockTicks ? utcTicks : lastClockTicks + GetUse(type, GetPlayed(utcTicks));

    /// For how long the player has gone on since the last protocol.
    long GetPlayed(long utcTicks) => Math.Max(0, utcTicks - lastClockTicks - GameTimeManager.GetExplained(lastClockTicks));

    const long MostInLevel = TimeSpan.TicksPerMinute;

    /// How much of it goes while the player goes on for so long.
    long GetUse(TimeBasedItemType type, long played) => !IsUsed(type) ? 0 : !isPlaying ? played
        : Math.Min(levelTicks + played, MostInLevel) - Math.Min(levelTicks, MostInLevel);

    public long LevelTicksNow => levelTicks + (isPlaying ? GetPlayed(GameTimeManager.UtcNow.Ticks) : 0);

    /// The game has ended in a level before any protocol could tell for how long it was played.
    public void MakeUpForLevel(long playedTicks)
    {
        var missing = playedTicks - levelTicks;
        if (missing <= 0) return;
        foreach (var item in timeBasedDataList ?? []) if (item.ticks > lastClockTicks) item.ticks -= GetUse(item.itemType, missing);
        levelTicks = playedTicks;
    }

    /// Levels take none of it that cost something else, count double by a winning streak anyway, or have no power-ups yet.
    bool IsUsed(TimeBasedItemType type) => type switch
    {
        TimeBasedItemType.FreeBingoRefresh => IsOpenContents(ContentsOpenType.Bingo),
        TimeBasedItemType.HotTime => isPlaying && !IsDoubledByStreak(lastPlayedLevelCategoryID),
        TimeBasedItemType.PrePlayBoosterLine or TimeBasedItemType.PrePlayBoosterArea or TimeBasedItemType.PrePlayBoosterColor =>
            isPlaying && IsOpenContents(ContentsOpenType.PrePlayBooster),
        TimeBasedItemType.Heart => isPlaying && !LevelCosts(CurrencyType.Ticket),
        TimeBasedItemType.Ticket => isPlaying && LevelCosts(CurrencyType.Ticket),
        _ => isPlaying,
    };

    bool LevelCosts(CurrencyType fare) => DataManager.I.GetLevelCategoryData(lastPlayedLevelCategoryID)?.consumeCurrencyType == fare;

    bool IsDoubledByStreak(int levelCategoryID) => DataManager.I.GetLevelCategoryData(levelCategoryID) is { useWinningStreak: true }
        && DataManager.I.GetRewardRateOfStreak(this.GetWinStreakCountForData(levelCategoryID)) >= Constants.hotTimeRewardRate;

    /// A full streak counts as much as double time, and both at once no more. Behind the last level a streak doubles nothing.
    public bool IsRoadDoubledByStreak => IsDoubledByStreak(LevelCategory.MAIN) && !IsOverAllLevel(useReleaseLevel);

    public void RemoveTimeBaseItem(TimeBasedItemType type) => timeBasedDataList?.Remove(item => item.itemType == type);
    public void ResetAllTimeBaseItem() => timeBasedDataList?.Clear();
}

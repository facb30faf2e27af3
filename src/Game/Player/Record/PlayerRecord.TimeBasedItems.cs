namespace Fernwick;

/// <summary>Items that are active for a time, at most one of each type. Their time runs only while a level is played, at most a minute for each
/// level, and never while the game explains something: nobody has to hurry.
/// Free bingo boards are used at the fair, so their time runs there, too.</summary>
public sealed partial class PlayerRecord
{
    public sealed class TimeBasedItemData
    {
        [Field(0)] public TimeBasedItemType itemType;

        /// <summary>UTC ticks at which the item ends if it is used without a break from the last protocol on.</summary>
        [Field(1)] public long ticks;
    }

    public void AddTimeBasedItem(TimeBasedItemType type, long seconds) => AddTimeBasedItem(GameTimeManager.UtcNow, type, seconds);

    /// <summary>Extends an active item, or starts one that has ended.</summary>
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

    /// <summary>Called in every frame: a loop needs no memory, a lambda would.</summary>
    public TimeBasedItemData? GetTimeBasedItemData(TimeBasedItemType type)
    {
        if (timeBasedDataList is not null) foreach (var item in timeBasedDataList) if (item.itemType == type) return item;
        return null;
    }

    public long GetTickOfTimeBasedItem(TimeBasedItemType type) => GetTimeBasedItemData(type)?.ticks ?? 0;

    public bool IsActivatedTimeBasedItem(TimeBasedItemType type, long utcTicks) =>
        GetTimeBasedItemData(type) is { } item && TimeFor(type, utcTicks) < item.ticks;

    /// <summary>Returns the ticks that are left.</summary>
    public long GetTimeLeft(TimeBasedItemType type) =>
        Math.Max(0, GetTickOfTimeBasedItem(type) - TimeFor(type, Math.Max(GameTimeManager.UtcNow.Ticks, lastClockTicks)));

    /// <summary>Returns the time to compare with the item's end. This time stands still while the item isn't used;
    /// the next protocol moves the end instead.</summary>
    long TimeFor(TimeBasedItemType type, long utcTicks) =>
        lastClockTicks <= 0 || utcTicks <= lastClockTicks ? utcTicks : lastClockTicks + GetUse(type, GetPlayed(utcTicks));

    /// <summary>Returns the ticks that the player has played since the last protocol, without the time spent on explanations.</summary>
    long GetPlayed(long utcTicks) => Math.Max(0, utcTicks - lastClockTicks - GameTimeManager.GetExplained(lastClockTicks));

    const long MostInLevel = TimeSpan.TicksPerMinute;

    /// <summary>Returns how much of the item is used up while the player plays for `played` ticks.</summary>
    long GetUse(TimeBasedItemType type, long played) => !IsUsed(type) ? 0 : !isPlaying ? played
        : Math.Min(levelTicks + played, MostInLevel) - Math.Min(levelTicks, MostInLevel);

    public long LevelTicksNow => levelTicks + (isPlaying ? GetPlayed(GameTimeManager.UtcNow.Ticks) : 0);

    /// <summary>Called if the game has ended within a level, before a protocol could count the time. `playedTicks`: time in this level.</summary>
    public void CountMissedTime(long playedTicks)
    {
        var missing = playedTicks - levelTicks;
        if (missing <= 0) return;
        foreach (var item in timeBasedDataList ?? []) if (item.ticks > lastClockTicks) item.ticks -= GetUse(item.itemType, missing);
        levelTicks = playedTicks;
    }

    /// <summary>Returns whether the item's time runs now. During a level, the time stands still if the item is of no use: the level has another
    /// price, counts double by a winning streak anyway, or comes before power-ups are open.</summary>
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

    /// <summary>True if a winning streak doubles the main levels. Double time brings nothing then, because no level is doubled twice.</summary>
    public bool IsRoadDoubledByStreak => IsDoubledByStreak(LevelCategory.Main) && !IsOverAllLevel(useReleaseLevel);

    public void RemoveTimeBaseItem(TimeBasedItemType type) => timeBasedDataList?.Remove(item => item.itemType == type);
    public void ResetAllTimeBaseItem() => timeBasedDataList?.Clear();
}

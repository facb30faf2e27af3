namespace Fernwick;

/// <summary>A bonus for each day of the player's own calendar, in local time.</summary>
public static class DailyBonusRules
{
    /// <summary>Days on one sheet of the calendar.</summary>
    public const int DaysOfWeek = 7;

    /// <summary>Pays the bonus of this day. Returns null if it was collected before.</summary>
    public static GameRewardData? CheckObtainDailyBonusReward(PlayerRecord record, DateTime utcNow) =>
        record.CanObtainDailyBonus(utcNow) ? ObtainDailyBonusReward(record, utcNow) : null;

    /// <summary>Pays the next bonus. After the last bonus of the table, the first one follows again.</summary>
    public static GameRewardData? ObtainDailyBonusReward(PlayerRecord record, DateTime utcNow)
    {
        var rows = DataManager.I.GetDatas<DailyBonusData>();
        if (rows.Length == 0) return null;
        var index = GetNextDailyBonusIndex(record.lastObtainedDailyBonusID);
        var row = rows[index];
        (record.lastObtainedDailyBonusID, record.lastObtainedDailyBonusTicks, record.lastDailyBonusDay) =
            (row.ID, utcNow.Ticks, Calendar.LocalDayOf(utcNow));
        PlayerRecord.NoteDay(record.dailyBonusDays, record.lastDailyBonusDay);
        var reward = GetRewardFor(row, GameTimeManager.ToLocal(utcNow));
        record.ApplyRewardData(reward, false);
        var next = (index + 1) % rows.Length;
        if (next % DaysOfWeek == 0) record.LayOutPrizes(rows.Skip(next).Take(DaysOfWeek).Select(static day => day.rewardID));
        return reward;
    }

    /// <summary>Returns the index of the next bonus. It is the first one if no row has this ID.</summary>
    public static int GetNextDailyBonusIndex(int lastID) =>
        DataManager.I.GetDatas<DailyBonusData>() is { Length: > 0 } rows
            ? (Array.FindIndex(rows, row => row.ID == lastID) + 1) % rows.Length : 0;

    /// <summary>Returns the next bonus, which is today's or tomorrow's.</summary>
    public static GameRewardData? GetNextReward(PlayerView player) =>
        DataManager.I.GetDatas<DailyBonusData>() is { Length: > 0 } rows
            ? GetRewardFor(rows[GetNextDailyBonusIndex(player.LastObtainedDailyBonusID)],
                GameTimeManager.Now.AddDays(player.CanObtainDailyBonus(GameTimeManager.UtcNow) ? 0 : 1)) : null;

    /// <summary>Returns the reward for this day. On a holiday it is larger.</summary>
    static GameRewardData? GetRewardFor(DailyBonusData row, DateTime day)
    {
        var reward = DataManager.I.GetRewardData(row.rewardID);
        return DailyHello.FindFeast(day) is null || DataManager.I.GetRewardData(ConstDataManager.I.Data.feastRewardID) is not { } more
            ? reward : reward?.CloneWithCombine(more);
    }

    /// <summary>Returns a bonus with the parts of a picture that it will bring. `ahead`: copy of the player's record that has got all earlier
    /// bonuses; it gets these parts, too.</summary>
    public static GameRewardData? WithPictureParts(GameRewardData? reward, PlayerRecord ahead)
    {
        if (reward is not { pictureParts: > 0 and var parts }) return reward;
        ahead.ApplyRewardData(new() { pictureParts = parts }, false);
        reward = reward.CloneWithCombine(ahead.Paid[^1].Given);
        reward.pictureParts = 0;
        return reward;
    }

    /// <summary>True if the bonus stays in a closed box until it is collected:
    /// the last one of each week, and from the second week on also the one in the middle.</summary>
    public static bool IsInBox(int index) => index % DaysOfWeek == DaysOfWeek - 1 || index >= DaysOfWeek && index % DaysOfWeek == DaysOfWeek / 2;

    /// <summary>Returns when the player's next day begins, in UTC ticks.</summary>
    public static long GetNextDayTicks() => Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.Now).Ticks;

    public static bool CanObtainDailyBonus(this PlayerView player, DateTime utcNow) => player.Record.CanObtainDailyBonus(utcNow);

    public static bool CanObtainDailyBonus(this PlayerRecord record, DateTime utcNow)
    {
        if (!record.IsOpenContents(ContentsOpenType.DailyBonus) || record.IsAbusingState()) return false;
        if (record.lastObtainedDailyBonusTicks < 1) return true;
        // Older records have only the time, and not the day.
        var lastDay = record.lastDailyBonusDay > 0
            ? record.lastDailyBonusDay
            : Calendar.LocalDayOf(GameTimeManager.At(record.lastObtainedDailyBonusTicks));
        return lastDay < Calendar.LocalDayOf(utcNow);
    }
}

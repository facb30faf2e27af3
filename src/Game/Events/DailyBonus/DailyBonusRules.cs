namespace Fernwick;

/// A bonus for each day on the player's calendar, wherever the player is.
public static class DailyBonusRules
{
    /// Each has a sheet of its own.
    public const int DaysOfWeek = 7;

    /// None for a day that has had its bonus.
    public static GameRewardData? CheckObtainDailyBonusReward(PlayerRecord record, DateTime utcNow) =>
        record.CanObtainDailyBonus(utcNow) ? ObtainDailyBonusReward(record, utcNow) : null;

    /// After the last bonus comes the first again.
    public static GameRewardData? ObtainDailyBonusReward(PlayerRecord record, DateTime utcNow)
    {
        var rows = DataManager.I.GetDatas<DailyBonusData>(DataManager.Key.DailyBonusData);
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

    /// The first one after an ID that no row has.
    public static int GetNextDailyBonusIndex(int lastID) =>
        DataManager.I.GetDatas<DailyBonusData>(DataManager.Key.DailyBonusData) is { Length: > 0 } rows
            ? (Array.FindIndex(rows, row => row.ID == lastID) + 1) % rows.Length : 0;

    /// What is taken next, today or tomorrow.
    public static GameRewardData? GetNextReward(PlayerView player) =>
        DataManager.I.GetDatas<DailyBonusData>(DataManager.Key.DailyBonusData) is { Length: > 0 } rows
            ? GetRewardFor(rows[GetNextDailyBonusIndex(player.LastObtainedDailyBonusID)],
                GameTimeManager.Now.AddDays(player.CanObtainDailyBonus(GameTimeManager.UtcNow) ? 0 : 1)) : null;

    /// A feast brings something more.
    static GameRewardData? GetRewardFor(DailyBonusData row, DateTime day)
    {
        var reward = DataManager.I.GetRewardData(row.rewardID);
        return DailyHello.FindFeast(day) is null || DataManager.I.GetRewardData(ConstDataManager.I.Data.feastRewardID) is not { } more
            ? reward : reward?.CloneWithCombine(more);
    }

    /// The last one of a week is a surprise, and from the second week on that in the middle, too: its box stays closed until it is taken.
    public static bool IsInBox(int index) => index % DaysOfWeek == DaysOfWeek - 1 || index >= DaysOfWeek && index % DaysOfWeek == DaysOfWeek / 2;

    /// When the next day begins for the player, in UTC.
    public static long GetNextDayTicks() => Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.Now).Ticks;

    public static bool CanObtainDailyBonus(this PlayerView player, DateTime utcNow) => player.Record.CanObtainDailyBonus(utcNow);

    public static bool CanObtainDailyBonus(this PlayerRecord record, DateTime utcNow)
    {
        if (!record.IsOpenContents(ContentsOpenType.DailyBonus) || record.IsAbusingState()) return false;
        if (record.lastObtainedDailyBonusTicks < 1) return true;
        // Older records know only the moment.
        var lastDay = record.lastDailyBonusDay > 0
            ? record.lastDailyBonusDay
            : Calendar.LocalDayOf(GameTimeManager.At(record.lastObtainedDailyBonusTicks));
        return lastDay < Calendar.LocalDayOf(utcNow);
    }
}

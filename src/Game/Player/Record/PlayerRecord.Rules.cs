namespace Fernwick;

public sealed partial class PlayerRecord
{
    static readonly TimeSpan _clockTolerance = TimeSpan.FromSeconds(59);

    /// <summary>True while the clock is set back to an earlier day. The fair then offers nothing new, and wins don't count for events. If the clock
    /// was set back within the same day, this is true only until the next protocol.</summary>
    public bool IsAbusingState() => IsSetBack(lastClockTicks)
        || WasSetBack && Calendar.IsEarlierDateInLocalTime(GameTimeManager.UtcNow, GameTimeManager.At(leapFromTicks));

    /// <summary>True if the clock shows less than `seen`, a time that it has shown before.</summary>
    internal static bool IsSetBack(long seen) => IsSetBack(seen, GameTimeManager.UtcNow.Ticks);
    internal static bool IsSetBack(long seen, long now) => seen > now && seen - now > _clockTolerance.Ticks;

    /// <summary>Remembers the latest time that the clock has shown. An earlier time is accepted after a day, or at once if a server confirms it. If
    /// the clock was set back, an hour of play is needed, too: somebody could skip the day by setting the clock again.</summary>
    public void NoteTime(long ticks)
    {
        if (!IsSetBack(lastFutureTicks, ticks))
        {
            (lastFutureTicks, clockSetBackTicks) = (Math.Max(lastFutureTicks, ticks), 0);
            return;
        }
        if (clockSetBackTicks == 0 || ticks < clockSetBackTicks) clockSetBackTicks = ticks;
        var hasLasted = ticks - clockSetBackTicks >= TimeSpan.TicksPerDay && (!WasSetBack || playedBackTicks >= TimeSpan.TicksPerHour);
        if (hasLasted || GameTimeManager.IsConfirmed(ticks)) AcceptClock(ticks);
    }

    /// <summary>Accepts a clock that shows less than before. Times in the record that now lie in the future become yesterday.</summary>
    public void AcceptClock(long ticks)
    {
        var clock = new ClockPutRight(ticks);
        (lastFutureTicks, clockSetBackTicks) = (ticks, 0);
        if (leapFromTicks > ticks) leapFromTicks = leapToTicks = 0;
        var today = clock.DayBefore + 1;
        (lastDailyBonusDay, lastPocketMoneyDay) =
            (BringBackDays(dailyBonusDays, lastDailyBonusDay, today, 1), BringBackDays(pocketMoneyDays, lastPocketMoneyDay, today, 7));
        clock.BringBack(ref lastSaveTicks);
        clock.BringBack(ref lastPurchasedIAPTicks);
        clock.BringBack(ref lastObtainedDailyBonusTicks);
        clock.BringBack(ref lastObtainedLobbyAdRewardTicks);
        clock.BringBack(ref lastPurchasedEnergyTicks);
        foreach (var spawner in mergeData.spawnerUserDataList) clock.BringBack(ref spawner.spawnCooltimeEndTicks);
        foreach (var element in mergeData.mergeBaseElementDataList) if (element.IsWaiting(ticks)) element.UnlockTime = clock.Yesterday;
        FairEvents.PutClockRight(this, clock);
    }

    internal static void NoteDay(List<int> days, int day)
    {
        const int Kept = 7;
        days.Add(day);
        if (days.Count > Kept) days.RemoveRange(0, days.Count - Kept);
    }

    /// <summary>Called when a clock that was ahead is right again. `days`: days of the last gifts. If today had none, the first gift from a day that
    /// now lies in the future counts as today's. Returns the latest day.</summary>
    internal static int CountForToday(List<int> days, int latest, long now)
    {
        var today = Calendar.LocalDayOf(GameTimeManager.At(now));
        var ahead = days.FindIndex(day => day > today);
        if (ahead < 0 || days.Contains(today)) return latest;
        days[ahead] = today;
        return days[^1];
    }

    /// <summary>Replaces days that now lie in the future: they follow the last past day, `period` days apart. Returns the latest day.</summary>
    internal static int BringBackDays(List<int> days, int latest, int today, int period)
    {
        if (latest <= today) return latest;
        var last = days.FindLast(day => day <= today);
        for (var i = 0; last > 0 && i < days.Count; i++) if (days[i] > today) days[i] = last += period;
        return Math.Max(last, today - 1);
    }

    public bool IsOverAllLevel(bool releaseLevel) => LevelFiles.IsOverAllLevel(levelGroupID, level, releaseLevel);

    public uint GenerateNextMissionUID() => nextMissionUID++;
}

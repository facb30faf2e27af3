namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// How far a clock may go back before we call it a trick.
    static readonly TimeSpan tolerance = TimeSpan.FromSeconds(59);

    /// Whether somebody has set the clock back to an earlier day. Nothing new comes or counts then, until that day is there again, or the clock
    /// is believed. A few hours give nobody a day twice: they only matter until the record has heard of them, which is soon.
    public bool IsAbusingState() => IsSetBack(lastClockTicks)
        || IsBack && Calendar.IsEarlierDateInLocalTime(GameTimeManager.UtcNow, GameTimeManager.At(leapFromTicks));

    /// For a record that has seen this time.
    internal static bool IsSetBack(long seen) => IsSetBack(seen, GameTimeManager.UtcNow.Ticks);
    internal static bool IsSetBack(long seen, long now) => seen > now && seen - now > tolerance.Ticks;

    /// Remembers the latest time that was ever seen. A clock that was ahead and has been put right is believed after a day, and at once if a
    /// server says the same. One that may have been set back for a bonus must have been played by, too: days alone are quickly made.
    public void NoteTime(long ticks)
    {
        if (!IsSetBack(lastFutureTicks, ticks))
        {
            (lastFutureTicks, clockSetBackTicks) = (Math.Max(lastFutureTicks, ticks), 0);
            return;
        }
        if (clockSetBackTicks == 0 || ticks < clockSetBackTicks) clockSetBackTicks = ticks;
        var hasLasted = ticks - clockSetBackTicks >= TimeSpan.TicksPerDay && (!IsBack || playedBackTicks >= TimeSpan.TicksPerHour);
        if (hasLasted || GameTimeManager.IsConfirmed(ticks)) BelieveClock(ticks);
    }

    /// The record and each event bring back what they know from the time to come.
    public void BelieveClock(long ticks)
    {
        var clock = new ClockPutRight(ticks);
        (lastFutureTicks, clockSetBackTicks) = (ticks, 0);
        if (leapFromTicks > ticks) leapFromTicks = leapToTicks = 0;
        var today = clock.DayBefore + 1;
        (lastDailyBonusDay, lastPocketMoneyDay) =
            (BringBackDays(dailyBonusDays, lastDailyBonusDay, today, 1), BringBackDays(pocketMoneyDays, lastPocketMoneyDay, today, 7));
        // Of two computers, the one that has saved last holds: not the one whose clock was ahead.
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

    /// What comes every so many days, and came in the time to come, was that of the days after the last one before it. Answers the last one.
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

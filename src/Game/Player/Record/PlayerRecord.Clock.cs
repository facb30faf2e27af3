namespace Fernwick;

/// What a leap of the clock does to the record: it costs nothing, and pays nothing.
public sealed partial class PlayerRecord
{
    /// Whether other runs have taken the place of some that the screens may still show. No copy of the record knows it.
    internal bool HasOtherRuns { get; private set; }

    /// It has leapt back, and not only from a time that it had just leapt ahead to.
    bool IsBack => leapToTicks < leapFromTicks;

    /// Free time runs while it is used, and then, too, it doesn't pass unseen, whether the player was away or the clock was set. What has ended
    /// stays ended. Of the runs of each event, the one goes on that belongs to the time.
    public void FollowClock(long ticks)
    {
        var unseen = lastClockTicks > 0 ? GameTimeManager.GetUnseen(lastClockTicks, ticks) : 0;
        if (IsBack) playedBackTicks += ticks - lastClockTicks - unseen;
        var leap = Math.Abs(unseen) > tolerance.Ticks ? unseen : 0;
        var passed = lastClockTicks > 0 ? ticks - lastClockTicks : 0;
        var played = (GameTimeManager.GetSeen(lastClockTicks) ?? passed - leap) - GameTimeManager.GetExplained(lastClockTicks);
        foreach (var item in timeBasedDataList ?? [])
        {
            var unused = passed - GetUse(item.itemType, played);
            if (item.ticks > lastClockTicks) item.ticks = Math.Min(item.ticks, DateTime.MaxValue.Ticks - Math.Max(unused, 0)) + unused;
            // What was in force at the last visit to the lobby is still known.
            else if (unused < 0) item.ticks = 0;
        }
        if (isPlaying) levelTicks += played;
        if (leap > 0) LeapAhead(ticks - leap, ticks);
        else if (leap < 0) LeapBack(ticks - leap, ticks);
        if (otherRuns is not null) HasOtherRuns |= FairEvents.TakeRunsOf(this, ticks);
        lastClockTicks = ticks;
    }

    /// A night, or a wrong time: only a leap back tells them apart. Until then, or for a day, we note what has come back since.
    void LeapAhead(long from, long to)
    {
        if (IsBack && to < leapFromTicks) return;
        if (IsBack && from < leapFromTicks)
        {
            // It was set back, and is right again: up to where it had been, nothing new has passed.
            MoveWaits(leapFromTicks - from, from);
            from = leapFromTicks;
        }
        else if (!IsBack && from - leapToTicks < TimeSpan.TicksPerDay && to - from <= leapToTicks - leapFromTicks) return;
        (leapFromTicks, leapToTicks) = (from, to);
        foreach (var refillable in Refillable.All) refillable.BeginToNote(this, from);
    }

    /// What waits goes on waiting as long as it would have. What a wrong time has brought is paid for by waiting longer.
    void LeapBack(long from, long to)
    {
        MoveWaits(to - from, to);
        if (leapFromTicks < leapToTicks && leapFromTicks <= to)
        {
            foreach (var refillable in Refillable.All) refillable.PayBack(this);
            leapFromTicks = leapToTicks = 0;
        }
        else if (!IsBack || leapFromTicks < from) (leapFromTicks, leapToTicks, playedBackTicks) = (from, to, 0);
        FairEvents.SetClockBack(this, to);
    }

    /// Lives, tickets and energy, and all on the merge board that wasn't over at that time.
    void MoveWaits(long ticks, long time)
    {
        foreach (var refillable in Refillable.All) refillable.LastFill(this) = Math.Max(refillable.LastFill(this) + ticks, 0);
        foreach (var spawner in mergeData.spawnerUserDataList) if (spawner.spawnCooltimeEndTicks > time) spawner.spawnCooltimeEndTicks += ticks;
        foreach (var element in mergeData.mergeBaseElementDataList) if (element.IsWaiting(time)) element.UnlockTime += ticks;
    }

    /// Of each event the run before this one, or one from a time that the clock has shown too early. Each event adds its own; an absent one is
    /// one without a start.
    public sealed partial class OtherRunsData;
}

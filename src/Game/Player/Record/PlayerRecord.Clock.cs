namespace Fernwick;

/// <summary>Adapts the record when the clock leaps, because somebody has set it or the game was closed. A wrong time costs the player nothing and
/// brings nothing. For an example in numbers, see "Days and clocks" in docs/economy.md.</summary>
public sealed partial class PlayerRecord
{
    /// <summary>True if the run of an event was exchanged (`TakeRunsOf`) while screens may still show the old one.
    /// Not copied with the record.</summary>
    internal bool HasOtherRuns { get; private set; }

    /// <summary>True if the clock was set back, and did not just return from a time ahead.</summary>
    internal bool WasSetBack => leapToTicks < leapFromTicks;

    /// <summary>Called before each protocol: brings the record from the time of the last one to `ticks`.
    /// Items with a time limit only run while they are used.</summary>
    public void FollowClock(long ticks)
    {
        var exactLeap = lastClockTicks > 0 ? GameTimeManager.GetLeap(lastClockTicks, ticks) : 0;
        if (WasSetBack) playedBackTicks += ticks - lastClockTicks - exactLeap;
        var leap = Math.Abs(exactLeap) > _clockTolerance.Ticks ? exactLeap : 0;
        var moved = lastClockTicks > 0 ? ticks - lastClockTicks : 0;
        var played = (GameTimeManager.GetElapsed(lastClockTicks) ?? moved - leap) - GameTimeManager.GetExplained(lastClockTicks);
        foreach (var item in timeBasedDataList ?? [])
        {
            // The item's end moves on with the clock, less the time in which the item was used.
            var unused = moved - GetUse(item.itemType, played);
            if (item.ticks > lastClockTicks) item.ticks = Math.Min(item.ticks, DateTime.MaxValue.Ticks - Math.Max(unused, 0)) + unused;
            // An item that has ended must not start again when the clock goes back. In all other cases keep its end: rules ask whether the item was
            // active at the last visit to the lobby.
            else if (unused < 0) item.ticks = 0;
        }
        if (isPlaying) levelTicks += played;
        if (leap > 0) LeapAhead(ticks - leap, ticks);
        else if (leap < 0) LeapBack(ticks - leap, ticks);
        if (otherRuns is not null) HasOtherRuns |= FairEvents.TakeRunsOf(this, ticks);
        lastClockTicks = ticks;
    }

    /// <summary>Notes a leap ahead. Only a later leap back tells that the clock was wrong; otherwise the game was just closed for a while. For a day,
    /// a smaller leap does not replace the noted one.</summary>
    void LeapAhead(long from, long to)
    {
        if (WasSetBack && to < leapFromTicks) return;
        if (WasSetBack && from < leapFromTicks)
        {
            // The clock was set back before and is right again. The time until `leapFromTicks` has passed before, so it brings no refills again.
            MoveWaits(leapFromTicks - from, from);
            from = leapFromTicks;
        }
        else if (!WasSetBack && from - leapToTicks < TimeSpan.TicksPerDay && to - from <= leapToTicks - leapFromTicks) return;
        (leapFromTicks, leapToTicks) = (from, to);
        foreach (var refillable in Refillable.All) refillable.NoteLeap(this, from);
    }

    /// <summary>Called when the clock leaps back: moves all waits, so that none gets longer. If the clock was ahead before, it has brought refills
    /// too early: the player then waits longer for the next ones.</summary>
    void LeapBack(long from, long to)
    {
        MoveWaits(to - from, to);
        if (to < firstClockTicks) firstClockTicks = leapFromTicks = leapToTicks = 0;
        else if (leapFromTicks < leapToTicks && leapFromTicks <= to)
        {
            foreach (var refillable in Refillable.All) refillable.PayBack(this);
            leapFromTicks = leapToTicks = 0;
        }
        else if (!WasSetBack || leapFromTicks < from) (leapFromTicks, leapToTicks, playedBackTicks) = (from, to, 0);
        FairEvents.SetClockBack(this, to);
    }

    /// <summary>Moves all waits by `ticks`: those for refills, and those on the merge board that are not over at `time`.</summary>
    void MoveWaits(long ticks, long time)
    {
        foreach (var refillable in Refillable.All) refillable.LastFill(this) = Math.Max(refillable.LastFill(this) + ticks, 0);
        foreach (var spawner in mergeData.spawnerUserDataList) if (spawner.spawnCooltimeEndTicks > time) spawner.spawnCooltimeEndTicks += ticks;
        foreach (var element in mergeData.mergeBaseElementDataList) if (element.IsWaiting(time)) element.UnlockTime += ticks;
    }

    /// <summary>A second run of each event: the one before the present run, or one that a wrong clock has begun too early. Each event declares its
    /// own field. A run without a start counts as none.</summary>
    public sealed partial class OtherRunsData;
}

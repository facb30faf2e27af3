namespace Fernwick;

/// What a leap of the clock does to the record: it costs nothing, and pays nothing.
public sealed partial class PlayerRecord
{
    /// Free time runs while somebody plays: it doesn't pass unseen, whether the player was away or the clock was set. What has ended stays
    /// ended. Of the runs of each event, the one goes on that belongs to the time. Returns whether time has passed unseen.
    public bool FollowClock(long ticks)
    {
        var unseen = lastClockTicks > 0 ? GameTimeManager.GetUnseen(lastClockTicks, ticks) : 0;
        if (Math.Abs(unseen) > tolerance.Ticks)
        {
            foreach (var item in timeBasedDataList ?? [])
                item.tick = item.tick <= lastClockTicks ? 0 : Math.Min(item.tick, DateTime.MaxValue.Ticks - Math.Max(unseen, 0)) + unseen;
            if (unseen < 0) SetBack(-unseen, ticks);
        }
        if (otherRuns is not null) FairEvents.TakeRunsOf(this, ticks);
        lastClockTicks = ticks;
        return unseen > tolerance.Ticks;
    }

    /// The merge board waits as long as it would have, and contests count from now on.
    void SetBack(long span, long now)
    {
        foreach (var spawner in mergeData.spawnerUserDataList) if (spawner.spawnCooltimeEndTicks > now) spawner.spawnCooltimeEndTicks -= span;
        foreach (var element in mergeData.mergeBaseElementDataList) if (element.IsWaiting(now)) element.UnlockTime -= span;
        FairEvents.SetClockBack(this, now);
    }

    /// Of each event the run before this one, or one from a time that the clock has shown too early. Each event adds its own; an absent one is
    /// one without a start.
    public sealed partial class OtherRunsData;
}

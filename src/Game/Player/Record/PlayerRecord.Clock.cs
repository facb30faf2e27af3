namespace Fernwick;

/// What a leap of the clock does to the record: it costs nothing, and pays nothing.
public sealed partial class PlayerRecord
{
    /// Free time runs while somebody plays: it doesn't pass unseen, whether the player was away or the clock was set. What has ended stays
    /// ended. Of the runs of each event, the one goes on that belongs to the time.
    public void FollowClock(long ticks)
    {
        var unseen = lastClockTicks > 0 ? GameTimeManager.GetUnseen(lastClockTicks, ticks) : 0;
        if (Math.Abs(unseen) > tolerance.Ticks)
        {
            foreach (var item in timeBasedDataList ?? [])
                item.tick = item.tick <= lastClockTicks ? 0 : Math.Min(item.tick, DateTime.MaxValue.Ticks - Math.Max(unseen, 0)) + unseen;
            if (unseen > 0) LeapAhead(ticks - unseen, ticks);
            else LeapBack(ticks - unseen, ticks);
        }
        TakeRunsOf(ticks);
        lastClockTicks = ticks;
    }

    /// A night, or a wrong time: only a leap back tells them apart. Until then, or for a day, we note what has come back since.
    void LeapAhead(long from, long to)
    {
        var wasBack = leapToTicks < leapFromTicks;
        if (wasBack && to < leapFromTicks) return;
        if (wasBack)
        {
            // It was set back, and is right again: up to where it had been, nothing new has passed.
            MoveWaits(leapFromTicks - from, from);
            from = leapFromTicks;
        }
        else if (from - leapToTicks < TimeSpan.TicksPerDay && to - from <= leapToTicks - leapFromTicks) return;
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
        else if (leapFromTicks <= leapToTicks) (leapFromTicks, leapToTicks) = (from, to);
        var (league, race, arena) = (multiPlayData.forestLeagueData, multiPlayData.ponyRaceData, multiPlayData.allStarData);
        league.lastUpdateTick = Math.Min(league.lastUpdateTick, to);
        race.lastUpdateTick = Math.Min(race.lastUpdateTick, to);
        arena.lastUpdateTick = Math.Min(arena.lastUpdateTick, to);
    }

    /// Lives, tickets and energy, and all on the merge board that wasn't over at that time.
    void MoveWaits(long ticks, long time)
    {
        foreach (var refillable in Refillable.All) refillable.LastFill(this) = Math.Max(refillable.LastFill(this) + ticks, 0);
        foreach (var spawner in mergeData.spawnerUserDataList) if (spawner.spawnCooltimeEndTicks > time) spawner.spawnCooltimeEndTicks += ticks;
        foreach (var element in mergeData.mergeBaseElementDataList) if (element.IsWaiting(time)) element.UnlockTime += ticks;
    }

    // ---- runs

    /// Of each event the run before this one, or one from a time that the clock has shown too early. An absent one is one without a start.
    public sealed class OtherRunsData
    {
        [Field(0)] public GrandCarnivalPlayData? carnival;
        [Field(1)] public AllStarArenaPlayData? arena;
        [Field(2)] public BasicMissionData? missions;
        [Field(3)] public BingoMissionData? bingo;
        [Field(4)] public MissionData? quest;
        [Field(5)] public int questIndex;
        [Field(6)] public int questDay;
        [Field(7)] public int paradeID;
        [Field(8)] public long paradeStartTicks;
    }

    /// Before the rules ask whether something new is due. Of two runs that have begun, the later one holds.
    void TakeRunsOf(long now)
    {
        if (otherRuns is not { } other) return;
        if (IsDue(StartOf(other.carnival), StartOf(grandCarnivalPlayData)))
            (grandCarnivalPlayData, other.carnival) = (other.carnival, grandCarnivalPlayData);
        if (IsDue(StartOf(other.arena), StartOf(allStarArenaPlayData))) (allStarArenaPlayData, other.arena) = (other.arena, allStarArenaPlayData);
        if (IsDue(StartOf(other.missions), StartOf(basicMissionData))) (basicMissionData, other.missions) = (other.missions!, basicMissionData);
        if (IsDue(StartOf(other.bingo), StartOf(bingoMissionData))) (bingoMissionData, other.bingo) = (other.bingo, bingoMissionData);
        if (IsDue(StartOf(other.quest), StartOf(singleQuest)))
        {
            (singleQuest, other.quest) = (other.quest, singleQuest);
            (singleQuestMissionIndex, other.questIndex) = (other.questIndex, singleQuestMissionIndex);
            (singleQuestDay, other.questDay) = (other.questDay, singleQuestDay);
        }
        if (IsDue((0, other.paradeStartTicks), (1, neverEndingParadeStartTimeTicks)))
        {
            (neverEndingParadeID, other.paradeID) = (other.paradeID, neverEndingParadeID);
            (neverEndingParadeStartTimeTicks, other.paradeStartTicks) = (other.paradeStartTicks, neverEndingParadeStartTimeTicks);
        }

        bool IsDue((uint UID, long Start) run, (uint UID, long Start) current) =>
            run.Start > 0 && run.Start <= now && run.UID != current.UID && (current.Start > now || run.Start > current.Start);
    }

    /// After a change: what took the place of another run keeps that one.
    internal void KeepOtherRuns(PlayerRecord before)
    {
        if (IsAnother(StartOf(before.grandCarnivalPlayData), StartOf(grandCarnivalPlayData))) Other.carnival = before.grandCarnivalPlayData;
        if (IsAnother(StartOf(before.allStarArenaPlayData), StartOf(allStarArenaPlayData))) Other.arena = before.allStarArenaPlayData;
        if (IsAnother(StartOf(before.basicMissionData), StartOf(basicMissionData))) Other.missions = before.basicMissionData;
        if (IsAnother(StartOf(before.bingoMissionData), StartOf(bingoMissionData))) Other.bingo = before.bingoMissionData;
        if (IsAnother(StartOf(before.singleQuest), StartOf(singleQuest)))
            (Other.quest, Other.questIndex, Other.questDay) = (before.singleQuest, before.singleQuestMissionIndex, before.singleQuestDay);
        if (IsAnother((0, before.neverEndingParadeStartTimeTicks), (1, neverEndingParadeStartTimeTicks)))
            (Other.paradeID, Other.paradeStartTicks) = (before.neverEndingParadeID, before.neverEndingParadeStartTimeTicks);

        static bool IsAnother((uint UID, long Start) run, (uint UID, long Start) current) =>
            run.Start > 0 && run.Start != current.Start && run.UID != current.UID;
    }

    OtherRunsData Other => otherRuns ??= new();

    static (uint UID, long Start) StartOf(ALevelCategoryPlayData? run) => (run?.UID ?? 0, run?.startTimeTicks ?? 0);
    static (uint UID, long Start) StartOf(BasicMissionData? chain) => (chain?.UID ?? 0, chain?.startTimeTicks ?? 0);
    static (uint UID, long Start) StartOf(BingoMissionData? board) => (board?.UID ?? 0, board?.startTimeTicks ?? 0);
    static (uint UID, long Start) StartOf(MissionData? quest) => (quest?.UID ?? 0, quest?.addedTimeTick ?? 0);
}

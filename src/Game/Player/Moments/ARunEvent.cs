namespace Fernwick;

/// <summary>An event with one run after another, such as a new bingo board each time. If a wrong clock begins a run too early, the run before it is
/// kept, and goes on when the clock is right again.</summary>
public abstract class ARunEvent<TRun> : AFairEvent
{
    protected abstract TRun RunOf(PlayerRecord record);
    protected abstract void SetRun(PlayerRecord record, TRun run);
    protected abstract TRun RunOf(PlayerRecord.OtherRunsData other);
    protected abstract void SetRun(PlayerRecord.OtherRunsData other, TRun run);

    /// <summary>Returns `IRun.Beginning`, or zeros if there is no run.</summary>
    protected abstract (long UID, long Start) BeginningOf(TRun run);

    /// <summary>Exchanges the present run for the one in `otherRuns` if that has begun, and the present one has not or began on an earlier day. Hours
    /// don't count: a run that a fast clock has begun some hours early goes on.
    /// Otherwise a new run would begin, and be replaced some hours later.</summary>
    internal sealed override bool TakeRunOf(PlayerRecord record, long now)
    {
        if (record.otherRuns is not { } other) return false;
        var (kept, current) = (RunOf(other), RunOf(record));
        var (run, held) = (BeginningOf(kept), BeginningOf(current));
        if (run.Start <= 0 || run.UID == held.UID) return false;
        var (day, heldDay, today) = (DayOf(run.Start), DayOf(held.Start), DayOf(now));
        if (day > today || heldDay <= today && day <= heldDay) return false;
        SetRun(record, kept);
        SetRun(other, current);
        return true;
    }

    static int DayOf(long ticks) => Calendar.LocalDayOf(GameTimeManager.At(ticks));

    internal sealed override void KeepOtherRun(PlayerRecord before, PlayerRecord record)
    {
        var (run, current) = (BeginningOf(RunOf(before)), BeginningOf(RunOf(record)));
        if (run.Start > 0 && run.Start != current.Start && run.UID != current.UID) SetRun(record.otherRuns ??= new(), RunOf(before));
    }
}

/// <summary>An event whose run is an object in one field of the record.</summary>
public abstract class AFieldRunEvent<TRun> : ARunEvent<TRun?> where TRun : class, IRun
{
    protected abstract ref TRun? FieldOf(PlayerRecord record);
    protected abstract ref TRun? FieldOf(PlayerRecord.OtherRunsData other);

    protected sealed override TRun? RunOf(PlayerRecord record) => FieldOf(record);
    protected sealed override void SetRun(PlayerRecord record, TRun? run) => FieldOf(record) = run;
    protected sealed override TRun? RunOf(PlayerRecord.OtherRunsData other) => FieldOf(other);
    protected sealed override void SetRun(PlayerRecord.OtherRunsData other, TRun? run) => FieldOf(other) = run;
    protected sealed override (long UID, long Start) BeginningOf(TRun? run) => run?.Beginning ?? default;
}

namespace Engine;

/// A movement under way, made by the calls of TweenExtensions. After its end (unless it is kept) it answers and does nothing.
/// The default value is a tween that has ended.
public readonly struct Tween
{
    readonly TweenRun? run;
    readonly int version;

    internal Tween(TweenRun run) => (this.run, version) = (run, run.Version);

    internal TweenRun? Run => run?.Version == version ? run : null;

    /// It can still move, even if it stands now.
    public bool Exists => Run is not null;

    /// From the call that starts it, through its delay, to its end.
    public bool IsPlaying => Run is { IsPlaying: true };

    // ---- how it moves: to be said before it starts

    public Tween Ease(Easing easing)
    {
        if (Run is { } run) run.Easing = easing;
        return this;
    }

    public Tween Delay(float seconds)
    {
        if (Run is { } run) run.Delay = seconds;
        return this;
    }

    /// -1 loops without end. A yoyo goes back and forth, each way being one loop.
    public Tween Loops(int count, bool yoyo = false)
    {
        if (Run is { } run) (run.Loops, run.IsYoyo) = (count, yoyo);
        return this;
    }

    /// Moves on while the game stands still.
    public Tween RealTime(bool isReal = true)
    {
        if (Run is { } run) run.IsRealTime = isReal;
        return this;
    }

    /// Starts there, and jumps there at once.
    public Tween From(MotionValue start)
    {
        if (Run is not ValueRun run) return this;
        run.SetStart(start);
        run.ShowStart();
        return this;
    }

    /// What it can be found by, besides the node that it moves.
    public Tween Id(TweenId id)
    {
        if (Run is { } run) run.Id = id;
        return this;
    }

    /// It stays after its end, to be played again until it is killed.
    public Tween Keep()
    {
        if (Run is { } run) run.IsKept = true;
        return this;
    }

    /// When its delay is over.
    public Tween OnStart(Action action)
    {
        if (Run is { } run) run.Started += action;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        if (Run is { } run) run.Completed += action;
        return this;
    }

    /// Changes where it ends, also under way.
    public void SetEnd(MotionValue value) => (Run as ValueRun)?.SetEnd(value);

    // ---- steps of a sequence

    /// After all that the sequence holds so far.
    public Tween Append(Tween step) => Insert(Sequence.Duration, step);
    public Tween Append(Action action) => Insert(Sequence.Duration, action);
    public Tween AppendWait(float seconds)
    {
        Sequence.Duration += seconds;
        return this;
    }

    /// Together with the tween added last.
    public Tween Join(Tween step) => Insert(Sequence.LastStart, step);

    public Tween Insert(float time, Tween step)
    {
        if (step.Run is { } run) Sequence.Insert(time, run);
        return this;
    }

    public Tween Insert(float time, Action action)
    {
        Sequence.Insert(time, action);
        return this;
    }

    SequenceRun Sequence => Run as SequenceRun ?? throw new InvalidOperationException("Only a sequence that has not ended takes steps.");

    // ---- commands

    public Tween Play()
    {
        Run?.Play();
        return this;
    }

    /// Towards its beginning, from where it is.
    public Tween PlayBackwards()
    {
        Run?.Play(true);
        return this;
    }

    public void Pause() => Run?.Pause();

    /// Back to the beginning, and there it stays.
    public void Rewind() => Run?.Rewind(true);

    public void Restart(bool withDelay = true) => Run?.Restart(withDelay);

    /// Shows the state at this time and stays there. No callback runs.
    public void GoTo(float seconds) => Run?.GoTo(seconds);

    /// Jumps to the end; all callbacks on the way run. A tween without end goes on.
    public void Complete() => Run?.Complete();

    /// Ends it where it is, or at its end with all callbacks on the way.
    public void Kill(bool complete = false)
    {
        if (complete) Complete();
        Run?.Kill();
    }
}

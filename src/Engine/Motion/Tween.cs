namespace Engine;

/// <summary>A movement under way, made by the methods of TweenExtensions. After its end (unless it is kept) all calls do nothing.
/// The default value is a tween that has ended.</summary>
public readonly struct Tween
{
    readonly TweenRun? _run;
    readonly int _version;

    internal Tween(TweenRun run) => (_run, _version) = (run, run.Version);

    internal TweenRun? Run => _run?.Version == _version ? _run : null;

    /// <summary>True until the tween is killed, which also happens at its end unless it is kept.</summary>
    public bool Exists => Run is not null;

    /// <summary>True from the call that starts the tween, through its delay, to its end.</summary>
    public bool IsPlaying => Run is { IsPlaying: true };

    // ---- settings, before it starts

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

    /// <summary>Sets the number of loops; -1 loops without end. With `yoyo`, the tween goes back and forth, each way being one loop.</summary>
    public Tween Loops(int count, bool yoyo = false)
    {
        if (Run is { } run) (run.Loops, run.IsYoyo) = (count, yoyo);
        return this;
    }

    /// <summary>Makes the tween follow real time: it goes on while game time stands still.</summary>
    public Tween RealTime(bool isReal = true)
    {
        if (Run is { } run) run.IsRealTime = isReal;
        return this;
    }

    /// <summary>Sets the value at which the tween starts, and shows that value at once.</summary>
    public Tween From(MotionValue start)
    {
        if (Run is not ValueRun run) return this;
        run.SetStart(start);
        run.ShowStart();
        return this;
    }

    /// <summary>Sets an ID by which `Tweens` finds this tween. No ID is needed to find a tween by the node that it moves.</summary>
    public Tween Id(TweenId id)
    {
        if (Run is { } run) run.Id = id;
        return this;
    }

    /// <summary>Keeps the tween after its end, so that it can be played again until it is killed.</summary>
    public Tween Keep()
    {
        if (Run is { } run) run.IsKept = true;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        if (Run is { } run) run.Completed += action;
        return this;
    }

    /// <summary>Changes the value at which the tween ends, also while it plays.</summary>
    public void SetEnd(MotionValue value) => (Run as ValueRun)?.SetEnd(value);

    // ---- steps of a sequence

    /// <summary>Adds a step after everything that the sequence holds so far.</summary>
    public Tween Append(Tween step) => Insert(Sequence.Duration, step);
    public Tween Append(Action action) => Insert(Sequence.Duration, action);
    public Tween AppendWait(float seconds)
    {
        Sequence.Duration += seconds;
        return this;
    }

    /// <summary>Adds a step that starts together with the tween that was added last.</summary>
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

    /// <summary>Plays from the present state back to the beginning.</summary>
    public Tween PlayBackwards()
    {
        Run?.Play(true);
        return this;
    }

    public void Pause() => Run?.Pause();

    /// <summary>Goes back to the beginning and stops there.</summary>
    public void Rewind() => Run?.Rewind(true);

    public void Restart(bool withDelay = true) => Run?.Restart(withDelay);

    /// <summary>Shows the state at this time and stops there. No callback runs.</summary>
    public void GoTo(float seconds) => Run?.GoTo(seconds);

    /// <summary>Jumps to the end, and runs all callbacks on the way. An endless tween just goes on.</summary>
    public void Complete() => Run?.Complete();

    /// <summary>Ends the tween where it is. With `complete`, jumps to the end first, and runs all callbacks on the way.</summary>
    public void Kill(bool complete = false)
    {
        if (complete) Complete();
        Run?.Kill();
    }
}

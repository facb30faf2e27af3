namespace Engine;

/// <summary>The state behind a `Tween`: its delay, its loops and its end. Each derived class shows another kind of movement. The object is reused for
/// another tween after its end: other classes hold it as a `Tween`, which notices that.</summary>
abstract class TweenRun(Tweens tweens)
{
    /// <summary>Tolerance in seconds: a sum of frame times that lacks only this much counts as complete.</summary>
    internal const float Rounding = 1e-5f;

    // ---- settings

    internal float Delay, Duration;
    internal int Loops;
    internal bool IsYoyo, IsRealTime, IsKept;
    internal Easing Easing;
    internal TweenId Id;
    internal Action? Completed;

    /// <summary>When this node is destroyed, the tween ends without callbacks.</summary>
    internal Node Node = null!;

    // ---- state

    /// <summary>`Waiting`: for its start or its delay. `Over`: at its end, from where it can still go back. `Dead`: ended for good.</summary>
    enum Phase { Waiting, Started, Over, Dead }

    /// <summary>Changes with each use of this object, so that a `Tween` of an earlier use notices its end.</summary>
    internal int Version { get; private set; } = 1;
    internal bool IsPlaying => Sequence is null ? _isPlaying : Sequence.IsPlaying && !IsOver;
    internal bool HasStarted => _phase is Phase.Started or Phase.Over;
    internal bool IsOver => _phase == Phase.Over;
    internal bool IsDead => _phase == Phase.Dead;

    /// <summary>The sequence that this is a step of, or null.</summary>
    internal SequenceRun? Sequence;

    protected Tweens Tweens => tweens;

    /// <summary>Number of commands, such as `GoTo` and `Kill`, that this tween got.
    /// If the number changes during a callback, the callback has given a command.</summary>
    protected int Commands { get; private set; }

    Phase _phase;
    bool _isPlaying, _isBackwards;

    /// <summary>Number of finished loops, and seconds since the last one.</summary>
    int _loop;
    float _position;

    /// <summary>True from the end of a loop until the next one shows its first value.
    /// `ShowLoop` then undoes the finished loop by `ShowStart`.</summary>
    bool _isNewLoop;

    /// <summary>Seconds of the delay that have passed.</summary>
    float _waited;
    long _firstFrame;

    internal virtual void Reset(Node node)
    {
        (Node, Id, Sequence) = (node, default, null);
        (Delay, Duration, Easing) = (0, 0, Ease.OutQuad);
        (Loops, IsYoyo) = (1, false);
        (IsRealTime, IsKept) = (false, false);
        Completed = null;
        (_phase, _isPlaying, _isBackwards) = (Phase.Waiting, false, false);
        (_loop, _position, _isNewLoop, _waited) = (0, 0, false, 0);
    }

    /// <summary>Seconds that were played in all loops, without the delay.</summary>
    internal float Time => _loop * Duration + _position;
    internal float Length => Loops < 0 ? float.PositiveInfinity : Loops * Duration;

    /// <summary>Shows the state at a part of one loop. `events`: true if callbacks on the way are called.</summary>
    protected abstract void Show(float progress, bool events);

    /// <summary>Shows the state before the start.</summary>
    internal abstract void ShowStart();

    /// <summary>Drops all references, so that the object can be used again.</summary>
    internal virtual void Free()
    {
        (Completed, Node, Id) = (null, null!, default);
    }

    internal virtual bool Moves(object thing) => ReferenceEquals(thing, Node);

    // ---- commands

    internal void Play(bool backwards = false)
    {
        _isBackwards = backwards;
        if (IsPlaying || !backwards && IsOver) return;
        _isPlaying = true;
        _firstFrame = tweens.Frame;
    }

    internal void Pause() => _isPlaying = false;

    internal void Rewind(bool withDelay)
    {
        Commands++;
        _isPlaying = false;
        _loop = IsYoyo ? _loop % 2 : 0;
        var hadStarted = HasStarted;
        _phase = Phase.Waiting;
        if (hadStarted) Back(float.PositiveInfinity);
        _waited = withDelay ? 0 : Delay;
    }

    internal void Restart(bool withDelay)
    {
        Rewind(withDelay);
        Play();
    }

    internal void GoTo(float time)
    {
        Commands++;
        _isPlaying = false;
        _waited = Delay;
        MoveTo(time, false);
    }

    internal void Complete()
    {
        if (IsOver || Loops < 0) return;
        Commands++;
        _isPlaying = true;
        _isBackwards = false;
        _waited = Delay;
        Forward(float.PositiveInfinity, true);
    }

    /// <summary>Ends the tween for good. No callback runs.</summary>
    internal virtual void Kill()
    {
        if (IsDead) return;
        Commands++;
        Version++;
        _isPlaying = false;
        _phase = Phase.Dead;
    }

    // ---- time

    internal void Advance(float seconds)
    {
        // A tween that starts in the middle of a frame shows its beginning in this frame.
        if (_firstFrame == tweens.Frame) seconds = 0;
        if (_isBackwards)
        {
            Back(seconds);
            if (Time > 0) return;
            _isPlaying = false;
            if (!IsKept) Kill();
            return;
        }
        if (_waited < Delay)
        {
            _waited += seconds;
            if (_waited < Delay - Rounding) return;
            seconds = Math.Max(_waited - Delay, 0);
            _waited = Delay;
        }
        Forward(seconds, true);
    }

    internal void MoveTo(float time, bool events)
    {
        if (time >= Length) Forward(float.PositiveInfinity, events);
        else if (time >= Time) Forward(time - Time, events);
        else Back(Time - time);
    }

    /// <summary>Goes through as many loops as the time reaches. Stops as soon as a callback gives this tween a command.</summary>
    void Forward(float seconds, bool events)
    {
        if (IsOver || IsDead) return;
        var command = Commands;
        _phase = Phase.Started;
        _position += seconds;
        while (_position >= Duration - Rounding)
        {
            var rest = Math.Max(_position - Duration, 0);
            ShowLoop(1, events);
            if (Commands != command) return;
            if (_loop == Loops - 1)
            {
                _position = Duration;
                End(events);
                return;
            }
            _loop++;
            _position = 0;
            _isNewLoop = !IsYoyo;
            if (events && !IsPlaying) return;
            if (Duration <= 0 && Loops < 0) return;
            _position = rest;
        }
        ShowLoop(_position / Duration, events);
    }

    void End(bool events)
    {
        var command = Commands;
        _phase = Phase.Over;
        _isPlaying = false;
        if (!events || !Call(Completed, command)) return;
        if (!IsKept && Sequence is null) Kill();
    }

    void Back(float seconds)
    {
        if (IsOver) _phase = Phase.Started;
        _position -= seconds;
        while (_position < 0 && _loop > 0)
        {
            ShowLoop(0, false);
            _loop--;
            _position += Duration;
            if (!IsYoyo) ShowLoop(1, false);
            if (Duration <= 0) _position = 0;
        }
        if (_position > 0)
        {
            ShowLoop(_position / Duration, false);
            return;
        }
        _position = 0;
        ShowStart();
    }

    void ShowLoop(float progress, bool events)
    {
        if (_isNewLoop) ShowStart();
        _isNewLoop = false;
        Show(Easing.At(IsYoyo && _loop % 2 == 1 ? 1 - progress : progress), events);
    }

    /// <summary>Runs a callback. Returns false if that has given this tween a command, or killed it.</summary>
    protected bool Call(Action? callback, int command)
    {
        if (callback is null) return true;
        try
        {
            callback();
        }
        catch (Exception e)
        {
            Log.Error("Tween", $"A callback of a tween of '{Node.Path}' ended with an error.", e);
        }
        return Commands == command;
    }
}

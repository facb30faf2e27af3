namespace Engine;

/// The state behind a `Tween`: its delay, its loops and its end. Each derived class shows another kind of movement. The object is used again after
/// its end, so everybody else holds it as a `Tween`.
abstract class TweenRun(Tweens tweens)
{
    /// Tolerance in seconds: a sum of frame times that lacks only this much counts as complete.
    internal const float Rounding = 1e-5f;

    // ---- settings

    internal float Delay, Duration;
    internal int Loops;
    internal bool IsYoyo, IsRealTime, IsKept;
    internal Easing Easing;
    internal TweenId Id;
    internal Action? Started, Completed;

    /// When this node is destroyed, the tween ends without callbacks.
    internal Node Node = null!;

    // ---- state

    /// Changes with each use of this object, so that a `Tween` of an earlier use notices its end.
    internal int Version { get; private set; } = 1;
    internal bool IsPlaying => Sequence is null ? _isPlaying : Sequence.IsPlaying && !IsOver;

    /// True while it stands at its end.
    internal bool IsOver { get; private set; }
    internal bool HasStarted { get; private set; }
    internal bool IsDead { get; private set; }

    /// The sequence that this is a step of, or null.
    internal SequenceRun? Sequence;

    protected Tweens Tweens => tweens;

    /// Counts the commands that it was given, to notice those that come from a callback.
    protected int Commands { get; private set; }

    int _loop;
    float _position, _waited;
    bool _isPlaying, _isBackwards, _isTurning;
    long _firstFrame;

    internal virtual void Reset(Node node)
    {
        (Delay, Duration, Loops, IsYoyo, IsRealTime, IsKept, Easing, Id) = (0, 0, 1, false, false, false, Ease.OutQuad, default);
        (Started, Completed, Node, Sequence) = (null, null, node, null);
        (_isPlaying, IsOver, IsDead, _isBackwards, _isTurning, HasStarted) = (false, false, false, false, false, false);
        (_loop, _position, _waited) = (0, 0, 0);
    }

    /// Seconds that were played in all loops, without the delay.
    internal float Time => _loop * Duration + _position;
    internal float Length => Loops < 0 ? float.PositiveInfinity : Loops * Duration;

    /// Shows the state at a part of one loop. `events`: true if callbacks on the way are called.
    protected abstract void Show(float progress, bool events);

    /// Shows the state before the start.
    internal abstract void ShowStart();

    /// Drops all references, so that the object can be used again.
    internal virtual void Free()
    {
        (Started, Completed, Node, Id) = (null, null, null!, default);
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
        if (HasStarted) Back(float.PositiveInfinity);
        HasStarted = false;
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

    /// Ends it for good. No callback runs.
    internal virtual void Kill()
    {
        if (IsDead) return;
        Commands++;
        Version++;
        _isPlaying = false;
        IsDead = true;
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

    /// Goes through as many loops as the time reaches. Stops as soon as a callback gives this tween a command.
    void Forward(float seconds, bool events)
    {
        if (IsOver) return;
        var command = Commands;
        if (!HasStarted)
        {
            HasStarted = true;
            if (events && !Call(Started, command)) return;
        }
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
            _isTurning = !IsYoyo;
            if (events && !IsPlaying) return;
            if (Duration <= 0 && Loops < 0) return;
            _position = rest;
        }
        ShowLoop(_position / Duration, events);
    }

    void End(bool events)
    {
        var command = Commands;
        IsOver = true;
        _isPlaying = false;
        if (!events || !Call(Completed, command)) return;
        if (!IsKept && Sequence is null) Kill();
    }

    void Back(float seconds)
    {
        IsOver = false;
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
        if (_isTurning) ShowStart();
        _isTurning = false;
        Show(Easing.At(IsYoyo && _loop % 2 == 1 ? 1 - progress : progress), events);
    }

    /// Runs a callback. Returns false if that has given this tween a command, or killed it.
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

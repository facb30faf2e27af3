namespace Engine;

/// <summary>Work over several frames, written as an iterator. It belongs to a component and ends with it.</summary>
public sealed class Routine
{
    readonly Stack<IEnumerator<Wait>> _steps = new(2);
    Wait _wait;
    double _due;
    long _stepFrame;
    bool _stepping;

    internal Routine? NextOfOwner;

    internal Routine(Component? owner, IEnumerator<Wait> body)
    {
        Owner = owner;
        _steps.Push(body);
    }

    public Component? Owner { get; }
    public bool IsRunning { get; private set; } = true;

    /// <summary>Ends the routine. If one of its own steps calls this, that step still runs to its next wait.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        if (!_stepping) Dispose();
    }

    internal bool WaitsForEndOfFrame => _wait.What == Wait.Kind.EndOfFrame;

    internal bool IsDue(Clock clock) => _wait.What switch
    {
        Wait.Kind.NextFrame => clock.Frame > _stepFrame,
        Wait.Kind.Seconds => clock.Now >= _due && clock.Frame > _stepFrame,
        Wait.Kind.RealSeconds => clock.RealNow >= _due && clock.Frame > _stepFrame,
        Wait.Kind.Routine => _wait.Target is not Routine { IsRunning: true },
        Wait.Kind.Tween => !_wait.Tween.IsPlaying,
        _ => false,
    };

    /// <summary>Runs the steps until one has to wait.</summary>
    internal void Step(Clock clock)
    {
        if (_stepping) return;
        _stepping = true;
        while (IsRunning && _steps.TryPeek(out var current))
        {
            if (!MoveNext(current))
            {
                Dispose(_steps.Pop());
                continue;
            }
            _wait = current.Current;
            if (_wait.What == Wait.Kind.Steps) _steps.Push((IEnumerator<Wait>)_wait.Target!);
            else if (!BeginWait(clock)) break;
        }
        _stepping = false;
        if (_steps.Count == 0) IsRunning = false;
        if (!IsRunning) Dispose();
    }

    /// <summary>Begins the wait. Returns true if there is nothing to wait for, such as 0 seconds or a routine that has ended.</summary>
    bool BeginWait(Clock clock)
    {
        _stepFrame = clock.Frame;
        switch (_wait.What)
        {
            case Wait.Kind.Seconds:
                _due = clock.Now + _wait.Time;
                return _wait.Time <= 0;
            case Wait.Kind.RealSeconds:
                _due = clock.RealNow + _wait.Time;
                return _wait.Time <= 0;
            case Wait.Kind.Routine or Wait.Kind.Tween:
                return IsDue(clock);
            default:
                return false;
        }
    }

    /// <summary>Runs the iterator to its next wait; false at its end.
    /// An exception is logged and ends only this iterator, not the one that waits for it.</summary>
    bool MoveNext(IEnumerator<Wait> current)
    {
        try
        {
            return current.MoveNext();
        }
        catch (Exception e)
        {
            Report(e);
            return false;
        }
    }

    void Dispose()
    {
        while (_steps.TryPop(out var open)) Dispose(open);
    }

    void Dispose(IEnumerator<Wait> open)
    {
        try
        {
            open.Dispose();
        }
        catch (Exception e)
        {
            Report(e);
        }
    }

    void Report(Exception e) => Log.Error("Routine", $"A routine of {Owner?.ToString() ?? "the world"} ended with an error.", e);
}

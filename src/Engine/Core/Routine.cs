namespace Engine;

/// Work over several frames, written as an iterator. It belongs to a component and ends with it.
public sealed class Routine
{
    readonly Stack<IEnumerator<Wait>> steps = new(2);
    Wait wait;
    double due;
    long stepFrame;
    bool stepping;

    internal Routine? NextOfOwner;

    internal Routine(Component? owner, IEnumerator<Wait> body)
    {
        Owner = owner;
        steps.Push(body);
    }

    public Component? Owner { get; }
    public bool IsRunning { get; private set; } = true;

    /// Ends the routine. If one of its own steps calls this, that step still runs to its next wait.
    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        if (!stepping) Dispose();
    }

    internal bool WaitsForEndOfFrame => wait.What == Wait.Kind.EndOfFrame;

    internal bool IsDue(Clock clock) => wait.What switch
    {
        Wait.Kind.NextFrame => clock.Frame > stepFrame,
        Wait.Kind.Seconds => clock.Now >= due && clock.Frame > stepFrame,
        Wait.Kind.RealSeconds => clock.RealNow >= due && clock.Frame > stepFrame,
        Wait.Kind.Routine => wait.Target is not Routine { IsRunning: true },
        Wait.Kind.Tween => !wait.Tween.IsPlaying,
        _ => false,
    };

    /// Runs the steps until one has to wait.
    internal void Step(Clock clock)
    {
        if (stepping) return;
        stepping = true;
        while (IsRunning && steps.TryPeek(out var current))
        {
            if (!MoveNext(current))
            {
                Dispose(steps.Pop());
                continue;
            }
            wait = current.Current;
            if (wait.What == Wait.Kind.Steps) steps.Push((IEnumerator<Wait>)wait.Target!);
            else if (!BeginWait(clock)) break;
        }
        stepping = false;
        if (steps.Count == 0) IsRunning = false;
        if (!IsRunning) Dispose();
    }

    /// Begins the wait. Returns true if there is nothing to wait for, such as 0 seconds or a routine that has ended.
    bool BeginWait(Clock clock)
    {
        stepFrame = clock.Frame;
        switch (wait.What)
        {
            case Wait.Kind.Seconds:
                due = clock.Now + wait.Time;
                return wait.Time <= 0;
            case Wait.Kind.RealSeconds:
                due = clock.RealNow + wait.Time;
                return wait.Time <= 0;
            case Wait.Kind.Routine or Wait.Kind.Tween:
                return IsDue(clock);
            default:
                return false;
        }
    }

    /// Runs the iterator to its next wait; false at its end. An exception is logged and ends only this iterator, not the one that waits for it.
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
        while (steps.TryPop(out var open)) Dispose(open);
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

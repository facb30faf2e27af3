namespace Engine;

/// <summary>Steps the routines of a world, in the order in which they were started.</summary>
public sealed class RoutineRunner(Clock clock)
{
    readonly List<Routine> _running = [];

    /// <summary>Starts a routine, and runs its first step before this returns.</summary>
    internal Routine Start(Component? owner, IEnumerator<Wait> body)
    {
        var routine = new Routine(owner, body);
        owner?.Adopt(routine);
        _running.Add(routine);
        routine.Step(clock);
        return routine;
    }

    internal void Resume()
    {
        // Leave out routines that start during this loop: their first step has run already.
        for (int i = 0, count = _running.Count; i < count; i++)
            if (_running[i] is { IsRunning: true, WaitsForEndOfFrame: false } routine && routine.IsDue(clock)) routine.Step(clock);
        _running.RemoveAll(static r => !r.IsRunning);
    }

    internal void ResumeAtEndOfFrame()
    {
        for (int i = 0, count = _running.Count; i < count; i++)
            if (_running[i] is { IsRunning: true, WaitsForEndOfFrame: true } routine) routine.Step(clock);
    }

    internal void StopAll()
    {
        foreach (var routine in _running.ToArray()) routine.Stop();
        _running.Clear();
    }
}

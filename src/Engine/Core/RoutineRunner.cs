namespace Engine;

/// Steps the routines of a world, in the order in which they were started.
public sealed class RoutineRunner(Clock clock)
{
    readonly List<Routine> running = [];

    /// Starts a routine, and runs its first step before this returns.
    internal Routine Start(Component? owner, IEnumerator<Wait> body)
    {
        var routine = new Routine(owner, body);
        owner?.Adopt(routine);
        running.Add(routine);
        routine.Step(clock);
        return routine;
    }

    internal void Resume()
    {
        // Leave out routines that start during this loop: their first step has run already.
        for (int i = 0, count = running.Count; i < count; i++)
            if (running[i] is { IsRunning: true, WaitsForEndOfFrame: false } routine && routine.IsDue(clock)) routine.Step(clock);
        running.RemoveAll(static r => !r.IsRunning);
    }

    internal void ResumeAtEndOfFrame()
    {
        for (int i = 0, count = running.Count; i < count; i++)
            if (running[i] is { IsRunning: true, WaitsForEndOfFrame: true } routine) routine.Step(clock);
    }

    internal void StopAll()
    {
        foreach (var routine in running.ToArray()) routine.Stop();
        running.Clear();
    }
}

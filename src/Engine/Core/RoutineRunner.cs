namespace Engine;

/// Steps the routines of a world, in the order in which they were started.
public sealed class RoutineRunner(Clock clock)
{
    readonly List<Routine> running = [];

    /// The first step runs inside this call.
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
        // Routines started meanwhile had their first step already.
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

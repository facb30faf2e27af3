namespace Fernwick;

/// <summary>Runs code on the thread of the game. `Run` and all functions with a delay can be called on any thread.</summary>
public sealed partial class MainThreadHelper : SingletonComponent<MainThreadHelper>
{
    public void Run(Action action) => World.Post(action);

    /// <summary>Runs the action after the end of `frameCount` frames; for 0, at the start of the next frame.</summary>
    public void RunAfterFrame(int frameCount, Action action)
    {
        RunRoutineOnMainThread(Later());

        IEnumerator<Wait> Later()
        {
            for (var i = 0; i < frameCount; i++) yield return Wait.EndOfFrame;
            action();
        }
    }

    /// <summary>The delay is in real seconds, even if the game's clock stands still.</summary>
    public void RunWithDelay(float delay, Action action)
    {
        RunRoutineOnMainThread(Later());

        IEnumerator<Wait> Later()
        {
            yield return Wait.RealSeconds(delay);
            action();
        }
    }

    /// <summary>Runs a routine for callers that are no component.</summary>
    public Routine RunRoutine(IEnumerator<Wait> routine) => StartRoutine(routine);
    public void RunRoutineOnMainThread(IEnumerator<Wait> routine) => World.Post(() => StartRoutine(routine));
}

namespace Fernwick;

/// Runs code on the thread of the game. `Run` and all functions with a delay can be called on any thread.
public sealed partial class MainThreadHelper : SingletonComponent<MainThreadHelper>
{
    public void Run(Action action) => World.Post(action);

    /// Runs the action after the end of `frameCount` frames; for 0, at the start of the next frame.
    public void RunAfterFrame(int frameCount, Action action)
    {
        RunRoutineOnMainThread(Later());

        IEnumerator<Wait> Later()
        {
            for (var i = 0; i < frameCount; i++) yield return Wait.EndOfFrame;
            action();
        }
    }

    /// The delay is in real seconds, even if the game's clock stands still.
    public void RunWithDelay(float delay, Action action)
    {
        RunRoutineOnMainThread(Later());

        IEnumerator<Wait> Later()
        {
            yield return Wait.RealSeconds(delay);
            action();
        }
    }

    /// Runs a routine for callers that are no component.
    public Routine RunRoutine(IEnumerator<Wait> routine) => StartRoutine(routine);
    public void RunRoutineOnMainThread(IEnumerator<Wait> routine) => World.Post(() => StartRoutine(routine));
}

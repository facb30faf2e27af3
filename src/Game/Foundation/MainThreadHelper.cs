namespace Fernwick;

/// Hands work to the thread of the game. Run and everything that delays may be called from any thread.
public sealed partial class MainThreadHelper : SingletonComponent<MainThreadHelper>
{
    public void Run(Action action) => World.Post(action);

    /// A frame ends as often as frameCount says before the action runs; for 0 that is the start of the next frame.
    public void RunAfterFrame(int frameCount, Action action)
    {
        RunRoutineOnMainThread(Later());

        IEnumerator<Wait> Later()
        {
            for (var i = 0; i < frameCount; i++) yield return Wait.EndOfFrame;
            action();
        }
    }

    /// The delay is real time: it passes while the game's clock stands still.
    public void RunWithDelay(float delay, Action action)
    {
        RunRoutineOnMainThread(Later());

        IEnumerator<Wait> Later()
        {
            yield return Wait.RealSeconds(delay);
            action();
        }
    }

    /// For callers that have no component of their own.
    public Routine RunRoutine(IEnumerator<Wait> routine) => StartRoutine(routine);
    public void RunRoutineOnMainThread(IEnumerator<Wait> routine) => World.Post(() => StartRoutine(routine));
}

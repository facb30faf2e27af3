namespace Fernwick;

/// <summary>Asks the cloud until it answers, or until the time or the tries are used up. A new question cancels the one before, which then counts as
/// failed. But while the player waits for an answer, a question in the background fails instead.</summary>
public sealed class CloudQuestion
{
    /// <summary>Never disposed: `Stop` may still be called after a restart of the game has ended the routine.</summary>
    CancellationTokenSource? _running;

    bool _isPlayerWaiting;

    public bool IsRunning => _running is not null;

    public void Stop() => _running?.Cancel();

    /// <summary>Calls `onEnd` with the answer, or with null after a failure.
    /// Never calls it before this method returns, because the caller may be changing the player's record.</summary>
    public Wait Ask<T>(FetchData how, Func<ICloud, CancellationToken, Task<T>> question, Action<T?> onEnd) where T : class
    {
        if (_isPlayerWaiting && how.DimmerID == "") return ProtocolManager.I.StartRoutine(Refuse(onEnd));
        Stop();
        return ProtocolManager.I.StartRoutine(Process(how, question, onEnd));
    }

    static IEnumerator<Wait> Refuse<T>(Action<T?> onEnd) where T : class
    {
        yield return Wait.NextFrame;
        onEnd(null);
    }

    IEnumerator<Wait> Process<T>(FetchData how, Func<ICloud, CancellationToken, Task<T>> question, Action<T?> onEnd) where T : class
    {
        var running = _running = new(TimeSpan.FromSeconds(how.TimeoutInSeconds));
        _isPlayerWaiting = how.DimmerID != "";
        var answer = Task.FromResult<T?>(null);
        var isLast = false;
        try
        {
            using (how.DimmerID == "" ? null : TopDimmer.I.Hold(how.DimmerID))
            using (how.DimmerID == "" ? null : ProgressDimmer.I.Hold(how.DimmerID))
            {
                while (CloudLink.I is { Time.IsAwaited: true } && !running.IsCancellationRequested) yield return Wait.NextFrame;
                if (ContestManager.IsConnected) answer = Try(how, question, CloudLink.I.Cloud, running.Token);
                do yield return Wait.NextFrame; while (!answer.IsCompleted);
            }
        }
        finally
        {
            // Also runs if a restart of the game ends the routine.
            isLast = _running == running;
            if (isLast) (_running, _isPlayerWaiting) = (null, false);
        }
        if (isLast && !(Global.ContestManager.IsAnswered = answer.Result is not null)) Global.ContestManager.WaitForCloud();
        onEnd(answer.Result);
    }

    static async Task<T?> Try<T>(FetchData how, Func<ICloud, CancellationToken, Task<T>> question, ICloud cloud,
        CancellationToken stop) where T : class
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return await question(cloud, stop).WaitAsync(stop);
            }
            catch (Exception e)
            {
                // The question was cancelled, or its time is up.
                if (stop.IsCancellationRequested) return null;
                Log.Info("MultiPlay", $"The cloud did not answer: {e.Message}");
            }
            if (tries == how.Tries) return null;
            await Task.Delay(TimeSpan.FromSeconds(how.DelayAfterFailure), stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }
}

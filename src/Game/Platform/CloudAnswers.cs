namespace Fernwick;

public static class CloudAnswers
{
    /// <summary>Calls back on the game's thread, in a later frame: with true and the result of the task, or with false if it has failed. The log
    /// names the failed question by its `title`.</summary>
    public static void HandleTask<T>(this Task<T> task, string title, Action<bool, T?> callback)
    {
        var world = World.Current;
        task.ContinueWith(ended => world.Post(() =>
        {
            if (!ended.IsCompletedSuccessfully) PrintInnerExceptions(ended.Exception, title);
            callback(ended.IsCompletedSuccessfully, ended.IsCompletedSuccessfully ? ended.Result : default);
        }), TaskContinuationOptions.ExecuteSynchronously);
    }

    public static void HandleTask(this Task task, string title, Action<bool> callback) =>
        WaitFor(task).HandleTask(title, (isDone, _) => callback(isDone));

    static async Task<bool> WaitFor(Task task)
    {
        await task;
        return true;
    }

    /// <summary>Asks until an answer comes. A question without an answer is given up soon, because a connection from before a pause may never answer.
    /// Each later question gets more time, in case the server is slow.</summary>
    public static IEnumerator<Wait> AskUntilAnswered<T>(string title, Func<CancellationToken, Task<T>> ask, Action<T> callback)
    {
        const float SecondsBetweenTries = 3;
        for (var patience = SecondsBetweenTries; ; patience += SecondsBetweenTries)
        {
            using var stop = new CancellationTokenSource();
            try
            {
                var (answer, clock) = (new Answer<T>(ask(stop.Token), title), World.Current.Clock);
                for (var end = clock.RealNow + patience; !answer.HasCome && clock.RealNow < end;) yield return Wait.NextFrame;
                if (answer.IsSuccess)
                {
                    callback(answer.Value!);
                    yield break;
                }
                if (answer.HasCome) yield return Wait.RealSeconds(SecondsBetweenTries);
            }
            finally
            {
                // Also runs if the routine is stopped.
                stop.Cancel();
            }
        }
    }

    /// <summary>A cloud that can't be reached is no error of the game.</summary>
    static void PrintInnerExceptions(AggregateException? exception, string title)
    {
        var messages = exception?.Flatten().InnerExceptions.Select(static inner => inner.Message) ?? ["cancelled"];
        Log.Info("Cloud", $"{title} failed: {string.Join(" ", messages)}");
    }
}

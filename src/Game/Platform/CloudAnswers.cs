namespace Fernwick;

public static class CloudAnswers
{
    /// Calls back on the game's thread, in a later frame: with true and the result of the task, or with false if it has failed. The log names the
    /// failed question by its `title`.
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

    /// A cloud that can't be reached is no error of the game.
    static void PrintInnerExceptions(AggregateException? exception, string title)
    {
        var messages = exception?.Flatten().InnerExceptions.Select(static inner => inner.Message) ?? ["cancelled"];
        Log.Info("Cloud", $"{title} failed: {string.Join(" ", messages)}");
    }
}

using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Game.Tests;

/// <summary>Waits in real time for another thread, the disk or a server, however fast the game runs.</summary>
static class Patience
{
    static readonly TimeSpan _limit = TimeSpan.FromMinutes(3);

    public static void Until(Func<bool> condition, Action? play = null, Func<Exception>? stuck = null,
        [CallerArgumentExpression(nameof(condition))] string awaited = "")
    {
        for (var start = Stopwatch.GetTimestamp(); !condition(); Thread.Sleep(1))
        {
            if (Stopwatch.GetElapsedTime(start) > _limit)
                throw stuck?.Invoke() ?? new TimeoutException($"This did not come true within {_limit.TotalMinutes} minutes: {awaited}");
            play?.Invoke();
        }
    }

    /// <summary>Deletes a folder with its content. A game that has ended may still write there for a moment.</summary>
    public static void Delete(string folder) => Until(() =>
    {
        try
        {
            Directory.Delete(folder, true);
            return true;
        }
        catch (IOException) when (Directory.Exists(folder))
        {
            return false;
        }
    });
}

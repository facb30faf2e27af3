using System.Diagnostics;

namespace Fernwick;

/// <summary>Finds out whether the cloud can be reached. Callers that wait at the same time share one answer.</summary>
public sealed partial class MainThreadHelper
{
    // Seconds.
    const float MinPingRetryDelay = 3, MinPingRetryDelayAddValue = 1, DefaultPingTimeout = 30;

    /// <summary>A caller that waits for the cloud. Without a time limit, it is only called back after a success.</summary>
    sealed record PingCallback(string PingID, float TimeOutInSeconds, Action<bool> Callback)
    {
        public bool IsInfiniteTry => TimeOutInSeconds <= 0;
    }

    readonly Queue<PingCallback> _pings = [];
    Routine? _pinging;

    /// <summary>Sends a small question to the cloud. Until this is set, the cloud counts as out of reach.</summary>
    public Func<CancellationToken, Task>? Ping { get; set; }

    /// <summary>Seconds that the last answer took; -1 before the first answer.</summary>
    public float LastPingDuration { get; private set; } = -1;

    /// <summary>Calls back once the cloud answers, however long that takes.</summary>
    public void AddPingCallback(string pingID, Action callback) => AddPingCallback(pingID, isReached =>
    {
        if (isReached) callback();
    }, 0);

    /// <summary>Calls back with true once the cloud answers, or with false when the time is over; 0 means no limit. Callers that come while others
    /// wait get the same answer, whatever their own limit.</summary>
    public void AddPingCallback(string pingID, Action<bool> callback, float timeOutInSeconds)
    {
        _pings.Enqueue(new(pingID, timeOutInSeconds, callback));
        if (_pinging is not { IsRunning: true }) _pinging = StartRoutine(ProcessPings());
    }

    public void RemovePingCallback(string pingID)
    {
        for (var left = _pings.Count; left > 0; left--)
        {
            var ping = _pings.Dequeue();
            if (ping.PingID != pingID) _pings.Enqueue(ping);
        }
    }

    IEnumerator<Wait> ProcessPings()
    {
        // Never call back within the call of `AddPingCallback`.
        yield return Wait.NextFrame;
        while (_pings.Count > 0)
        {
            var isReached = false;
            yield return Wait.For(ProcessRound(_pings.Peek(), answer => isReached = answer));
            // A callback may remove others from the queue.
            for (var left = _pings.Count; left > 0 && _pings.TryDequeue(out var ping); left--) Tell(ping, isReached);
        }
    }

    /// <summary>Asks the cloud again and again, after longer and longer pauses,
    /// until it answers or the time limit of the `first` caller is over.</summary>
    IEnumerator<Wait> ProcessRound(PingCallback first, Action<bool> onEnd)
    {
        var deadline = first.IsInfiniteTry ? double.PositiveInfinity : World.Clock.RealNow + first.TimeOutInSeconds;
        for (var delay = MinPingRetryDelay; World.Clock.RealNow < deadline; delay += MinPingRetryDelayAddValue)
        {
            var answer = Measure(Ping);
            while (!answer.IsCompleted && World.Clock.RealNow < deadline) yield return Wait.NextFrame;
            if (answer is { IsCompleted: true, Result: >= 0 and var duration })
            {
                LastPingDuration = duration;
                onEnd(true);
                yield break;
            }
            yield return Wait.RealSeconds(delay);
        }
    }

    /// <summary>Returns the seconds until the answer, or -1 without one.</summary>
    static async Task<float> Measure(Func<CancellationToken, Task>? ping)
    {
        if (ping is null) return -1;
        using var stop = new CancellationTokenSource(TimeSpan.FromSeconds(DefaultPingTimeout));
        var began = Stopwatch.GetTimestamp();
        try
        {
            await ping(stop.Token).WaitAsync(stop.Token).ConfigureAwait(false);
            return (float)Stopwatch.GetElapsedTime(began).TotalSeconds;
        }
        catch (Exception e)
        {
            Log.Info("Cloud", $"[Ping]Fail:{e.Message}");
            return -1;
        }
    }

    /// <summary>An error in one callback must not stop the others.</summary>
    static void Tell(PingCallback ping, bool isReached)
    {
        if (isReached) Log.Info("Cloud", $"[Ping]FireCallbacks:{ping.PingID}");
        try
        {
            ping.Callback(isReached);
        }
        catch (Exception e)
        {
            Log.Error("Cloud", $"{ping.PingID} failed.", e);
        }
    }
}

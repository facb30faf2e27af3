using System.Diagnostics;

namespace Fernwick;

/// Finds out whether the cloud can be reached, once for everybody who waits for it.
public sealed partial class MainThreadHelper
{
    // Seconds.
    const float MinPingRetryDelay = 3, MinPingRetryDelayAddValue = 1, DefaultPingTimeout = 30;

    /// Somebody who waits for the cloud. Without a time limit, they only hear of a success.
    sealed record PingCallback(string PingID, float TimeOutInSeconds, Action<bool> Callback)
    {
        public bool IsInfiniteTry => TimeOutInSeconds <= 0;
    }

    readonly Queue<PingCallback> _pings = [];
    Routine? _pinging;

    /// Sends a small question to the cloud. Until this is set, the cloud counts as out of reach.
    public Func<CancellationToken, Task>? Ping { get; set; }

    /// Seconds until the last answer came; -1 before the first one.
    public float LastPingDuration { get; private set; } = -1;

    /// Calls back once the cloud answers, however long that takes.
    public void AddPingCallback(string pingID, Action callback) => AddPingCallback(pingID, isReached =>
    {
        if (isReached) callback();
    }, 0);

    /// Calls back once the cloud answers, or after this time with false; 0 means no limit. A caller that comes while others wait gets their
    /// answer.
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
        // Never call back within the call that asks.
        yield return Wait.NextFrame;
        while (_pings.Count > 0)
        {
            var isReached = false;
            yield return Wait.For(ProcessRound(_pings.Peek(), answer => isReached = answer));
            // A callback may remove others from the queue.
            for (var left = _pings.Count; left > 0 && _pings.TryDequeue(out var ping); left--) Tell(ping, isReached);
        }
    }

    /// Tries again after longer and longer pauses, until the cloud answers or the time of the first one who waits is over.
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

    /// Returns the seconds until the answer, or -1 without one.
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

    /// An error in one callback must not stop the others.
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

using System.Diagnostics;

namespace Fernwick;

/// Finds out whether the cloud can be reached, for all who wait for it together.
public sealed partial class MainThreadHelper
{
    // Seconds.
    const float MIN_PING_RETRY_DELAY = 3, MIN_PING_RETRY_DELAY_ADD_VALUE = 1, DEFAULT_PING_TIMEOUT = 30;

    /// Without a limit it is only told of a success.
    sealed record PingCallback(string PingID, float TimeOutInSeconds, Action<bool> Callback)
    {
        public bool IsInfiniteTry => TimeOutInSeconds <= 0;
    }

    readonly Queue<PingCallback> _pings = [];
    Routine? _pinging;

    /// A small question to the cloud. Until there is one, nobody answers.
    public Func<CancellationToken, Task>? Ping { get; set; }

    /// Seconds that the last answer took; -1 before the first.
    public float LastPingDuration { get; private set; } = -1;

    /// Once the cloud answers, however long that takes.
    public void AddPingCallback(string pingID, Action callback) => AddPingCallback(pingID, isReached =>
    {
        if (isReached) callback();
    }, 0);

    /// Also told when nobody has answered after so many seconds; 0 for no limit. Whoever comes while others wait hears what they hear.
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
        // Never within the call that asks.
        yield return Wait.NextFrame;
        while (_pings.Count > 0)
        {
            var isReached = false;
            yield return Wait.For(ProcessRound(_pings.Peek(), answer => isReached = answer));
            // Any of them may take others off the list.
            for (var left = _pings.Count; left > 0 && _pings.TryDequeue(out var ping); left--) Tell(ping, isReached);
        }
    }

    /// Tries ever more seldom until there is an answer, or the first one who waits has waited long enough.
    IEnumerator<Wait> ProcessRound(PingCallback first, Action<bool> onEnd)
    {
        var deadline = first.IsInfiniteTry ? double.PositiveInfinity : World.Clock.RealNow + first.TimeOutInSeconds;
        for (var delay = MIN_PING_RETRY_DELAY; World.Clock.RealNow < deadline; delay += MIN_PING_RETRY_DELAY_ADD_VALUE)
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

    /// Seconds until the answer; -1 without one.
    static async Task<float> Measure(Func<CancellationToken, Task>? ping)
    {
        if (ping is null) return -1;
        using var stop = new CancellationTokenSource(TimeSpan.FromSeconds(DEFAULT_PING_TIMEOUT));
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

    /// An error of one is not the business of the others.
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

using System.Diagnostics;

namespace Fernwick;

public sealed partial class CloudLink
{
    const float SecondsBetweenTries = 3;

    (DateTime Time, long At)? _lastSynced;
    double _lobbyServerTimeSyncWaitTime = double.MaxValue;

    public bool HasServerTime => IsAlone || _lastSynced is not null;

    /// For a moment the lobby waits before it shows that there is no connection.
    public bool IsWaitingLobbyServerTimeSync => !HasServerTime && World.Current.Clock.RealNow < _lobbyServerTimeSyncWaitTime;

    /// Goes on by itself from the last answer: whoever sets this computer's clock doesn't move it. The game's clock until there is an answer.
    public DateTime ServerTimeInUTC =>
        (_lastSynced is { } synced ? synced.Time + Stopwatch.GetElapsedTime(synced.At) : GameTimeManager.UtcNow).AddSeconds(ServerTimeOffset);

    /// Seconds by which developers have set it ahead.
    public static int ServerTimeOffset => GameBuild.IsRelease() ? 0 : Global.Notes?.devServerTimeOffset ?? 0;

    public DateTime ServerTimeInLocal => GameTimeManager.ToLocal(ServerTimeInUTC);

    /// After the clock has leapt.
    public void AskTime()
    {
        if (_owner.Exists()) _owner.StartRoutine(ProcessInitServerTimeSync());
    }

    /// Asks until there is an answer. Also after each pause, since the count may stand still while the computer sleeps.
    IEnumerator<Wait> ProcessInitServerTimeSync()
    {
        for (var isDone = IsAlone; !isDone;)
        {
            cloud.GetTime().HandleTask("GetServerTime", (isSuccess, time) =>
            {
                if (!isSuccess) return;
                (isDone, _lastSynced) = (true, (time, Stopwatch.GetTimestamp()));
                GameTimeManager.PutRight(time);
            });
            yield return Wait.RealSeconds(SecondsBetweenTries);
        }
    }
}

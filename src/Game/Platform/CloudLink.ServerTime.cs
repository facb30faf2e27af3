using System.Diagnostics;

namespace Fernwick;

public sealed partial class CloudLink
{
    const float SecondsBetweenTries = 3;

    (DateTime Time, long At)? _lastSynced;
    double _lobbyServerTimeSyncWaitTime = double.MaxValue;

    public bool HasServerTime => IsAlone || _lastSynced is not null;

    /// True while the lobby still waits for the server's time, before it says that there is no connection.
    public bool IsWaitingLobbyServerTimeSync => !HasServerTime && World.Current.Clock.RealNow < _lobbyServerTimeSyncWaitTime;

    /// The server's last answer, counted on by a stopwatch, so that setting this computer's clock changes nothing. Without an answer, the game's
    /// time.
    public DateTime ServerTimeInUTC =>
        (_lastSynced is { } synced ? synced.Time + Stopwatch.GetElapsedTime(synced.At) : GameTimeManager.UtcNow).AddSeconds(ServerTimeOffset);

    /// Seconds by which developers have set the server's time ahead.
    public static int ServerTimeOffset => GameBuild.IsRelease() ? 0 : Global.Notes?.devServerTimeOffset ?? 0;

    public DateTime ServerTimeInLocal => GameTimeManager.ToLocal(ServerTimeInUTC);

    /// Asks the server for its time. Called after a pause and after this computer's clock was set.
    public void AskTime()
    {
        if (_owner.Exists()) _owner.StartRoutine(ProcessInitServerTimeSync());
    }

    /// Asks until there is an answer. Needed after each pause: the stopwatch may stand still while the computer sleeps.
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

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

    /// The server's time: its last answer, and the time since then by a stopwatch, so that setting this computer's clock changes nothing. The game's
    /// own time if there was no answer.
    public DateTime ServerTimeInUTC =>
        (_lastSynced is { } synced ? synced.Time + Stopwatch.GetElapsedTime(synced.At) : GameTimeManager.UtcNow).AddSeconds(ServerTimeOffset);

    /// Seconds by which developers have set the server's time ahead.
    public static int ServerTimeOffset => GameBuild.IsRelease() ? 0 : Global.Notes?.devServerTimeOffset ?? 0;

    public DateTime ServerTimeInLocal => GameTimeManager.ToLocal(ServerTimeInUTC);

    Routine? _timeQuestion;

    /// Asks the server for its time until it answers. Called after each pause, since the stopwatch may stand still while the computer sleeps, and
    /// after this computer's clock was set. Answers to earlier questions no longer count: they may be as old as the pause.
    public void AskTime()
    {
        if (IsAlone || !_owner.Exists()) return;
        _timeQuestion?.Stop();
        _timeQuestion = _owner.StartRoutine(AskUntilAnswered("GetServerTime", stop => cloud.GetTime(stop), time =>
        {
            _lastSynced = (time, Stopwatch.GetTimestamp());
            GameTimeManager.PutRight(time);
        }));
    }
}

using System.Diagnostics;

namespace Fernwick;

/// <summary>The server's time, by which all contests go. Without a server, it is the game's own.</summary>
public sealed class ServerTime(ICloud cloud)
{
    (DateTime Time, long At)? _answer;
    double _endOfPatience = double.MaxValue;
    Routine? _question;

    public bool IsKnown => cloud is LocalCloud || _answer is not null;

    /// <summary>True while the lobby still waits for this time, before it says that there is no connection.</summary>
    public bool IsAwaited => !IsKnown && World.Current.Clock.RealNow < _endOfPatience;

    /// <summary>The server's last answer, and the time since then by a stopwatch, so that setting this computer's clock changes nothing. The game's
    /// own time if there was no answer.</summary>
    public DateTime UtcNow =>
        (_answer is { } answer ? answer.Time + Stopwatch.GetElapsedTime(answer.At) : GameTimeManager.UtcNow).AddSeconds(Offset);

    public DateTime Now => GameTimeManager.ToLocal(UtcNow);

    /// <summary>Seconds by which developers have set the server's time ahead.</summary>
    public static int Offset => GameBuild.IsRelease() ? 0 : Global.Notes?.devServerTimeOffset ?? 0;

    /// <summary>Called whenever the game begins with the title.</summary>
    public void Begin()
    {
        _endOfPatience = World.Current.Clock.RealNow + ConstDataManager.I.Data.lobbyNetworkWaitTimeInSeconds;
        Ask();
    }

    /// <summary>Asks the server until it answers. Called after each pause, since the stopwatch may stand still while the computer sleeps, and after
    /// this computer's clock was set. Answers to earlier questions no longer count: they may be as old as the pause.</summary>
    public void Ask()
    {
        if (cloud is LocalCloud) return;
        _question?.Stop();
        _question = ProtocolManager.I.StartRoutine(CloudAnswers.AskUntilAnswered("GetServerTime", stop => cloud.GetTime(stop), time =>
        {
            _answer = (time, Stopwatch.GetTimestamp());
            GameTimeManager.PutRight(time);
        }));
    }
}

namespace Fernwick;

/// <summary>Sends the logs of unattended runs on this computer to a server, without starting the game: `-sendlogs 1`.
/// Builds for players ignore it.</summary>
public sealed class SendLogs : Component
{
    internal const string Argument = "sendlogs";

    const float RunningTimeInMinutes = 330, Interval = 2.5f, AliveInterval = 120;
    const int MaxSendingJob = 10;

    protected override void OnStart()
    {
        if (World.Find<ServerAddress>() is not { } server)
        {
            World.App.Fail("There is no server to send anything to: --server names one.");
            return;
        }
        StartRoutine(RoutineLogAsAlive());
        StartRoutine(Process(CloudLink.Connect(server.Value).Cloud));
    }

    /// <summary>Writes a line now and then, so that a program that watches this one knows that it still runs.</summary>
    static IEnumerator<Wait> RoutineLogAsAlive()
    {
        while (true)
        {
            yield return Wait.RealSeconds(AliveInterval);
            Log.Info("SendLog", "Is Running...");
        }
    }

    IEnumerator<Wait> Process(ICloud cloud)
    {
        var (logs, end) = (LogScheduler.I, World.Clock.RealNow + RunningTimeInMinutes * 60);
        Log.Info("SendLog", $"Start. EndDelay:{RunningTimeInMinutes}");
        while (World.Clock.RealNow < end)
        {
            var batch = new Answer<int>(Task.Run(() => logs.SendAll(cloud, MaxSendingJob)), "SendLog");
            while (!batch.HasCome) yield return Wait.NextFrame;
            if (batch.Value > 0) Log.Info("SendLog", $"{batch.Value} logs are sent.");
            yield return Wait.RealSeconds(Interval);
        }
        Log.Info("SendLog", $"Trigger : End({DateTime.Now})");
        Log.Info("SendLog", "Application.Quit");
        World.App.Quit();
    }
}

namespace Fernwick;

/// Sends the logs of unattended runs on this computer to a server, without starting the game: `-sendlogs 1`. Builds for players ignore it.
public sealed class SendLogs : Component
{
    internal const string Argument = "sendlogs";

    const float RUNNING_TIME_IN_MINUTES = 330, INTERVAL = 2.5f, AliveInterval = 120;
    const int MAX_SENDING_JOB = 10;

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

    /// Writes a line now and then: a program that watches this one may take silence for its end.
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
        var (logs, end) = (LogScheduler.I, World.Clock.RealNow + RUNNING_TIME_IN_MINUTES * 60);
        Log.Info("SendLog", $"Start. EndDelay:{RUNNING_TIME_IN_MINUTES}");
        while (World.Clock.RealNow < end)
        {
            var batch = new Answer<int>(Task.Run(() => logs.SendAll(cloud, MAX_SENDING_JOB)), "SendLog");
            while (!batch.HasCome) yield return Wait.NextFrame;
            if (batch.Value > 0) Log.Info("SendLog", $"{batch.Value} logs are sent.");
            yield return Wait.RealSeconds(INTERVAL);
        }
        Log.Info("SendLog", $"Trigger : End({DateTime.Now})");
        Log.Info("SendLog", "Application.Quit");
        World.App.Quit();
    }
}

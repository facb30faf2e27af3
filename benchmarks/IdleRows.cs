using System.Diagnostics;

/// <summary>Processor time that the game takes while nobody plays, in percent of one core.</summary>
static class IdleRows
{
    static readonly TimeSpan _duration = TimeSpan.FromSeconds(4);

    public static void Run(Bench bench)
    {
        const string Fair = "fair at rest: processor", Minimised = "minimised: processor";
        if (!bench.Wants(Fair) && !bench.Wants(Minimised)) return;
        using var game = new OpenGame();
        game.GoToFair(30);
        using var window = new Window("Bench");
        window.Show(WindowPlace.ParseSize("540x960"));
        window.Play(game.World);
        Measure(window);
        bench.AtMost(Fair, 100, Measure(window), "%");
        game.World.App.Pause(true);
        bench.AtMost(Minimised, 1, Measure(window), "%");
    }

    static double Measure(Window window)
    {
        var (start, used) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime);
        while (Stopwatch.GetElapsedTime(start) < _duration) window.Frame();
        return (Environment.CpuUsage.TotalTime - used) / Stopwatch.GetElapsedTime(start) * 100;
    }
}

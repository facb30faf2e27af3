using System.Diagnostics;
using Fernwick;

/// <summary>Levels that automatic players play per second, without a screen. Balancing needs many games.</summary>
static class LevelRows
{
    const int Cores = 8;
    static readonly TimeSpan _duration = TimeSpan.FromSeconds(5);

    public static void Run(Bench bench)
    {
        const string Name = "levels: random player, on 8 cores";
        if (!bench.Wants(Name)) return;
        var levels = Directory.GetFiles(Content.FileOf("Levels/1"), "*.txt").Order()
            .Select(static file => LevelText.Read(file, File.ReadAllText(file), [])).ToArray();
        Play(levels, MakeGame);
        bench.AtLeast(Name, 1000, Play(levels, MakeGame), "/s", Play(levels, static () => new BareBoard().Play));
    }

    static Action<InGameLevelData_Editor, ulong> MakeGame()
    {
        var game = new HeadlessGame(HeadlessGame.RandomPlayer);
        return (level, seed) => game.Play(level, seed);
    }

    /// <summary>Returns the levels played per second on 8 cores. Counts only the processor time of this process,
    /// whatever else the machine does. Each core has a player of its own.</summary>
    static double Play(InGameLevelData_Editor[] levels, Func<Action<InGameLevelData_Editor, ulong>> makePlayer)
    {
        var played = 0;
        var (start, used) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime);
        Parallel.For(0, Environment.ProcessorCount, core =>
        {
            var play = makePlayer();
            var count = 0;
            for (; Stopwatch.GetElapsedTime(start) < _duration; count++)
                play(levels[(core + count * Environment.ProcessorCount) % levels.Length], (ulong)count);
            Interlocked.Add(ref played, count);
        });
        return played / (Environment.CpuUsage.TotalTime - used).TotalSeconds * Cores;
    }
}

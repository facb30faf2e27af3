using System.Diagnostics;
using Fernwick;

/// How fast levels are played when nobody watches: balancing needs many.
static class LevelRows
{
    static readonly TimeSpan duration = TimeSpan.FromSeconds(5);

    public static void Run(Bench bench)
    {
        const string name = "levels: random player, on all cores";
        if (!bench.Wants(name)) return;
        foreach (var category in (ReadOnlySpan<string>)["Level", "System"]) Log.Silence(category);
        var levels = Directory.GetFiles(Content.FileOf("Levels/1"), "*.txt").Order().Select(static file => LevelText.Read(file, File.ReadAllText(file), [])).ToArray();
        Play(levels);
        bench.AtLeast(name, 1000, Play(levels) / duration.TotalSeconds, "/s");
    }

    /// How many were played in that time.
    static int Play(InGameLevelData_Editor[] levels)
    {
        var played = 0;
        var start = Stopwatch.GetTimestamp();
        Parallel.For(0, Environment.ProcessorCount, core =>
        {
            using var game = new HeadlessGame(HeadlessGame.RandomPlayer);
            for (var i = core; Stopwatch.GetElapsedTime(start) < duration; i++)
            {
                game.Play(levels[i % levels.Length], (ulong)i);
                Interlocked.Increment(ref played);
            }
        });
        return played;
    }
}

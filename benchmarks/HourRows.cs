using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Fernwick;

/// <summary>Memory that the game takes while a player opens everything for an hour, in fast motion. All resident memory counts, as in a system
/// monitor: program, runtime, sounds, pictures, and the window's own pixels, which are drawn in memory as without a graphics card.</summary>
static unsafe class HourRows
{
    public const string Hour = "--hour";
    const int Minutes = 60, EarlyMinutes = 10;

    /// <summary>The first day begins at `FirstLevel`, where all contents are open.
    /// Each day has `LevelsADay` levels, and begins `LevelsBetweenDays` levels after the one before.</summary>
    const int FirstLevel = 65, LevelsBetweenDays = 60, LevelsADay = 4;

    /// <summary>Only one of this many frames is drawn.</summary>
    const int FramesForPicture = 6;

    public static void Run(Bench bench)
    {
        Measure(bench, "540x960", 300);
        Measure(bench, "3840x2160", 700);
    }

    static void Measure(Bench bench, string size, int most)
    {
        string name = $"hour of everything, {size}: resident memory", growth = $"hour of everything, {size}: beside ten minutes";
        if (!bench.Wants(name) && !bench.Wants(growth)) return;
        // Measure in a process of its own, whose memory holds nothing else.
        var start = new ProcessStartInfo(Environment.ProcessPath!, [Hour, size]) { RedirectStandardOutput = true };
        start.Environment["SDL_AUDIO_DRIVER"] = "dummy";
        // Use the same settings as the game's own project file.
        start.Environment["DOTNET_TieredPGO"] = "0";
        start.Environment["DOTNET_GCConserveMemory"] = "7";
        start.Environment["DOTNET_GCGen0MaxBudget"] = "600000";
        using var player = Process.Start(start)!;
        var megabytes = new List<double>();
        while (player.StandardOutput.ReadLine() is { } line)
            if (double.TryParse(line, CultureInfo.InvariantCulture, out var value)) megabytes.Add(value);
        if (megabytes.Count < Minutes) throw new InvalidOperationException("The hour came to no end.");
        bench.AtMost(name, most, megabytes.Max(), "MB");
        bench.Beside(growth, 1.05, megabytes[^EarlyMinutes..].Average(), megabytes[..EarlyMinutes].Max(), "MB");
    }

    /// <summary>Plays for an hour, and prints the memory after each minute.</summary>
    public static int Play(string size)
    {
        var place = WindowPlace.ParseSize(size)!.Value;
        var rowBytes = place.Width * 4;
        var pixels = (nint)NativeMemory.AllocZeroed((nuint)(rowBytes * place.Height));
        using var store = new KeyValueStore("");
        var clock = new MovedClock(new(2027, 3, 8, 12, 0, 0));
        using var surface = new MemorySurface(place.Width, place.Height, pixels, rowBytes);
        Renderer? renderer = null;
        var (frames, minutes) = (0, 0);
        using var visit = new CuriousVisit(store, clock) { Draw = Draw };
        using var speakers = new Speakers(visit.World);
        visit.World.App.TidiesMemory = true;
        visit.World.Screen.Size = surface.Size;
        renderer = new(visit.World, surface);
        visit.Enter();
        for (var day = 0; minutes < Minutes; day++)
        {
            visit.GoTo(FirstLevel + day * LevelsBetweenDays);
            visit.Explore(LevelsADay);
            clock.Now += TimeSpan.FromDays(1);
        }
        return 0;

        void Draw()
        {
            if (++frames % FramesForPicture == 0) renderer?.Draw();
            if (frames % 3600 != 0) return;
            if (minutes++ >= Minutes) Environment.Exit(0);
            using var process = Process.GetCurrentProcess();
            Console.WriteLine((process.WorkingSet64 / 1e6).ToString(CultureInfo.InvariantCulture));
        }
    }
}

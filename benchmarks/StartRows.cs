using System.Diagnostics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

/// <summary>Time from the start of the process until the player sees the game.</summary>
static unsafe class StartRows
{
    public const string BareWindow = "--bare-window";
    const string FirstPicture = "first picture";
    const int Starts = 7;

    public static void Run(Bench bench)
    {
        MeasureFirstPicture(bench);
        MeasureFair(bench);
    }

    /// <summary>Starts the game with the data of a player who has been there before.</summary>
    static void MeasureFair(Bench bench)
    {
        const string Name = "start: process to a fair that answers";
        if (!bench.Wants(Name)) return;
        var data = Directory.CreateTempSubdirectory("fernwick").FullName;
        using (var game = new OpenGame(data)) game.GoToFair(30);
        var times = new double[Starts];
        for (var i = -1; i < Starts; i++) times[Math.Max(i, 0)] = Measure("The fair is open", "FernwickFair", "--tools", "--data", data);
        Directory.Delete(data, true);
        bench.AtMost(Name, 2000, Bench.MiddleOf(times), "ms");
    }

    static void MeasureFirstPicture(Bench bench)
    {
        const string Name = "start: process to first picture";
        if (!bench.Wants(Name)) return;
        var data = Directory.CreateTempSubdirectory("fernwick").FullName;
        var (times, bareTimes) = (new double[Starts], new double[Starts]);
        // The first start of the game and of the bare window only warms up the machine.
        for (var i = -1; i < Starts; i++)
        {
            times[Math.Max(i, 0)] = Measure(FirstPicture, "FernwickFair", "--tools", "--data", data);
            bareTimes[Math.Max(i, 0)] = Measure(FirstPicture, "Benchmarks", BareWindow);
        }
        Directory.Delete(data, true);
        bench.Beside(Name, 1.5, Bench.MiddleOf(times), Bench.MiddleOf(bareTimes), "ms");
    }

    /// <summary>Returns the milliseconds until the program prints these words.</summary>
    static double Measure(string words, string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, program), arguments) { RedirectStandardOutput = true,
            RedirectStandardError = true };
        var before = Stopwatch.GetTimestamp();
        using var process = Process.Start(start)!;
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (!line.Contains(words)) continue;
            var time = Stopwatch.GetElapsedTime(before).TotalMilliseconds;
            process.Kill();
            process.WaitForExit();
            return time;
        }
        throw new InvalidOperationException($"{program} ended without '{words}': {process.StandardError.ReadToEnd()}");
    }

    /// <summary>Shows a window with the same libraries and nothing else: the least time that a start can take.</summary>
    public static int ShowBareWindow()
    {
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        var window = SDL_CreateWindow("Bare", 540, 960, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        SDL_GL_CreateContext(window);
        using var gl = GRGlInterface.Create(static name => name.StartsWith("egl") ? 0 : SDL_GL_GetProcAddress(name));
        using var context = GRContext.CreateGl(gl);
        using var target = new GRBackendRenderTarget(540, 960, 0, 8, new GRGlFramebufferInfo(0, 0x8058));
        using var surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        surface.Canvas.Clear(SKColors.Black);
        context.Flush();
        SDL_GL_SwapWindow(window);
        Console.WriteLine("The first picture is on the screen.");
        Thread.Sleep(Timeout.Infinite);
        return 0;
    }
}

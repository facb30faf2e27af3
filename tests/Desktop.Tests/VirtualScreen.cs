using System.Diagnostics;

namespace Fernwick.Desktop.Tests;

/// <summary>A screen that exists in memory only, with a window manager on it.</summary>
public sealed class VirtualScreen : IDisposable
{
    static readonly string[] _tools = ["Xvfb", "openbox", "xdotool", "setxkbmap"];

    static readonly TimeSpan _patience = TimeSpan.FromMinutes(2);

    readonly Process _server, _manager;
    readonly string _display;

    public VirtualScreen()
    {
        _server = Start("Xvfb", "-displayfd", "1", "-screen", "0", "1280x1024x24", "-nolisten", "tcp");
        _display = $":{_server.StandardOutput.ReadLine()}";
        _manager = Start("openbox", "--startup", "echo ready");
        _manager.StandardOutput.ReadLine();
    }

    /// <summary>Tools that the virtual screen needs and this machine lacks; empty if all are there.</summary>
    public static string Missing { get; } = string.Join(", ", _tools.Where(tool =>
        !(Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => File.Exists(Path.Combine(folder, tool)))));

    public Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["DISPLAY"] = _display;
        // Tests type umlauts, and click where the buttons are in English.
        start.Environment["LC_ALL"] = "C.UTF-8";
        return Process.Start(start)!;
    }

    /// <summary>Waits for the program's window of this title. Returns its number, or what the actions on it ("%1") print.</summary>
    public string FindWindow(Process program, string title, params string[] actions)
    {
        string[] search = ["search", "--onlyvisible", "--name", $"^{title}$"];
        for (var start = Stopwatch.GetTimestamp(); Run(search) is not { ExitCode: 0, Answer: not "" }; Thread.Sleep(50))
            Assert.True(Stopwatch.GetElapsedTime(start) < _patience && !program.HasExited, program.HasExited ?
                $"{title} ended with {program.ExitCode} before its window came." : $"The window of {title} did not come.");
        return Use([.. search, .. actions]);
    }

    /// <summary>Moves the pointer, presses keys and so on. Returns what the tool has printed.</summary>
    public string Use(params string[] words)
    {
        for (var attempt = 1; ; attempt++)
        {
            var (exitCode, answer) = Run(words);
            // On a busy machine the screen doesn't always react.
            if (exitCode == 0 || attempt == 5) return answer;
            Thread.Sleep(500);
        }
    }

    (int ExitCode, string Answer) Run(string[] words)
    {
        using var tool = Start("xdotool", words);
        var answer = tool.StandardOutput.ReadToEnd().Trim();
        tool.WaitForExit();
        return (tool.ExitCode, answer);
    }

    public void Dispose()
    {
        foreach (var process in new[] { _manager, _server })
        {
            process.Kill();
            process.Dispose();
        }
    }
}

/// <summary>A test that needs a window on a screen.</summary>
public sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute()
    {
        if (VirtualScreen.Missing != "") Skip = $"There is no virtual screen on this machine: it lacks {VirtualScreen.Missing}.";
    }
}

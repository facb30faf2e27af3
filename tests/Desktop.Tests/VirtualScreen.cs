using System.Diagnostics;

namespace Fernwick.Desktop.Tests;

/// A screen that exists in memory only, with a window manager on it.
public sealed class VirtualScreen : IDisposable
{
    static readonly string[] tools = ["Xvfb", "openbox", "xdotool", "setxkbmap"];

    readonly Process server, manager;
    readonly string display;

    public VirtualScreen()
    {
        server = Start("Xvfb", "-displayfd", "1", "-screen", "0", "1280x1024x24", "-nolisten", "tcp");
        display = $":{server.StandardOutput.ReadLine()}";
        manager = Start("openbox", "--startup", "echo ready");
        manager.StandardOutput.ReadLine();
    }

    /// What the machine lacks for it; empty when it can be had.
    public static string Missing { get; } = string.Join(", ", tools.Where(tool =>
        !(Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => File.Exists(Path.Combine(folder, tool)))));

    public Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["DISPLAY"] = display;
        return Process.Start(start)!;
    }

    /// Waits for the window of this title and answers its number, or what the actions on it ("%1") print.
    public string FindWindow(string title, params string[] actions) => Use(["search", "--sync", "--onlyvisible", "--name", $"^{title}$", .. actions]);

    /// Moves the pointer, presses keys and so on, and answers what the tool printed.
    public string Use(params string[] words)
    {
        for (var attempt = 1; ; attempt++)
        {
            using var tool = Start("xdotool", words);
            var answer = tool.StandardOutput.ReadToEnd().Trim();
            tool.WaitForExit();
            // On a busy machine the screen does not always hear it.
            if (tool.ExitCode == 0 || attempt == 5) return answer;
            Thread.Sleep(500);
        }
    }

    public void Dispose()
    {
        foreach (var process in new[] { manager, server })
        {
            process.Kill();
            process.Dispose();
        }
    }
}

/// A test that needs a window on a screen.
public sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute()
    {
        if (VirtualScreen.Missing != "") Skip = $"There is no virtual screen on this machine: it lacks {VirtualScreen.Missing}.";
    }
}

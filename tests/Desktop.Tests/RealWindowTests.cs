using System.Diagnostics;

namespace Fernwick.Desktop.Tests;

/// The whole way from the desktop to the game, in a process of its own.
[Trait("Needs", "Window")]
public sealed class RealWindowTests : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromMinutes(2);

    readonly VirtualScreen screen = new();
    readonly Process program;
    readonly string window;

    public RealWindowTests()
    {
        program = screen.Start("dotnet", typeof(Witness).Assembly.Location);
        Await("started");
        window = screen.FindWindow(program, "Witness");
    }

    public void Dispose()
    {
        if (!program.HasExited) program.Kill();
        program.Dispose();
        screen.Dispose();
    }

    /// Reads on until the program has seen one of them, and answers which.
    string Await(params string[] lines)
    {
        var seen = new List<string>();
        while (true)
        {
            var reading = program.StandardOutput.ReadLineAsync();
            Assert.True(reading.Wait(patience) && reading.Result is not null, $"'{lines[0]}' did not come, but: {string.Join(", ", seen)}");
            if (lines.Contains(reading.Result)) return reading.Result!;
            seen.Add(reading.Result!);
        }
    }

    [WindowFact]
    public void The_pointer_is_followed_out_of_the_window()
    {
        screen.Use("mousemove", "--window", window, "100", "650", "mousedown", "1");
        Await("down 100,50");
        screen.Use("mousemove_relative", "--", "-150", "-250", "mouseup", "1");
        Await("up -50,300");
    }

    [WindowFact]
    public void What_is_typed_arrives()
    {
        screen.Use("windowfocus", "--sync", window);
        // Letters that the keyboard lacks would be lent a key for a moment, and a busy machine misses that.
        using (var layout = screen.Start("setxkbmap", "de")) layout.WaitForExit();
        screen.Use("type", "--delay", "100", "Käse, süß");
        Await("typed Käse, süß");
        screen.Use("key", "Escape");
        Await("key Escape");
    }

    [WindowFact]
    public void It_follows_its_size_and_rests_while_minimised()
    {
        screen.Use("windowsize", window, "500", "800");
        Await("size 500x800");
        screen.Use("windowminimize", window);
        Await("paused");
        screen.Use("windowactivate", window);
        Await("resumed");
        screen.Use("key", "F11");
        Await("size 1280x1024");
        // While the focus comes back, the system lets go of all keys: then the game meets Return alone, and it is pressed again.
        do screen.Use("keydown", "alt", "sleep", "0.2", "key", "Return", "keyup", "alt");
        while (Await("size 500x800", "key Return") == "key Return");
    }

    [WindowFact]
    public void Closing_the_window_asks_the_game_first()
    {
        screen.Use("windowfocus", "--sync", window);
        PressClose();
        AwaitEnd();
    }

    /// Such as the frame that the desktop has just taken away.
    [WindowFact]
    public void It_lives_on_when_a_window_that_it_asks_for_is_gone()
    {
        screen.Use("windowfocus", "--sync", window, "key", "Delete");
        Await("key Delete");
        PressClose();
        AwaitEnd();
    }

    [WindowFact]
    public void So_does_the_system_when_it_ends()
    {
        using var kill = Process.Start("kill", ["-TERM", $"{program.Id}"]);
        Await("quit requested");
        AwaitEnd();
    }

    /// Until the program hears of it: while the desktop looks after the focus, it misses keys.
    void PressClose()
    {
        var heard = Task.Run(() => Await("quit requested"));
        do screen.Use("key", "alt+F4");
        while (!heard.Wait(TimeSpan.FromSeconds(10)));
    }

    void AwaitEnd()
    {
        Await("ended");
        Assert.True(program.WaitForExit(patience));
        Assert.True(program.ExitCode == 0, $"It ended with {program.ExitCode}: {program.StandardError.ReadToEnd()}");
    }
}

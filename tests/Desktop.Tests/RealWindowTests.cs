using System.Diagnostics;

namespace Fernwick.Desktop.Tests;

/// <summary>Real input from the desktop to the game, in a process of its own.</summary>
[Trait("Needs", "Window")]
public sealed class RealWindowTests : IDisposable
{
    static readonly TimeSpan _patience = TimeSpan.FromMinutes(2);

    readonly VirtualScreen _screen = new();
    readonly Process _program;
    readonly string _window;

    public RealWindowTests()
    {
        _program = _screen.Start("dotnet", typeof(Witness).Assembly.Location);
        Await("started");
        _window = _screen.FindWindow(_program, "Witness");
    }

    public void Dispose()
    {
        if (!_program.HasExited) _program.Kill();
        _program.Dispose();
        _screen.Dispose();
    }

    /// <summary>Waits until the program prints one of these lines, and returns it.</summary>
    string Await(params string[] lines)
    {
        var seen = new List<string>();
        while (true)
        {
            var reading = _program.StandardOutput.ReadLineAsync();
            Assert.True(reading.Wait(_patience) && reading.Result is not null, $"'{lines[0]}' did not come, but: {string.Join(", ", seen)}");
            if (lines.Contains(reading.Result)) return reading.Result!;
            seen.Add(reading.Result!);
        }
    }

    [WindowFact]
    public void The_pointer_is_followed_out_of_the_window()
    {
        _screen.Use("mousemove", "--window", _window, "100", "650", "mousedown", "1");
        Await("down 100,50");
        _screen.Use("mousemove_relative", "--", "-150", "-250", "mouseup", "1");
        Await("up -50,300");
    }

    [WindowFact]
    public void A_click_that_brings_the_window_to_the_front_reaches_the_game()
    {
        using var other = _screen.Start("dotnet", typeof(Witness).Assembly.Location);
        while (other.StandardOutput.ReadLine() is not (null or "started")) { }
        var cover = _screen.FindWindow(other, "Witness").Split('\n').First(window => window != _window);
        _screen.Use("windowmove", _window, "0", "0", "windowmove", cover, "800", "0", "windowactivate", "--sync", cover);
        _screen.Use("mousemove", "--window", _window, "100", "650", "mousedown", "1");
        Await("down 100,50");
        other.Kill();
    }

    [WindowFact]
    public void Typed_text_and_keys_arrive()
    {
        _screen.Use("windowfocus", "--sync", _window);
        // Choose a keyboard that has these letters. Missing ones would get a key only for a moment, which a busy machine misses.
        using (var layout = _screen.Start("setxkbmap", "de")) layout.WaitForExit();
        _screen.Use("type", "--delay", "100", "Käse, süß");
        Await("typed Käse, süß");
        _screen.Use("key", "Escape");
        Await("key Escape");
    }

    [WindowFact]
    public void The_program_follows_the_size_of_its_window_and_pauses_while_minimised()
    {
        _screen.Use("windowsize", _window, "500", "800");
        Await("size 500x800");
        _screen.Use("windowminimize", _window);
        Await("paused");
        _screen.Use("windowactivate", _window);
        Await("resumed");
        _screen.Use("key", "F11");
        Await("size 1280x1024");
        // While the focus comes back, the system releases all keys. Then the game only gets Return, so press both again.
        do _screen.Use("keydown", "alt", "sleep", "0.2", "key", "Return", "keyup", "alt");
        while (Await("size 500x800", "key Return") == "key Return");
    }

    [WindowFact]
    public void A_graphics_card_with_only_old_OpenGL_draws_the_game()
    {
        using var program = _screen.Start("env", "MESA_GL_VERSION_OVERRIDE=2.1", "MESA_GLSL_VERSION_OVERRIDE=120",
            "dotnet", typeof(Witness).Assembly.Location);
        string? line;
        do
        {
            line = program.StandardOutput.ReadLine();
            Assert.NotNull(line);
            Assert.DoesNotContain("the processor draws", line);
        }
        while (line != "started");
        program.Kill();
    }

    [WindowFact]
    public void Closing_the_window_asks_the_game_first()
    {
        _screen.Use("windowfocus", "--sync", _window);
        PressClose();
        AwaitEnd();
    }

    /// <summary>The program may ask for a window that the desktop has just removed, such as the frame.</summary>
    [WindowFact]
    public void The_program_survives_a_request_for_a_window_that_is_gone()
    {
        _screen.Use("windowfocus", "--sync", _window, "key", "Delete");
        Await("key Delete");
        PressClose();
        AwaitEnd();
    }

    [WindowFact]
    public void The_system_asks_the_game_before_ending_it()
    {
        using var kill = Process.Start("kill", ["-TERM", $"{_program.Id}"]);
        Await("quit requested");
        AwaitEnd();
    }

    /// <summary>Presses the keys until the program reacts: the desktop misses some while it changes the focus.</summary>
    void PressClose()
    {
        var heard = Task.Run(() => Await("quit requested"));
        do _screen.Use("key", "alt+F4");
        while (!heard.Wait(TimeSpan.FromSeconds(10)));
    }

    void AwaitEnd()
    {
        Await("ended");
        Assert.True(_program.WaitForExit(_patience));
        Assert.True(_program.ExitCode == 0, $"It ended with {_program.ExitCode}: {_program.StandardError.ReadToEnd()}");
    }
}

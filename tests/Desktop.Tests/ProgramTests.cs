using System.Diagnostics;

namespace Fernwick.Desktop.Tests;

/// <summary>The game as players start it.</summary>
[Trait("Needs", "Window")]
public sealed class ProgramTests : IDisposable
{
    readonly string _data = Directory.CreateTempSubdirectory("fernwick").FullName;

    public void Dispose() => Directory.Delete(_data, true);

    static string[] Game(params string[] arguments) => [Path.Combine(AppContext.BaseDirectory, "FernwickFair.dll"), .. arguments];

    [WindowFact]
    public void The_window_comes_back_where_it_was()
    {
        using var screen = new VirtualScreen();
        var first = Play("mousemove", "0", "0", "windowsize", "--sync", "%1", "500", "700");
        Assert.Contains("500x700", first);
        Assert.Equal(first, Play());

        // Returns the place of the window at the end.
        string Play(params string[] actions)
        {
            using var game = screen.Start("dotnet", Game("--data", _data));
            var where = screen.FindWindow(game, GameApp.Title, [.. actions, "getwindowgeometry", "%1"]);
            using var kill = Process.Start("kill", ["-TERM", $"{game.Id}"]);
            Assert.True(game.WaitForExit(TimeSpan.FromSeconds(60)));
            Assert.Equal(0, game.ExitCode);
            // The log of an ordinary evening is for developers.
            Assert.Equal("", game.StandardOutput.ReadToEnd());
            return where[where.IndexOf('\n')..];
        }
    }

    [WindowFact]
    public void Without_working_OpenGL_the_game_still_has_a_window()
    {
        using var screen = new VirtualScreen();
        using var game = screen.Start("env", ["LIBGL_ALWAYS_INDIRECT=1", "dotnet", .. Game("--data", _data)]);
        screen.FindWindow(game, GameApp.Title);
        game.Kill();
        game.WaitForExit();
    }

    [WindowFact]
    public void A_second_copy_with_the_same_data_says_so_and_waits()
    {
        using var screen = new VirtualScreen();
        using var game = screen.Start("dotnet", Game("--data", _data));
        screen.FindWindow(game, GameApp.Title);
        using var other = screen.Start("dotnet", Game("--data", _data));
        string? line;
        do line = other.StandardError.ReadLine(); while (line?.Contains("Another copy of the game") is false);
        Assert.NotNull(line);
        Assert.False(other.HasExited);
        foreach (var copy in (ReadOnlySpan<Process>)[other, game])
        {
            copy.Kill();
            copy.WaitForExit();
        }
    }

    [WindowFact]
    public void A_link_for_a_running_game_ends_the_second_start_without_a_message()
    {
        using var screen = new VirtualScreen();
        using var game = screen.Start("dotnet", Game("--data", _data));
        screen.FindWindow(game, GameApp.Title);
        using var other = screen.Start("dotnet", Game("--data", _data, "-link", "fernwickfair://open?episode_3"));
        Assert.Equal("", other.StandardError.ReadToEnd());
        other.WaitForExit();
        Assert.Equal(0, other.ExitCode);
        game.Kill();
        game.WaitForExit();
    }

    [Theory]
    [InlineData("--fullscreen yes", 2, "'--fullscreen yes' is not understood")]
    [InlineData("--fullscreen", 2, "-level 1/12")]
    [InlineData("--window 5", 2, "--window WxH")]
    [InlineData("--data", 2, "--data DIR")]
    [InlineData("-window 540x960", 2, "'-window 540x960' is not understood")]
    [InlineData("--tools -level", 2, "'-level' is not understood")]
    [InlineData("-link fernwickfair://open --server http://127.0.0.1:9", 2, "No option may follow '-link URL'")]
    [InlineData("-link fernwickfair://open --tools", 2, "No option may follow '-link URL'")]
    [InlineData("-level 5", 1, "There is no screen")]
    public void Invalid_arguments_are_answered_with_the_reason(string arguments, int code, string answer)
    {
        var start = new ProcessStartInfo("dotnet", Game(arguments.Split(' '))) { RedirectStandardError = true };
        start.Environment["SDL_VIDEODRIVER"] = "none";
        start.Environment["FERNWICK_DATA"] = _data;
        using var game = Process.Start(start)!;
        Assert.Contains(answer, game.StandardError.ReadToEnd());
        game.WaitForExit();
        Assert.Equal(code, game.ExitCode);
    }
}

using System.Diagnostics;

namespace Fernwick.Desktop.Tests;

/// <summary>The first steps of a new player in the real window, by clicks alone.</summary>
[Trait("Needs", "Window")]
public sealed class FirstLevelTests : IDisposable
{
    static readonly TimeSpan _patience = TimeSpan.FromMinutes(5);

    // Places to click in a window of 540 x 960.
    static readonly (int X, int Y) _older = (454, 565), _enter = (270, 793), _giveUp = (270, 690), _tryAgain = (270, 743), _next = (270, 890),
        _play = (270, 683), _read = (270, 598);

    readonly string _data = Directory.CreateTempSubdirectory("fernwick").FullName;
    readonly VirtualScreen _screen = new();
    readonly List<string> _said = [];

    public void Dispose()
    {
        _screen.Dispose();
        Directory.Delete(_data, true);
    }

    [WindowFact]
    public void The_first_level_can_be_won_by_clicks_and_the_next_start_goes_on_after_it()
    {
        Play(click =>
        {
            click(_older);
            for (var i = 0; i < 12; i++) click((270 + Random.Shared.Next(-3, 4) * 56, 480 + Random.Shared.Next(-3, 4) * 56));
            foreach (var button in new[] { _enter, _giveUp, _tryAgain, _next, _play }) click(button);
        });
        Play(static click => click(_read));
    }

    /// <summary>Repeats the clicks until a later level than the first one has begun.
    /// Then the system ends the game, in the middle of that level.</summary>
    void Play(Action<Action<(int X, int Y)>> round)
    {
        _said.Clear();
        using var game = _screen.Start("dotnet", Path.Combine(AppContext.BaseDirectory, "FernwickFair.dll"),
            "--data", _data, "--window", "540x960", "--tools");
        game.OutputDataReceived += (_, line) => Hear(line.Data);
        game.ErrorDataReceived += (_, line) => Hear(line.Data);
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        var window = _screen.FindWindow(game, GameApp.Title);
        var started = Stopwatch.StartNew();
        while (!IsFurther())
        {
            if (game.HasExited) Assert.Fail($"The game has ended by itself with {game.ExitCode}:\n{string.Join('\n', _said)}");
            Assert.True(started.Elapsed < _patience, $"The game did not get there:\n{string.Join('\n', _said)}");
            round(place =>
            {
                if (IsFurther()) return;
                _screen.Use("mousemove", "--window", window, $"{place.X}", $"{place.Y}", "mousedown", "1", "sleep", "0.04", "mouseup", "1");
            });
        }
        using var end = Process.Start("kill", ["-TERM", $"{game.Id}"]);
        Assert.True(game.WaitForExit(_patience));
    }

    void Hear(string? line)
    {
        lock (_said) _said.Add(line ?? "");
    }

    /// <summary>On a busy machine, clicks that come late may also win the second level.</summary>
    bool IsFurther()
    {
        lock (_said) return _said.Exists(static line => line.StartsWith("FileLevel : ", StringComparison.Ordinal) && line != "FileLevel : 1");
    }
}

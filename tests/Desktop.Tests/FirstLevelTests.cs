using System.Diagnostics;

namespace Fernwick.Desktop.Tests;

/// The first steps of a new player in the real window, by clicks alone.
[Trait("Needs", "Window")]
public sealed class FirstLevelTests : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromMinutes(5);

    // On a window of 540 x 960.
    static readonly (int X, int Y) older = (454, 565), enter = (270, 793), giveUp = (270, 690), tryAgain = (270, 743), next = (270, 890),
        play = (270, 683), read = (270, 598);

    readonly string data = Directory.CreateTempSubdirectory("fernwick").FullName;
    readonly VirtualScreen screen = new();
    readonly List<string> said = [];

    public void Dispose()
    {
        screen.Dispose();
        Directory.Delete(data, true);
    }

    [WindowFact]
    public void The_first_level_can_be_won_by_clicks_and_the_next_start_goes_on_after_it()
    {
        Play("FileLevel : 2", click =>
        {
            click(older);
            for (var i = 0; i < 12; i++) click((270 + Random.Shared.Next(-3, 4) * 56, 480 + Random.Shared.Next(-3, 4) * 56));
            foreach (var button in new[] { enter, giveUp, tryAgain, next, play }) click(button);
        });
        Play("FileLevel : 2", static click => click(read));
    }

    /// Repeats the clicks until the game has logged the `goal`. Then the system ends the game, in the middle of the level.
    void Play(string goal, Action<Action<(int X, int Y)>> round)
    {
        said.Clear();
        using var game = screen.Start("dotnet", Path.Combine(AppContext.BaseDirectory, "FernwickFair.dll"), "--data", data, "--window", "540x960");
        game.OutputDataReceived += (_, line) => Hear(line.Data);
        game.ErrorDataReceived += (_, line) => Hear(line.Data);
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        var window = screen.FindWindow(game, GameApp.Title);
        var started = Stopwatch.StartNew();
        while (!HasSaid(goal))
        {
            Assert.True(started.Elapsed < patience && !game.HasExited, $"The game did not get there:\n{string.Join('\n', said)}");
            round(place =>
                screen.Use("mousemove", "--window", window, $"{place.X}", $"{place.Y}", "mousedown", "1", "sleep", "0.04", "mouseup", "1"));
        }
        using var end = Process.Start("kill", ["-TERM", $"{game.Id}"]);
        Assert.True(game.WaitForExit(patience));
    }

    void Hear(string? line)
    {
        lock (said) said.Add(line ?? "");
    }

    bool HasSaid(string text)
    {
        lock (said) return said.Exists(line => line.Contains(text));
    }
}

using Engine;

namespace Fernwick.Desktop.Tests;

/// <summary>Kills the game in its window during random clicks, as a power cut would.</summary>
[Trait("Needs", "Window")]
public sealed class KilledGameTests : IDisposable
{
    const int Width = 540, Height = 960, Level = 30;

    /// <summary>Exit code of a killed program. A click may also have closed the game.</summary>
    const int Killed = 128 + 9;

    /// <summary>Highest numbers of writes and clicks before a kill: enough to come into the fair, and to touch something there.</summary>
    const int MostWrites = 16, MostClicks = 60;

    readonly string _data = Directory.CreateTempSubdirectory("killed").FullName;

    /// <summary>Lines that the games have written to their error output. Sound and desktop write there, too.</summary>
    readonly List<string> _said = [];

    public void Dispose() => Directory.Delete(_data, true);

    [WindowFact]
    public void A_killed_game_damages_nothing_and_the_player_goes_on()
    {
        var player = Visit(static visit => visit.GoTo(Level));
        using var screen = new VirtualScreen();
        var random = new Random(1);
        for (var i = 0; i < Malice.Times(3); i++)
        {
            var trouble = Record.Exception(() => Play(screen, random));
            Assert.True(trouble is null && !_said.Exists(static line => line.StartsWith("Error ")),
                $"Kill {i}: {trouble?.Message}\n{string.Join('\n', _said)}");
            using (var store = new KeyValueStore(_data)) Assert.Equal((StoreState.Kept, null), (store.State, store.Repair));
        }
        Assert.Equal(player, Visit(static _ => Assert.True(HeadlessVisit.Player.Level >= Level)));
    }

    string Visit(Action<HeadlessVisit> look)
    {
        using var store = new KeyValueStore(_data);
        using var visit = new HeadlessVisit(store, TimeProvider.System);
        visit.Enter();
        look(visit);
        return HeadlessVisit.Player.UserUID!;
    }

    /// <summary>Plays, and kills the game in the middle of a write, or after many clicks that caused no write.</summary>
    void Play(VirtualScreen screen, Random random)
    {
        using var game = screen.Start("dotnet",
            Path.Combine(AppContext.BaseDirectory, "FernwickFair.dll"), "--data", _data, "--window", $"{Width}x{Height}");
        game.OutputDataReceived += static (_, _) => { };
        game.ErrorDataReceived += (_, line) => Hear(line.Data);
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        var window = screen.FindWindow(game, GameApp.Title);
        var left = random.Next(1, MostWrites);
        using (var writes = new FileSystemWatcher(_data))
        {
            writes.Changed += (_, _) =>
            {
                if (Interlocked.Decrement(ref left) == 0) game.Kill();
            };
            writes.EnableRaisingEvents = true;
            for (var clicks = 0; clicks < MostClicks && !game.HasExited; clicks++)
            {
                using var click = screen.Start("xdotool", "mousemove", "--window", window, $"{random.Next(Width)}", $"{random.Next(Height)}",
                    "mousedown", "1", "sleep", "0.02", "mouseup", "1");
                click.WaitForExit();
            }
        }
        // Either the last write or the last click ends the game.
        if (Interlocked.Exchange(ref left, 0) > 0) game.Kill();
        game.WaitForExit();
        Assert.True(game.ExitCode is Killed or 0, $"The game ended by itself, with {game.ExitCode}.");
    }

    void Hear(string? line)
    {
        if (line is not null) lock (_said) _said.Add(line);
    }
}

using System.Diagnostics;
using Engine;

namespace Fernwick.Desktop.Tests;

/// The game in its window, while somebody clicks anywhere, ended as by a power cut.
[Trait("Needs", "Window")]
public sealed class KilledGameTests : IDisposable
{
    const int Width = 540, Height = 960, Level = 30;

    readonly string data = Directory.CreateTempSubdirectory("killed").FullName;
    readonly List<string> errors = [];

    public void Dispose() => Directory.Delete(data, true);

    [WindowFact]
    public void Whenever_it_is_killed_nothing_is_damaged_and_the_player_goes_on()
    {
        var player = Visit(static visit => visit.GoTo(Level));
        using var screen = new VirtualScreen();
        var random = new Random(1);
        for (var i = 0; i < Malice.Times(3); i++)
        {
            Play(screen, random);
            using (var store = new KeyValueStore(data)) Assert.Equal((StoreState.Kept, null), (store.State, store.Repair));
            Assert.True(errors.Count == 0, $"Kill {i}: {string.Join('\n', errors)}");
        }
        Assert.Equal(player, Visit(static _ => Assert.True(HeadlessVisit.Player.Level >= Level)));
    }

    string Visit(Action<HeadlessVisit> look)
    {
        using var store = new KeyValueStore(data);
        using var visit = new HeadlessVisit(store, TimeProvider.System);
        visit.Enter();
        look(visit);
        return HeadlessVisit.Player.UserUID!;
    }

    void Play(VirtualScreen screen, Random random)
    {
        using var game = screen.Start("dotnet",
            Path.Combine(AppContext.BaseDirectory, "FernwickFair.dll"), "--data", data, "--window", $"{Width}x{Height}");
        game.OutputDataReceived += static (_, _) => { };
        game.ErrorDataReceived += (_, line) => Hear(line.Data);
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        var window = screen.FindWindow(game, GameApp.Title);
        var clicks = new List<string>();
        for (var i = random.Next(60); i > 0; i--)
            clicks.AddRange("mousemove", "--window", window, $"{random.Next(Width)}", $"{random.Next(Height)}", "click", "1", "sleep", "0.1");
        if (clicks.Count > 0) screen.Use([.. clicks]);
        game.Kill();
        game.WaitForExit();
    }

    void Hear(string? line)
    {
        if (line?.StartsWith("Error ") is true) lock (errors) errors.Add(line);
    }
}

using System.Collections.Concurrent;
using Fernwick;

namespace Game.Tests;

public sealed class CarelessVisitTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("careless").FullName;

    public void Dispose() => Patience.Delete(_folder);

    [Fact]
    public void Players_lose_nothing_whatever_they_touch_and_whenever_the_game_is_killed()
    {
        var met = new ConcurrentBag<PopupID>();
        Malice.Many(6, number =>
        {
            using var player = new CarelessPlayer(number + 1);
            for (var visit = 0; visit < 4; visit++) player.Play(60);
            foreach (var popup in player.Met) met.Add(popup);
        });
        Assert.InRange(met.Distinct().Count(), 35, int.MaxValue);
    }

    [ServerFact]
    public async Task Players_can_go_on_whatever_happens_to_questions_to_the_server()
    {
        using var servers = new CloudServers(1000);
        using var network = new BadNetwork(servers.Address) { Trouble = 40 };
        var players = Task.Run(() => Malice.Many(4, number =>
        {
            using var player = new CarelessPlayer(number + 1, network.Address, page => _ = servers.SignInAs($"player {number}", page));
            for (var visit = 0; visit < 3; visit++) player.Play(60);
        }));
        while (await Task.WhenAny(players, Task.Delay(5000)) != players)
        {
            servers.Kill(servers.Address);
            servers.Start(servers.Address);
        }
        await players;
    }

    [Fact]
    public void The_game_starts_whatever_the_store_contains()
    {
        string user, uid, first = Path.Combine(_folder, "first");
        using (var visitor = new Visitor(first))
        {
            visitor.Enter();
            visitor.TapBoard();
            (user, uid) = (Global.Notes!.ID, Visitor.Player.UserUID!);
        }
        string[] keys =
        [
            RecordKeeper.MakeKey(user), LocalSaveManager.Key.PlatformData, LocalSaveManager.Key.UserIDListInfo,
            NotesKeeper.MakeNotesKey(user),
            NotesKeeper.MakeUsedBoosterInfoKey(user),
        ];
        Malice.Many(20, number =>
        {
            var (place, random) = (Visitor.CopySave(first, $"{first} {number}"), new Random(number));
            var spoilt = Array.FindAll(keys, _ => random.Next(3) == 0);
            using (var store = new KeyValueStore(place))
                foreach (var key in spoilt) if (store.Has(key)) store.Set(key, SpoiltJson.From(store.GetText(key), random));
            using var next = new Visitor(place);
            next.Enter();
            if (!spoilt.Contains(keys[0]))
                Assert.True(uid == Visitor.Player.UserUID, $"The player is lost after harm to {string.Join(", ", spoilt)} in {place}.");
        });
    }
}

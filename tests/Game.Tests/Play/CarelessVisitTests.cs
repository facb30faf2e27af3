using Fernwick;

namespace Game.Tests;

/// Somebody touches whatever there is, and pulls the plug at any moment.
public sealed class CarelessVisitTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("careless").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Whatever_is_touched_and_whenever_the_power_goes_the_player_comes_back() => Parallel.For(1, Malice.Times(4) + 1, number =>
    {
        var place = Path.Combine(folder, $"{number}");
        var plugs = new List<(string Folder, string Player)>();
        using (var visitor = new Visitor(place, (ulong)number) { HasLessons = true })
        {
            visitor.Enter();
            var (clock, random) = (new MovedClock(DateTime.UtcNow), new Random(number));
            visitor.World.Set<TimeProvider>(clock);
            ProtocolManager.I.Request(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = 1 + number * 5 % 18 },
                static _ => Global.UpdateServerUserInfo(FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(Global.UserInfo!.ID))!));
            for (var i = 0; i < 300; i++)
            {
                Touch(visitor);
                clock.Disturb(random);
                if (i % 100 < 99) continue;
                // The settings have a button that begins with the title again.
                visitor.Until(static () => Global.ServerUserInfo is not null && !ProtocolManager.I.IsRunning);
                plugs.Add((Copy(place, plugs.Count), Describe()));
            }
            // The store waits for an answer, and a film until it is closed.
            visitor.Wait(12);
            visitor.World.Input.PressKey(Key.Escape);
            visitor.Wait(30);
            Assert.False(UIManager.IsDimmerEnabled(),
                $"Visit {number} hangs: {TopDimmer.I.GetDimmerListFormattedString()}, {ProgressDimmer.I.GetDimmerListFormattedString()}");
            AssertNone(visitor.Errors, $"Visit {number}");
        }
        foreach (var (left, player) in plugs)
        {
            using var next = new Visitor(left) { HasLessons = true };
            next.Enter();
            Assert.Equal(player, Describe());
            AssertNone(next.Errors, left);
        }
    });

    [Fact]
    public void Whatever_stands_in_the_store_the_game_begins()
    {
        string user, uid, first = Path.Combine(folder, "first");
        using (var visitor = new Visitor(first))
        {
            visitor.Enter();
            visitor.TapBoard();
            (user, uid) = (Global.UserInfo!.ID, Visitor.Player.UserUID!);
        }
        string[] keys =
        [
            NetworkCommon.MakeServerUserDataKey(user), LocalSaveManager.Key.PLATFORMDATA, LocalSaveManager.Key.USERIDLISTINFO,
            UserLocalInfoManager.MakeUserInfoKey(user),
            UserLocalInfoManager.MakeUsedBoosterInfoKey(user),
        ];
        Parallel.For(0, Malice.Times(20), number =>
        {
            var (place, random) = (Copy(first, number), new Random(number));
            var spoilt = Array.FindAll(keys, _ => random.Next(3) == 0);
            using (var store = new KeyValueStore(place))
                foreach (var key in spoilt) if (store.Has(key)) store.Set(key, SpoiltJson.From(store.GetText(key), random));
            using var next = new Visitor(place);
            next.Enter();
            if (!spoilt.Contains(keys[0]))
                Assert.True(uid == Visitor.Player.UserUID, $"The player is lost after harm to {string.Join(", ", spoilt)} in {place}.");
        });
    }

    /// What nothing but the player's own wish changes. Coins of won levels may still wait to be credited.
    static string Describe() =>
        $"{Visitor.Player.UserUID}, level {Visitor.Player.Level}, coins {Visitor.Player.GetCoin() + Visitor.Player.RemainObtainedCoin}";

    static void AssertNone(List<string> errors, string visit) => Assert.True(errors.Count == 0, $"{visit}: {string.Join('\n', errors.Take(5))}");

    static void Touch(Visitor visitor)
    {
        var random = visitor.World.Random;
        var buttons = visitor.World.Root.FindAll<UIButton>().FindAll(static button => button.Node.IsActive && button.Node.Rect is not null);
        // Levels of careless players would never end.
        if (visitor.World.Find<InGameManager>() is { State: InGameState.Play } && random.Range(0, 15) == 0)
        {
            if (random.Range(0, 2) == 0) visitor.Level.GoalManager.SetMoveCount(1);
            else visitor.Level.ResultEvaluator.ForceClear = true;
        }
        if (random.Range(0, 12) == 0) visitor.World.Input.PressKey(Key.Escape);
        else if (buttons.Count > 0 && random.Range(0, 3) > 0) visitor.Tap(buttons[random.Range(0, buttons.Count)].Node.Rect!.WorldBox.Center);
        else visitor.Tap(new Vector2(random.Range(0, (int)visitor.World.Screen.Size.X), random.Range(0, (int)visitor.World.Screen.Size.Y)));
        visitor.Wait(random.Range(0, 4) == 0 ? 2 : 0.05f);
    }

    /// The files as they are at this moment. The log comes first: meanwhile its content may be brought home.
    static string Copy(string folder, int number)
    {
        var copy = Directory.CreateDirectory($"{folder} {number}").FullName;
        foreach (var file in (ReadOnlySpan<string>)["store.db-wal", "store.db"])
            if (File.Exists(Path.Combine(folder, file))) File.Copy(Path.Combine(folder, file), Path.Combine(copy, file));
        return copy;
    }
}

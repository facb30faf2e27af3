using System.Diagnostics;
using Fernwick;

namespace Game.Tests;

/// <summary>Random requests and killed games: the player always keeps what the last answer said.</summary>
public sealed class MaliceTests
{
    static string Key => RecordKeeper.MakeKey(RulePlayer.UserID);

    [Fact]
    public void The_record_stays_sound_whatever_is_requested() => Malice.Many(20, static number =>
    {
        using var store = new KeyValueStore();
        using var player = new RulePlayer(store, number);
        Template.Get("UI/Screens/UIManager").Instantiate(player.World);
        player.ComeIn();
        for (var i = 0; i < 250; i++)
        {
            var before = Load(store);
            if (i % 10 == 9) player.Repeat();
            else player.Play();
            AssertSound(store, before, player, $"Player {number}, wish {i}");
        }
    });

    static PlayerRecord Load(KeyValueStore store) => Json.JsonToObject<PlayerRecord>(store.GetText(Key))!;

    static void AssertSound(KeyValueStore store, PlayerRecord before, RulePlayer player, string wish)
    {
        if (FindFault(store, before, player) is { } fault) Assert.Fail($"{fault} {wish}: {player.LastRequest}");
    }

    static string? FindFault(KeyValueStore store, PlayerRecord before, RulePlayer player)
    {
        if (player.LastResponse is not { } response) return "There is no answer.";
        if (ProtocolManager.I.IsRunning) return "The protocol still runs.";
        if (TopDimmer.I.GetDimmerCount() > 0) return TopDimmer.I.GetDimmerListFormattedString();

        var (text, record) = (store.GetText(Key), Load(store));
        if (Json.ObjectToJson(record) != text) return "The record is read as another one.";
        if (Json.ObjectToJson(record.Clone()) != text) return "The record is copied as another one.";
        foreach (var (name, count) in Balances(record)) if (count < 0) return $"{name} is {count}.";
        return response.errorCode != ProtocolErrorCode.Success && !Goods(before).SequenceEqual(Goods(record)) ? "A refusal has a price." : null;
    }

    static IEnumerable<(string, int)> Balances(PlayerRecord record) =>
    [
        .. Goods(record), ("stars", record.star), ("coins to come", record.remainObtainedCoin), ("energy to come", record.remainObtainedEnergy),
        ("score", record.forestLeagueScore),
        .. Assets(record.purchasedUserAssetData), .. Assets(record.rewardedUserAssetData),
    ];

    static IEnumerable<(string, int)> Assets(PlayerRecord.UserAssetData assets) =>
        [("life", assets.life), ("ticket", assets.ticket), ("energy", assets.energy), ("star", assets.star)];

    /// <summary>Returns the balances that neither time nor a refused request may change.</summary>
    static IEnumerable<(string, int)> Goods(PlayerRecord record) =>
    [
        ("coins", record.purchasedUserAssetData.coin), ("coins", record.rewardedUserAssetData.coin),
        .. new[] { record.purchasedUserAssetData, record.rewardedUserAssetData }.SelectMany(static assets => assets.boosterDataList)
        .Concat(record.freeBoosterDataList).Select(static booster => ($"booster {booster.ID}", booster.count)),
        .. new[] { record.purchasedUserAssetData, record.rewardedUserAssetData }.SelectMany(static assets => assets.prePlayBoosterDataList)
        .Concat(record.freePrePlayBoosterDataList).Select(static booster => ($"{booster.boosterType}", booster.count)),
    ];

    /// <summary>Tables change with each version, but records stay.</summary>
    [Fact]
    public void Levels_can_be_played_whatever_missing_rows_a_record_names() => Malice.Many(40, static number =>
    {
        using var store = new KeyValueStore();
        var record = RichRecord.Make(number, gaps: number % 2 == 0);
        (record.levelGroupID, record.level, record.useReleaseLevel) = (1, 1 + number % 20, true);
        record.openContentsDataList = [.. Enum.GetValues<ContentsOpenType>()
            .Select(static type => new PlayerRecord.ContentsOpenData { contentsOpenType = type })];
        store.Set(Key, Json.ObjectToJson(record));
        using var player = new RulePlayer(store, number);
        player.ComeIn();
        for (var category = LevelCategory.Main; category <= LevelCategory.AllStarArena; category++)
        {
            Assert.True(player.LastResponse is { errorCode: ProtocolErrorCode.Success }, $"Record {number}: {player.LastRequest}");
            player.Ask(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
            {
                levelCategoryID = category, releaseLevel = record.level, fileLevelGroupID = 1, fileLevel = record.level,
                success = true, applyContents = true, remainingMoveCount = 3, destroyedElementIDs = [1, 2], destroyedElementCounts = [30, 30],
            });
        }
        Assert.True(player.LastResponse is { errorCode: ProtocolErrorCode.Success }, $"Record {number}: {player.LastRequest}");
    });

    [Fact]
    public void The_player_can_come_in_however_damaged_the_stored_record_is() => Malice.Many(100, static number =>
    {
        var random = new Random(number);
        using var store = new KeyValueStore();
        store.Set(Key, SpoiltJson.From(Json.ObjectToJson(RichRecord.Make(number % 50, gaps: number % 2 == 0)), random));
        using var player = new RulePlayer(store, number);
        Template.Get("UI/Screens/UIManager").Instantiate(player.World);
        player.ComeIn();
        Assert.True(player.LastResponse is { errorCode: ProtocolErrorCode.Success }, $"Record {number}: {player.LastResponse?.errorCode}");
        for (var i = 0; i < 10; i++)
        {
            AssertSound(store, Load(store), player, $"Record {number}, wish {i}");
            player.Play();
        }
    });

    [Fact]
    public void Negative_numbers_of_a_damaged_record_are_corrected()
    {
        var record = PlayerRecord.Tidy(new() { level = -7, star = -7, forestLeagueScore = int.MinValue, remainObtainedCoin = -7 });
        Assert.Equal((1, 0, 0, 0), (record.level, record.star, record.forestLeagueScore, record.remainObtainedCoin));
    }

    [Fact]
    public void While_nothing_can_be_saved_the_game_plays_on_and_saves_later()
    {
        var folder = Directory.CreateTempSubdirectory("full").FullName;
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "store.db-wal"));
        string belongings;
        using (var store = new KeyValueStore(folder))
        {
            using var player = new RulePlayer(store, 1);
            player.ComeIn();
            for (var i = 0; i < 100; i++) player.Play();
            Assert.Equal(StoreState.OnlyInMemory, store.State);
            belongings = RulePlayer.Digest(store);
            obstacle.Delete();
        }
        using (var store = new KeyValueStore(folder)) Assert.Equal(belongings, RulePlayer.Digest(store));
        Patience.Delete(folder);
    }

    /// <summary>A power cut may leave any part of the log. The player then has the record and the notes from the end of that part.</summary>
    [Fact]
    public void After_a_power_cut_the_player_has_the_last_state_in_the_log() => Parallel.For(0, 4, static number =>
    {
        var folder = Directory.CreateTempSubdirectory("cut").FullName;
        var states = new List<string>();
        byte[] file, log;
        using (var store = new KeyValueStore(folder))
        {
            using var player = new RulePlayer(store, number);
            player.ComeIn();
            states.Add(RulePlayer.Digest(store));
            for (var i = 0; i < 60; i++)
            {
                player.Play();
                states.Add(RulePlayer.Digest(store));
            }
            (file, log) = (File.ReadAllBytes(Path.Combine(folder, "store.db")), File.ReadAllBytes(Path.Combine(folder, "store.db-wal")));
        }
        Patience.Delete(folder);
        var (random, last) = (new Random(number), 0);
        foreach (var length in Enumerable.Range(0, Malice.Times(40)).Select(_ => random.Next(log.Length)).Order())
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes(Path.Combine(folder, "store.db"), file);
            File.WriteAllBytes(Path.Combine(folder, "store.db-wal"), log[..length]);
            using (var store = new KeyValueStore(folder))
            {
                Assert.Equal((StoreState.Kept, null), (store.State, store.Repair));
                var state = store.GetText(Key) == "" ? 0 : states.LastIndexOf(RulePlayer.Digest(store));
                Assert.True(state >= last, $"Player {number}, {length} of {log.Length} bytes: state {state} after {last}.");
                last = state;
                using var player = new RulePlayer(store, number);
                player.ComeIn();
                Assert.True(player.LastResponse is { errorCode: ProtocolErrorCode.Success },
                    $"Player {number}, {length} bytes: {player.LastRequest}");
            }
            Patience.Delete(folder);
        }
        Assert.True(last > 30, $"Player {number} came to state {last}.");
    });

    [Fact]
    public void A_killed_game_keeps_what_the_last_answer_said() => Parallel.For(0, 4, static worker =>
    {
        var folder = Directory.CreateTempSubdirectory("killed").FullName;
        var random = new Random(worker);
        // The first game may be killed before a player has come in.
        string isHere;
        using (var empty = new KeyValueStore()) isHere = RulePlayer.Digest(empty);
        for (var i = 0; i < Malice.Times(5); i++)
        {
            var (done, next) = (isHere, "");
            using var game = Process.Start(new ProcessStartInfo("dotnet",
                [Path.Combine(AppContext.BaseDirectory, "ProtocolPlayer.dll"), folder, $"{worker * 100_000 + i}"]) { RedirectStandardOutput = true,
                RedirectStandardError = true })!;
            game.ErrorDataReceived += static (_, _) => { };
            game.BeginErrorReadLine();
            for (var wishes = random.Next(1, 300); wishes > 0 && Read(); ) if (next == "") wishes--;
            game.Kill();
            while (Read()) { }
            game.WaitForExit();

            using var store = new KeyValueStore(folder);
            isHere = RulePlayer.Digest(store);
            Assert.Equal((StoreState.Kept, null), (store.State, store.Repair));
            Assert.True(isHere == done || isHere == next, $"Worker {worker}, kill {i}: neither the last answer nor the next one is there.");

            bool Read()
            {
                if (game.StandardOutput.ReadLine() is not { } line) return false;
                if (line.StartsWith("next ")) next = line[5..];
                else if (line.StartsWith("done ")) (done, next) = (line[5..], "");
                return true;
            }
        }
        Patience.Delete(folder);
    });
}

using Fernwick;

namespace Game.Tests;

/// <summary>Thrown if a promise to a player is broken.</summary>
sealed class BrokenPromise(string promise) : Exception(promise);

/// <summary>Players with several computers, a bad network, killed games and a server that crashes. Checks what players were promised.</summary>
sealed class Story
{
    /// <summary>Coins of a purchase or a gift.</summary>
    public const string Pack = "fernwick.coins_1";
    const int Coins = 75;

    public static readonly ConstData Constants = DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json"));
    public static readonly DataManager Tables = LoadTables();

    static DataManager LoadTables()
    {
        using var world = new World(1);
        (ConstDataManager.I, DataManager.I) = (new(Constants), new());
        DataManager.I.Load();
        return DataManager.I;
    }

    static readonly (string Wish, double Often)[] _wishes =
    [
        ("deliver", 50), ("play", 12), ("look", 8), ("start", 4), ("end", 2), ("line", 3), ("second", 3), ("crash", 2), ("buy", 2), ("gift", 1),
        ("sign in", 8), ("sign out", 2), ("delete", .4), ("take aside", 3), ("take before", 1),
        ("back up", 1), ("restore", 1),
    ];

    readonly List<StoryComputer> _computers = [];
    readonly string[] _accounts;
    readonly List<string>? _told;

    readonly Dictionary<int, int> _worth = [];
    readonly Dictionary<(string, int), List<Fields>> _gifts = [];
    readonly HashSet<string> _forgotten = [];
    readonly HashSet<(object Player, string Deeds)> _aside = [];
    readonly HashSet<int> _deleted = [];

    /// <summary>Purchases, gifts and deeds of games that stayed on a computer after a sign-out.
    /// They may be at several accounts, and outlast a deletion.</summary>
    readonly HashSet<string> _copiedGoods = [];
    readonly HashSet<int> _copiedDeeds = [];

    int _lastID;

    public Random Random { get; }
    public StoryServer Server { get; }
    public List<StoryMessage> Network { get; } = [];
    public Dictionary<string, StoryGame> Buyers { get; } = [];
    public bool IsRough { get; private set; } = true;

    public Story(int seed, List<string>? told = null)
    {
        (Random, _told, Server) = (new(seed), told, new(this));
        for (var i = Random.Next(2, 5); i > 0; i--) _computers.Add(new(this, $"{"ABCD"[i - 1]}"));
        _accounts = [.. Enumerable.Range(1, Random.Next(4) switch { 2 => 2, 3 => 3, _ => 1 }).Select(static i => $"fair:account{i}")];
    }

    public int NewID() => ++_lastID;

    public int NewDeed(int coins)
    {
        _worth[NewID()] = coins;
        return _lastID;
    }

    public void Tell(string what) => _told?.Add(what);

    public static string Describe(object? what) => what switch
    {
        SignedIn signedIn => Describe(signedIn.State),
        AccountState state => $"life {state.Life}, stamp {state.Stamp}, {(state.IsKnown ? "known" : Describe(state.Record))}"
            + $"{(state.IsRefused ? ", refused" : "")}{(state.IsSure ? ", sure" : "")}, {state.Gifts.Count} gifts",
        Fields fields => Describe(Read(fields)),
        PlayerRecord record => $"[level {record.level}/{record.mergeData.currentEpisodeID}, coins {CoinsOf(record)}, "
            + $"deeds {string.Join(' ', record.endedTutorialIDList)}, "
            + $"got {GotBy(record).Count()}, line {string.Join(' ', record.line.Select(static sending => $"{sending.run[..3]}:{sending.number}"))}]",
        _ => "nothing",
    };

    // ---- records

    public static PlayerRecord Read(Fields? fields) => fields is null ? new() : CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(fields)!;

    static IEnumerable<string> GotBy(PlayerRecord record) =>
        [.. record.purchasedShopItemDataList?.Select(static purchase => purchase.transactionID!) ?? [],
            .. record.receivedGiftList.Select(static gift => $"{gift.UID}")];

    static int CoinsOf(PlayerRecord record) => record.GetCoin() + record.csRewardData.coin;
    static string DeedsOf(PlayerRecord record) => string.Concat(record.endedTutorialIDList.Select(static id => $"{id},"));

    public List<Fields> GiftsOf(string account, int life) => _gifts.GetValueOrDefault((account, life)) ?? [];

    // ---- promises

    /// <summary>Checks a record that replaces an old one: the new record must continue the old one, unless the old one was laid aside for the same
    /// player. `player`: an account, or the game of a computer (`StoryGame.Player`).</summary>
    public void CheckChange(object player, PlayerRecord old, PlayerRecord next)
    {
        if (CoinsOf(next) != next.endedTutorialIDList.Sum(id => _worth[id]) + Coins * GotBy(next).Count())
            throw new BrokenPromise("Coins are lost, or come back.");
        var deeds = DeedsOf(old);
        if (!DeedsOf(next).StartsWith(deeds, StringComparison.Ordinal)
            && !_aside.Any(other => other.Player.Equals(player) && other.Deeds.StartsWith(deeds, StringComparison.Ordinal)))
            throw new BrokenPromise("What was won is lost.");
    }

    public void NoteAside(object player, PlayerRecord other) => _aside.Add((player, DeedsOf(other)));

    /// <summary>Checks that only a game which was really played side by side is laid aside.</summary>
    public static void CheckAside(PlayerRecord other, PlayerRecord next)
    {
        var (kept, going) = (DeedsOf(other), DeedsOf(next));
        if (kept.StartsWith(going, StringComparison.Ordinal)) throw new BrokenPromise("The older state goes on.");
        if (going.StartsWith(kept, StringComparison.Ordinal)) throw new BrokenPromise("Told of two games where there was one.");
    }

    public void Delete(Fields? fields)
    {
        if (fields is null) return;
        var record = Read(fields);
        _forgotten.UnionWith(GotBy(record));
        _deleted.UnionWith(record.endedTutorialIDList);
    }

    public void Forget(StoryGame game) => _forgotten.UnionWith([.. GotBy(game.Record!), .. game.Receipts]);

    /// <summary>Called when the player takes a game back: its deeds count again, whatever was deleted since.</summary>
    public void Revive(PlayerRecord record) => _deleted.ExceptWith(record.endedTutorialIDList);

    /// <summary>Called when a backup is restored: the server no longer knows of later deletions.</summary>
    public void ReviveAll() => _deleted.Clear();

    /// <summary>Called when a game of an account stays on its computer after a sign-out. Another account may take over such a game, too.</summary>
    public void NoteCopy(PlayerRecord record)
    {
        _copiedGoods.UnionWith(GotBy(record));
        NoteCopiedDeeds(record);
    }

    /// <summary>Called when an account goes on with a copy of the game from before. Purchases and gifts stay with their player.</summary>
    public void NoteCopiedDeeds(PlayerRecord record) => _copiedDeeds.UnionWith(record.endedTutorialIDList);

    void CheckRest()
    {
        var places = new Dictionary<string, HashSet<object>>();
        void Place(string id, object owner) => (places.TryGetValue(id, out var there) ? there : places[id] = []).Add(owner);

        foreach (var (account, row) in Server.Rows)
        {
            var record = Read(row.Record);
            foreach (var id in GotBy(record)) Place(id, account);
            if (record.endedTutorialIDList.Except(_copiedDeeds).Any(_deleted.Contains)) throw new BrokenPromise("What was deleted is back.");
        }
        foreach (var computer in _computers)
        {
            var (here, before, isSignedIn, hasDebts) = computer.State;
            if (computer.IsSigningOut) throw new BrokenPromise("A sign-out has no end.");
            foreach (var (id, game) in computer.Games)
            {
                foreach (var got in GotBy(game.Record!)) Place(got, game.Player);
                // Only the game of an account that is signed in must always match the server's record.
                if (game.Owner is not { } owner || Server.Find(owner.Account) is var row && row.Life != owner.Life
                    || id == before || id == here && !isSignedIn || id != here && Server.Behind.Contains(owner.Account))
                    continue;
                var stored = Read(Server.Find(owner.Account).Record);
                CheckChange(game.Player, game.Record!, stored);
                // Without an ID, it belongs to another player, from whose game this one was copied.
                if (GotBy(game.Record!).Except([.. GotBy(stored), "", "0"]).Any()) throw new BrokenPromise("A purchase stays behind.");
                if (id != here) continue;
                if (GiftsOf(owner.Account, owner.Life).Any(gift => !game.Record!.receivedGiftList.Exists(own => own.UID == (uint)gift["99"]!)))
                    throw new BrokenPromise("A gift is lost.");
                if (game.IsNew || hasDebts || Describe(Shorn(game.Record!)) != Describe(Shorn(stored))) throw new BrokenPromise("There is no rest.");
            }
        }
        foreach (var (id, buyer) in Buyers)
        {
            if (_copiedGoods.Contains(id) && places.ContainsKey(id)) continue;
            if (places.TryGetValue(id, out var there) ? there.Count != 1 || !there.Contains(buyer.Player) : !_forgotten.Contains(id))
                throw new BrokenPromise("A purchase isn't there once.");
        }

        static PlayerRecord Shorn(PlayerRecord record)
        {
            var shorn = record.Clone();
            shorn.line = [];
            return shorn;
        }
    }

    // ---- events

    /// <summary>Delivers messages late and in any order, some twice, some never.</summary>
    void Deliver()
    {
        if (Network.Count == 0) return;
        var (fate, place) = (IsRough ? Random.NextDouble() : 1, Random.Next(Network.Count));
        var message = Network[place];
        if (fate is not (> .1 and < .2)) Network.RemoveAt(place);
        if (fate < .1) return;
        if (message.Question is { } question) Network.Add(new(null, question()));
        else message.Answer!();
    }

    void Step(string wish)
    {
        var computer = _computers[Random.Next(_computers.Count)];
        if (wish == "deliver")
        {
            Deliver();
            return;
        }
        if (!computer.IsOn) wish = "start";
        else if (wish == "start") computer.End();
        Tell($"{computer.Name}: {wish}");
        switch (wish)
        {
            case "crash": Server.Crash(); break;
            case "second": Server.ReachDisk(); break;
            case "back up": Server.BackUp(); break;
            case "restore": Server.Restore(); break;
            case "line": computer.IsOnline = !computer.IsOnline; break;
            case "start": computer.Start(); break;
            case "end": computer.End(); break;
            case "gift": Give(_accounts[Random.Next(_accounts.Length)]); break;
            case "play":
                var (coins, level, island) = Random.Next(6) switch
                {
                    0 => (50, 1, 0), 1 or 2 => (10, 0, 0), 3 => (30, 0, 1), 4 => (-40, 0, 0), _ => (-400, 0, 0),
                };
                computer.Do(() => computer.Play(coins, level, island));
                break;
            case "look": computer.Do(static () => CloudLink.I.AskServer()); break;
            case "buy": computer.Do(computer.Buy); break;
            case "sign in":
                var account = _accounts[Random.Next(_accounts.Length)];
                computer.Do(() =>
                {
                    if (!CloudLink.I.IsSignedIn) CloudLink.I.Providers.SignIn("Acorn", account, static _ => { });
                });
                break;
            case "sign out": computer.Do(computer.SignOut); break;
            case "delete": computer.Do(static () =>
            {
                if (CloudLink.I.IsSignedIn) CloudLink.I.DeleteAccount();
            }); break;
            default: computer.Do(() => computer.TakeOther(wish == "take before")); break;
        }
    }

    void Give(string account)
    {
        var key = (account, Server.Find(account).Life);
        if (!_gifts.TryGetValue(key, out var list)) _gifts[key] = list = [];
        list.Add(new() { ["99"] = (uint)NewID(), ["0"] = Coins });
    }

    string PickWish()
    {
        var luck = Random.NextDouble() * _wishes.Sum(static wish => wish.Often);
        return _wishes.First(wish => (luck -= wish.Often) < 0).Wish;
    }

    public void Play()
    {
        try
        {
            for (var i = Random.Next(10, 250); i > 0; i--) Step(PickWish());
            IsRough = false;
            foreach (var computer in _computers)
            {
                computer.IsOnline = true;
                if (!computer.IsOn) computer.Start();
            }
            string Now() => string.Join(';', Server.Rows.Select(static row => $"{row}"))
                + string.Join(';', _computers.Select(static computer => $"{computer.State}"));
            var (quiet, messages, before) = (0, 0, "");
            for (var rounds = 0; quiet < 3; rounds++)
            {
                if (rounds > 400) throw new BrokenPromise("There is no rest.");
                foreach (var computer in _computers) computer.Do(static () => CloudLink.I.AskServer());
                for (; Network.Count > 0; messages++)
                {
                    if (messages > 400) throw new BrokenPromise("There is no rest.");
                    Deliver();
                }
                var now = Now();
                (quiet, before) = (now == before ? quiet + 1 : 0, now);
            }
            CheckRest();
        }
        finally
        {
            foreach (var computer in _computers) if (computer.IsOn) computer.End();
        }
    }
}

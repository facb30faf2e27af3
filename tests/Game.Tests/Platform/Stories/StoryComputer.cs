using Fernwick;

namespace Game.Tests;

/// <summary>One computer with its disk. The game is the real one, without its screens.</summary>
sealed class StoryComputer(Story story, string name) : IStoreListener
{
    readonly KeyValueStore _disk = new();
    readonly MovedClock _clock = new(new DateTime(2027, 2, 3, 12, 0, 0).AddHours(story.Random.Next(-30, 30)));

    World? _world;
    StoryCloud _cloud = null!;
    PracticeStore _shop = null!;

    public string Name => name;
    public bool IsOn => _world is not null;
    public bool Runs(StoryCloud run) => IsOn && _cloud == run;
    public bool IsOnline { get; set; } = true;

    /// <summary>True while the player waits for the end of a sign-out.</summary>
    public bool IsSigningOut { get; private set; }

    /// <summary>Games on this computer for which the promises are checked, by player.</summary>
    public Dictionary<string, StoryGame> Games { get; } = [];

    // ---- the game

    public void Start()
    {
        _world = new((ulong)story.Random.Next());
        _world.Set<TimeProvider>(_clock);
        (ConstDataManager.I, DataManager.I) = (new(Story.Constants), Story.Tables);
        var players = new NotesKeeper(new(_disk));
        var id = players.LoadUserIDListInfo().lastLoggedIn;
        if (id == "") players.AddNotes(new()
        {
            ID = id = $"{Guid.NewGuid():N}", startLevelGroup = 1, startLevel = 1, isOnTutorial = true, isOnReleaseLevel = true,
        });
        players.MarkAsSelected(id);
        players.LoadNotesOrAdd(id);
        var node = new Node(_world, "game");
        node.Add(new MainThreadHelper());
        node.Add(new RecordKeeper());
        node.Add(new ProtocolManager());
        ProtocolManager.I.Add(new Deed());
        BeginIfNew();
        _cloud = new(story, this);
        _ = new CloudLink(_cloud) { HandOver = IAPManager.GiveAllPaid };
        CloudLink.I.Initialize(ProtocolManager.I);
        _shop = new(static (_, answer) => answer(PracticeStore.Answer.Buy));
        _shop.Open([new() { productID = Story.Pack, priceInUSD = "1" }], this);
        IAPManager.GiveAllPaid();
        Go();
    }

    /// <summary>Makes a record for a player who has none, as the title does.</summary>
    static void BeginIfNew()
    {
        var (id, key) = (Player, RecordKeeper.MakeKey(Player));
        if (RecordKeeper.I.LoadRecord(key) is null) RecordKeeper.I.SaveRecord(key, PlayerRecord.Tidy(new() { userID = id }));
    }

    public void Do(Action wish)
    {
        _world!.Enter();
        wish();
        Go();
    }

    /// <summary>Runs the game until it rests, and checks the promises.</summary>
    void Go()
    {
        for (var i = 0; i < 6; i++) _world!.Step(0.01f);
        _clock.Now = _clock.Now.AddSeconds(1);
        if (_cloud.IsDead)
        {
            End();
            return;
        }
        BeginIfNew();
        Note();
    }

    /// <summary>Ends the game at once. What was not saved is lost.</summary>
    public void End()
    {
        _world!.Enter();
        LocalSaveManager.I.SetLocked(true);
        _world.Dispose();
        (_world, IsSigningOut) = (null, false);
        using (new StoryDisk(_disk)) Note();
    }

    // ---- the disk

    static string Player => NotesKeeper.I.GetNotes()!.ID;

    void Note()
    {
        var ids = NotesKeeper.I.GetUserIDListInfo()!.IDList;
        foreach (var gone in Games.Keys.Except(ids).ToArray())
        {
            story.Forget(Games[gone]);
            Games.Remove(gone);
        }
        foreach (var id in ids)
        {
            if (RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(id)) is not { } record) continue;
            var game = Games.GetValueOrDefault(id) ?? (Games[id] = new());
            var notes = RecordKeeper.I.NotesOn(id);
            if (notes.account != "") game.Owner = (notes.account, notes.life);
            else if (game.Owner is not null)
            {
                story.NoteCopy(record);
                game.Owner = null;
            }
            if (notes.isAsideNews)
            {
                var aside = RecordKeeper.I.LoadAside(id)[0];
                story.NoteAside(game.Player, aside);
                Story.CheckAside(aside, record);
                if (IsOn) RecordKeeper.I.ChangeNotes(id, static notes => notes.isAsideNews = false);
            }
            if (game.Record is { } before && before != record) story.CheckChange(game.Player, before, record);
            (game.Record, game.Receipts, game.IsNew) = (record, [.. notes.receipts.Select(static receipt => receipt.transactionID)], notes.isNew);
        }
    }

    /// <summary>Compared at the end of a story. `Here`: ID of the player whose game is open. `Before`: ID of the player from before the sign-in.
    /// `HasDebts`: true if a sign-out has yet to be sent.</summary>
    public (string Here, string Before, bool IsSignedIn, bool HasDebts) State
    {
        get
        {
            _world!.Enter();
            return (Player, PlatformData.Load().userBeforeSignIn, CloudLink.I.IsSignedIn, CloudLink.I.HasDebts);
        }
    }

    // ---- actions of players

    public void Play(int worth, int level, int island) =>
        ProtocolManager.I.Request(Deed.Id, new Deed.RequestParam { id = story.NewDeed(worth), worth = worth, level = level, island = island }, null);

    public void Buy()
    {
        _shop.Buy(Story.Pack);
        if (story.IsRough && story.Random.Next(30) == 0) _cloud.Die();
        else IAPManager.GiveAllPaid();
    }

    public void SignOut()
    {
        if (!CloudLink.I.IsSignedIn) return;
        IsSigningOut = true;
        CloudLink.I.SignOut(_ => IsSigningOut = false);
    }

    public void TakeOther(bool isBefore)
    {
        var others = OtherGames.All;
        var aside = RecordKeeper.I.LoadAside(Player).Count;
        if (isBefore ? others.Count <= aside : aside == 0) return;
        var other = others[isBefore ? aside : 0];
        story.NoteAside(Games[Player].Player, Games[Player].Record!);
        story.Revive(other);
        if (isBefore) story.NoteCopiedDeeds(other);
        OtherGames.Take(other);
        // Choosing a game counts as progress, too.
        var next = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Player))!.Clone();
        next.endedTutorialIDList.Add(story.NewDeed(0));
        RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(Player), next);
    }

    // ---- the shop

    void IStoreListener.OnInitialized() { }
    void IStoreListener.OnPurchaseFailed(string productID, StoreFailReason reason, string description) { }

    bool IStoreListener.ProcessPurchase(StorePurchase purchase)
    {
        if (Games.TryGetValue(Player, out var buyer)) story.Buyers.TryAdd(purchase.transactionID, buyer);
        return false;
    }

    /// <summary>Wins, spends and chooses what the story wants. Each deed is stored as an ended lesson with its own number.</summary>
    sealed class Deed : AProtocol
    {
        public const ProtocolID Id = (ProtocolID)(-1);
        public override ProtocolID ProtocolID => Id;

        public sealed class RequestParam : ARequestParam
        {
            public int id, worth, level, island;
        }

        protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
        {
            var own = (RequestParam)request;
            if (record!.GetCoin() + own.worth < 0) return new ResponseParam_Empty { errorCode = ProtocolErrorCode.NotEnoughGold };
            if (own.worth > 0) record.AddCoin_Rewarded(own.worth);
            else record.ConsumeCoin(-own.worth);
            record.level += own.level;
            record.mergeData.currentEpisodeID += own.island;
            record.endedTutorialIDList.Add(own.id);
            return new ResponseParam_Empty();
        }
    }
}

/// <summary>One game on one computer, as it was last seen on the disk.</summary>
sealed class StoryGame
{
    public PlayerRecord? Record;
    public List<string> Receipts = [];
    public bool IsNew;

    /// <summary>An account in one of its lives (each deletion begins a new one); null if the game belongs to no account.</summary>
    public (string Account, int Life)? Owner;

    /// <summary>The owner of everything that is won in this game: the account, or this computer if there is none.</summary>
    public object Player => Owner?.Account ?? (object)this;
}

/// <summary>Reads a disk while no game runs there.</summary>
sealed class StoryDisk : IDisposable
{
    readonly World _world = new(1);

    public StoryDisk(KeyValueStore disk)
    {
        new NotesKeeper(new(disk)).LoadUserIDListInfo();
        new Node(_world, "disk").Add(new RecordKeeper());
        LocalSaveManager.I.SetLocked(true);
    }

    public void Dispose() => _world.Dispose();
}

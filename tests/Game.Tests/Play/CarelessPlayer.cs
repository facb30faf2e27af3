using Fernwick;

namespace Game.Tests;

/// <summary>A player who touches anything, visit after visit, and whose game is killed at any moment.
/// Each number is another player: at another level and season, in another language and window.</summary>
sealed class CarelessPlayer : IDisposable
{
    const int Languages = 8, Levels = 500;

    static readonly Vector2[] _windows = [new(1080, 1920), new(540, 960), new(360, 640), new(1200, 1000), new(1920, 1080), new(900, 2000)];
    static readonly string[] _links = ["", "", "", "fernwickfair://open?season_event", "fernwickfair://open?episode_2"];

    /// <summary>Cheats that change a player between two visits.</summary>
    static readonly string[] _fortunes =
    [
        "setgold 0", "setgold 60", "setgold 90000", "setheart 0", "setheart 1", "setticket 0", "setticket 3", "setenergy 0", "setenergy 5",
        "setenergy 3000", "setallstararenaround 4", "refreshallstararena", "setmyallstararenadata 30", "changegrandcarnivallevel 3 4",
        "changeepisode 2", "changeepisode 3", "addcustomrewardid 1", "setbooster 1 0", "setbooster 2 9", "setpreplaybooster Line 9",
        "setwinningstreak 1 9", "setsinglequestachieved -1", "setbingomissionachieved 1 1 -1", "settimebaseditem Heart 3000", "setsurplusheart 3",
    ];

    readonly int _number;
    readonly Random _random;
    readonly MovedClock _clock;
    readonly string _server;

    /// <summary>Called with each web page that the game opens.</summary>
    readonly Action<string> _browse;

    /// <summary>Number of touches on each button.</summary>
    readonly Dictionary<string, int> _touched = [];
    string _folder = Directory.CreateTempSubdirectory("careless").FullName;
    Visitor _visitor;
    string _browsed = "";

    public CarelessPlayer(int number, string server = "", Action<string>? browse = null)
    {
        (_number, _server, _browse, _random) = (number, server, browse ?? (static _ => { }), new(number));
        _clock = new(new DateTime(2027, 1, 1, 12, 0, 0).AddDays(number * 17 % 365));
        _visitor = ComeIn();
        // Some players begin with the first level and its lessons, and some have won all levels.
        if (number % 5 > 0) _visitor.GoTo(number % 20 == 1 ? Levels + 1 : 1 + number * 37 % Levels);
    }

    public HashSet<PopupID> Met { get; } = [];

    public void Dispose()
    {
        _visitor.Dispose();
        Patience.Delete(_folder);
    }

    /// <summary>Plays with this number of touches, kills the game, and checks that nothing was lost.</summary>
    public void Play(int touches)
    {
        if (_random.Next(3) == 0) LiveOn();
        for (var i = 0; i < touches; i++)
        {
            Touch();
            Met.Add(Visitor.Popup);
        }
        if (_random.Next(3) == 0) ComeHome();
        // The settings have a button that begins with the title again.
        _visitor.Until(static () => Global.Player is not null);
        AssertSound();

        var (left, user, record, belongings) = (_folder, Global.Notes!.ID, Json.ObjectToJson(Record), Describe());
        _folder = Visitor.CopySave(_folder, Directory.CreateTempSubdirectory("careless").FullName);
        _visitor.Dispose();
        Patience.Delete(left);
        Assert.Equal(record, ReadRecord(_folder, user));
        _visitor = ComeIn();
        AssertSound();
        foreach (var (name, kept) in Describe())
            Assert.True(Equals(belongings[name], kept), $"{this} had {name} {belongings[name]}, and after a kill {kept}.");
    }

    public override string ToString() => $"Player {_number}, after {_touched.Values.Sum()} buttons,";

    void AssertSound() => Assert.True(_visitor.Errors.Count == 0, $"{this} saw errors:\n{string.Join('\n', _visitor.Errors.Take(5))}");

    Visitor ComeIn()
    {
        var next = new Visitor(_folder, (ulong)_random.Next(), clock: _clock) { HasLessons = _random.Next(2) == 0 };
        next.World.Screen.Size = _windows[_random.Next(_windows.Length)];
        next.World.Set(new DevSettings { LanguageID = (LanguageID)(1 + _number % Languages) });
        next.World.Set(new DeepLinkManager(_links[_random.Next(_links.Length)]));
        if (_server != "") next.World.Set(new ServerAddress(new(_server)));
        next.Enter();
        return next;
    }

    /// <summary>Lets time pass, up to weeks, and changes what the player has.</summary>
    void LiveOn()
    {
        ComeHome();
        for (var i = _random.Next(4); i > 0; i--) _visitor.SkipLevel();
        AssertSound();
        for (var i = _random.Next(4); i > 0; i--)
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = Any(_fortunes) });
        _visitor.Wait(0.1f);
        // Some of these cheats fail for some players.
        _visitor.Errors.Clear();
        // Another island needs a restart, as after the same cheat in the console.
        Global.I.RestartApplication();
        _visitor.Enter();
    }

    T Any<T>(IReadOnlyList<T> things) => things[_random.Next(things.Count)];

    // ---- data that must outlast a kill

    static PlayerRecord Record => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;

    /// <summary>Returns the whole record, read from the store without a game.</summary>
    static string ReadRecord(string folder, string user)
    {
        using var store = new KeyValueStore(folder);
        return store.GetText(RecordKeeper.MakeKey(user));
    }

    /// <summary>Returns everything that neither a restart nor a new day may change.</summary>
    static Dictionary<string, object?> Describe()
    {
        var (record, used, waiting) = (Record.Clone(), LevelNotes.LoadUsedBoosterInfo(),
            NotesKeeper.I.GetObject<WaitingLevel>(LocalSaveManager.Key.WaitingLevel));
        // The level goes on from the board that was kept.
        if (waiting is not null) used = LevelNotes.LoadKeptBoosterInfo() ?? used;
        // Leave out the things that wait beside the merge board: a start on a new day adds some.
        record.mergeData.mergeElementRewardInventoryData = new();
        // Leave out these times: they move when a server corrects the clock.
        foreach (var spawner in record.mergeData.spawnerUserDataList) spawner.spawnCooltimeEndTicks = 0;
        foreach (var element in record.mergeData.mergeBaseElementDataList) element.UnlockTime = 0;
        var belongings = new Dictionary<string, object?>
        {
            ["player"] = record.userUID, ["level"] = record.level, ["stars"] = record.star, ["coins"] = record.GetCoin() + record.remainObtainedCoin,
            ["merge board"] = Json.ObjectToJson(record.mergeData), ["purchases"] = record.purchasedShopItemDataList?.Count ?? 0,
            ["lessons"] = record.endedTutorialIDList.Count, ["puzzles"] = record.episodePuzzleDataList.Count,
        };
        // The next start pays for boosters that the level has used, and returns the others.
        for (var id = 1; id <= 4; id++)
        {
            var count = used.GetBoosterInfo(id) is { timeBased: false, free: false } info ? info.count : 0;
            belongings[$"booster {id}"] = record.GetBoosterCount(id) - count;
        }
        // All that was taken along comes back from a level that nobody has played.
        var untouched = waiting is { isUntouched: true, startInfo: var level } ? level : null;
        var resting = RestingLevel.All.SelectMany(static resting => resting.unplaced).ToArray();
        foreach (var type in Enum.GetValues<PrePlayBoosterType>())
            belongings[$"{type}"] = record.GetPrePlayBoosterCount(type)
                + resting.Where(info => info.prePlayBoosterType == type).Sum(static info => info.count)
                + (untouched is null ? used.GetUnusedPrePlayBoosterCount(type)
                : untouched.activatedTimeBasedTypes?.Contains(type.ToTimeBasedType()) is true ? 0
                : untouched.prePlayBoosterInfos?.Where(info => info.boosterType == type).Sum(static info => info.count) ?? 0);
        return belongings;
    }

    // ---- touches

    void Touch()
    {
        var input = _visitor.World.Input;
        // End some levels early: careless players alone would never end one.
        if (_visitor.World.Find<InGameManager>() is { State: InGameState.Play } level && _random.Next(15) == 0)
        {
            if (_random.Next(2) == 0) level.GoalManager.SetMoveCount(1);
            else level.ResultEvaluator.ForceClear = true;
        }
        switch (_random.Next(100))
        {
            case < 8: input.PressKey(Key.Escape); break;
            case < 10 when Visitor.Popup == PopupID.NickName && !UIManager.IsDimmerEnabled(): TellName(); break;
            case < 11:
                _visitor.World.App.Pause(true);
                _clock.Now = _clock.Now.AddMinutes(_random.Next(1000));
                _visitor.World.App.Pause(false);
                break;
            case < 12: _visitor.World.Screen.Size = Any(_windows); break;
            case < 16: _visitor.Drag(Anywhere(), (Anywhere() - Anywhere()) / 2, _random.Next(1, 20)); break;
            case < 24 when _visitor.World.Root.FindAll<UILobbyMainPanel>(false).Exists(static panel => panel.IsMergeMode()): Merge(); break;
            case < 75 when TouchButton(prefersNew: _random.Next(3) > 0): break;
            default: _visitor.Tap(Anywhere()); break;
        }
        if (_visitor.World.App.OpenedAddress is var page && page != "" && page != _browsed) _browse(_browsed = page);
        Wait(_random.Next(4) == 0 ? 2 : _random.NextSingle() * 0.6f);
        if (_random.Next(10) == 0) _clock.Disturb(_random);
    }

    Vector2 Anywhere() => new Vector2(_random.NextSingle(), _random.NextSingle()) * _visitor.World.Screen.Size;

    /// <summary>Lets game time pass, and gives the cloud some real time, however fast the game runs.</summary>
    void Wait(float seconds)
    {
        const float Frame = 1 / 60f;
        for (var time = 0f; time < seconds; time += Frame)
        {
            _visitor.World.Step(Frame);
            if (ProgressDimmer.I?.IsEnabled() is true) Thread.Sleep(1);
        }
        _clock.Now = _clock.Now.AddSeconds(seconds);
    }

    /// <summary>Touches one of the buttons that lie on top. Returns false if there is none.</summary>
    bool TouchButton(bool prefersNew)
    {
        var screen = new Box(0, 0, _visitor.World.Screen.Size.X, _visitor.World.Screen.Size.Y);
        // Videos and the store outside of the game lie over everything.
        var places = new[] { UIManager.I?.OverlayCanvas.Node, PageManager.I?.GetCurrPageData()?.GetCurrPopupData()?.Popup?.Node,
            _visitor.World.Root };
        var buttons = places.Skip(_random.Next(20) == 0 ? 2 : 0).Select(ButtonsOf).FirstOrDefault(static found => found.Count > 0);
        if (buttons is null) return false;
        var button = prefersNew ? buttons.MinBy(button => _touched.GetValueOrDefault(NameOf(button.Node)) + _random.NextSingle())! : Any(buttons);
        var name = NameOf(button.Node);
        _touched[name] = _touched.GetValueOrDefault(name) + 1;
        _visitor.Tap(button.Node);
        return true;

        List<UIButton> ButtonsOf(Node? place) =>
            place?.FindAll<UIButton>(false).FindAll(button => button.Node.Rect is { } rect && screen.Contains(rect.WorldBox.Center)) ?? [];
    }

    static string NameOf(Node node) => node.Parent is { } parent ? $"{NameOf(parent)}/{node.Name}" : $"{Visitor.Popup}";

    /// <summary>Drags one thing of the merge board onto another: mostly one of its kind, if there is one.</summary>
    void Merge()
    {
        var cells = MergeManager.I.Board.Cells.FindAll(static cell => cell.MergeBaseElement is not null);
        if (cells.Count == 0) return;
        var (from, to) = (Any(cells), Any(cells));
        if (_random.Next(4) > 0 && cells.Find(cell => cell != from && cell.MergeBaseElement!.ID == from.MergeBaseElement!.ID) is { } twin) to = twin;
        var camera = MergeManager.I.CameraManager.Camera_Merge;
        var place = camera.ToScreen(from.Node.WorldPosition);
        if (_random.Next(3) == 0) _visitor.Tap(place);
        else _visitor.Drag(place, camera.ToScreen(to.Node.WorldPosition) - place, _random.Next(1, 10));
    }

    /// <summary>Contests can't be joined without a nickname.</summary>
    void TellName()
    {
        _visitor.Tap("input");
        _visitor.World.Input.Type("Clo");
        Wait(0.2f);
        _visitor.Tap("ok");
    }

    /// <summary>Closes whatever is open until the player is back at the fair.</summary>
    void ComeHome()
    {
        const int MostSteps = 400, Quiet = 4;
        List<string> way = [""];
        for (var (step, quiet) = (0, 0); quiet < Quiet; step++)
        {
            if (Visitor.Page == PageID.Intro) _visitor.Enter();
            Wait(0.5f);
            var here = $"{Visitor.Page} {Visitor.Popup} {_visitor.World.Find<InGameManager>()?.State}";
            Assert.True(step < MostSteps,
                $"{this} finds no way from {string.Join(", ", way.TakeLast(12))}: {TopDimmer.I.GetDimmerListFormattedString()} {
                    ProgressDimmer.I.GetDimmerListFormattedString()}");
            var isHome = Visitor.Page == PageID.NewLobby && Visitor.Popup == PopupID.None
                && !UIManager.IsDimmerEnabled() && !BehaviorTreeManager.I.IsShowing;
            quiet = isHome ? quiet + 1 : 0;
            if (!isHome) GoOn(here == way[^1]);
            way.Add(here);
        }
    }

    void GoOn(bool isStuck)
    {
        if (Visitor.Popup == PopupID.NickName) TellName();
        else if (Visitor.Page == PageID.InGame && Visitor.Popup == PopupID.None && _visitor.Level.State == InGameState.Play)
        {
            _visitor.Level.ResultEvaluator.ForceClear = true;
            if (_visitor.Level.InputController.InputMode == InGameInputMode.Booster) _visitor.World.Input.PressKey(Key.Escape);
            else if (!UIManager.IsDimmerEnabled()) _visitor.TapBoard();
        }
        // "Next" could lead from level to level for ever. The way home comes after a pause.
        else if (Visitor.Popup == PopupID.None && _visitor.World.Root.Find<UIResult>(false) is not null)
        {
            Wait(2.5f);
            if ((_visitor.Find("home") ?? _visitor.Find("next")) is { } way) _visitor.Tap(way);
        }
        // A player who says no to each question may be asked for ever.
        else if ((Visitor.Popup == PopupID.MsgConfirm || isStuck && _random.Next(2) == 0) && TouchButton(prefersNew: false)) return;
        else _visitor.World.Input.PressKey(Key.Escape);
    }
}

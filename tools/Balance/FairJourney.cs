using Engine;
using Fernwick;

namespace Balance;

/// <summary>Plays one player's days at the fair by the real rules. Only levels are not played: their results are drawn by the chances in
/// docs/difficulty-measured.md. The player watches no videos, and enters the arena once all main levels are won.</summary>
sealed partial class FairJourney : IDisposable
{
    /// <summary>Factors for prices: the player buys a thing only with this many times its price in hand.</summary>
    const int FactorForMoves = 3, FactorForEnergy = 4, FactorForPlaces = 4, FactorForPictures = 4, FactorForBoosters = 6;

    /// <summary>Part of all gained coins that the player puts aside for the next small thing for the fair.</summary>
    const double PartPutAside = 0.1;

    const int Visits = 2;

    /// <summary>First day: a Monday, before a picture and a decoration of the season begin.</summary>
    static readonly DateTime _start = new(2027, 2, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>Largest part of a visit that is spent on the merge board.</summary>
    const double MostOnBoard = 0.5;

    readonly HeadlessMerge _board;
    readonly bool _isCareless;
    readonly List<int> _coins = [], _energy = [], _boosters = [], _things = [];
    double _putAside;

    public Ledger Ledger { get; } = new();

    /// <summary>Gains and costs after all levels were won.</summary>
    public Ledger LateLedger { get; } = new();

    public int DaysWithLevels { get; private set; }
    public int DaysUntilAllWon => HasWonAll ? DaysWithLevels : 0;
    bool HasWonAll => _coins.Count > DaysWithLevels;

    World World => _board.World;
    static ConstData Constants => ConstDataManager.I.Data;
    static string RecordKey => RecordKeeper.MakeKey(Global.Notes!.ID);
    static PlayerRecord Record => RecordKeeper.I.LoadRecord(RecordKey)!;
    static bool HasLevels => Record.level <= LevelOdds.All.Length;

    public FairJourney(ulong seed, bool isCareless = false)
    {
        _isCareless = isCareless;
        _board = new(seed, isCareless ? 0.3f : 0) { Now = _start, BuildsAgain = true };
        IslandCount = DataManager.I.GetEpisodeDataList().Count;
        World.Set(new KeyValueStore(""));
        new Node(World, "game").Add<Global>();
        new PlatformData { firstDeviceUniqueIdentifier = "device" }.Save();
        NotesKeeper.I.LoadNotesOrAdd("player");
        var crowd = new Crowd([.. DataManager.I.GetMultiPlayFakeUserDataList().Select(static row => row.nickName)],
            LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)!.maxLevel, new((int)seed));
        _ = new CloudLink(new LocalCloud("player", crowd, () => _board.Now, ""));
        PlayerCalls.CallProtocol_GetPlayerRecord(false, static _ => { });
        Step();
        Change(static record => record.contests.nickName = "Ann");
    }

    public void Dispose() => _board.Dispose();

    public double LateCoins(string name) =>
        HasWonAll ? (double)(LateLedger.Gained(name).Coins - LateLedger.Spent(name).Coins) / (_coins.Count - DaysWithLevels) : 0;

    public int CoinsAfter(int day) => _coins[Math.Min(day, _coins.Count) - 1];

    public int EnergyAfter(int day) => _energy[Math.Min(day, _energy.Count) - 1];

    /// <summary>Power-ups and boosters that the player owns at the end of this day.</summary>
    public int BoostersAfter(int day) => _boosters[Math.Min(day, _boosters.Count) - 1];

    /// <summary>Small things at the fair, and parts of great ones, that the player owns at the end of this day.</summary>
    public int ThingsAfter(int day) => _things[Math.Min(day, _things.Count) - 1];

    /// <summary>Returns a quantile of the energy that is left after the last visit of a day:
    /// the energy that was not exceeded on this part of all days.</summary>
    public int EnergyInTheEvening(double part) => _energy.Order().ElementAt((int)((_energy.Count - 1) * part));

    public void PlayDay(int day, double minutes)
    {
        World.Enter();
        if (HasLevels) DaysWithLevels++;
        for (var visit = 0; visit < Visits; visit++) PlayVisit(day, _start.AddDays(day).AddHours(8 + 12 * visit), minutes / Visits);
        _coins.Add(Record.GetCoin());
        _energy.Add(Record.GetEnergy());
        _boosters.Add(Purse.Of(Record).Boosters);
        _things.Add(SeasonRules.FindWhole(Record, KeepsakeKind.Small).Count());
    }

    void PlayVisit(int day, DateTime from, double minutes)
    {
        if (from > _board.Now) _board.Now = from;
        Take("time", static () => PlayerCalls.CallProtocol_GetPlayerRecord(false, static _ => { }));
        TakeGifts(isReturn: false);
        NoteEvents(day);
        var onBoard = TimeSpan.Zero;
        for (var end = _board.Now.AddMinutes(minutes); _board.Now < end;)
        {
            onBoard += PlayBoard(TimeSpan.FromMinutes(minutes * MostOnBoard) - onBoard);
            if (_board.Now >= end) return;
            if (!PlayCarnival() && !PlayNextLevel() && !PlayArena()) return;
            TakeGifts(isReturn: true);
            NoteEvents(day);
        }
    }

    // ---- the record

    /// <summary>Runs the action, and adds the player's gain or loss to the ledger under this name.</summary>
    void Take(string name, Action action)
    {
        var before = Purse.Of(Record);
        action();
        Step();
        Note(name, Purse.Of(Record) - before);
    }

    void Note(string name, Purse change)
    {
        _putAside += Math.Max(0, change.Coins) * PartPutAside;
        (HasLevels ? Ledger : LateLedger).Add(name, change);
    }

    static void Change(Action<PlayerRecord> change)
    {
        var record = Record.Clone();
        change(record);
        RecordKeeper.I.SetRecord(RecordKey, record);
        Global.UpdatePlayer(record);
    }

    bool Ask(ProtocolID id, ARequestParam request)
    {
        AResponseParam? answer = null;
        ProtocolManager.I.Request(id, request, response =>
        {
            answer = response;
            if (response?.record is { } record) Global.UpdatePlayer(record);
        });
        Step();
        return answer!.errorCode == ProtocolErrorCode.Success;
    }

    /// <summary>Runs the game until all requests are answered.</summary>
    void Step()
    {
        for (var i = 0; i < 3 || ProtocolManager.I.IsRunning; i++) World.Step(1 / 60f);
    }

    bool Pay(string name, int price, int factor, ProtocolID id, ARequestParam request)
    {
        if (Record.GetCoin() - _putAside < price * factor) return false;
        var isPaid = false;
        Take(name, () => isPaid = Ask(id, request));
        return isPaid;
    }
}

using Fernwick;

namespace Game.Tests;

public class ProtocolTests : IDisposable
{
    readonly RuleWorld _world = new();
    readonly KeyValueStore _store = new();
    readonly Change _change = new();

    public ProtocolTests()
    {
        Start();
        RecordKeeper.I.SaveRecord(Key, new() { userID = "guest2", level = 7, lastLifeFillTicks = _world.Now.Ticks });
    }

    public void Dispose() => _world.Dispose();

    static string Key => RecordKeeper.MakeKey("guest2");

    /// <summary>Starts the game again: only what was stored is there.</summary>
    void Start()
    {
        new NotesKeeper(new(_store)).LoadNotesOrAdd("");
        var node = new Node(World.Current, "server");
        node.Add(new RecordKeeper());
        node.Add(new ProtocolManager()).Add(_change);
    }

    [Fact]
    public void A_change_is_stored_at_once_and_answered_in_the_next_frame()
    {
        AResponseParam? response = null;
        _change.Rule = record => record.level++;
        ProtocolManager.I.Request(_change.ProtocolID, new(), answer => response = answer);
        Assert.Equal(8, LocalSaveManager.I.GetObject<PlayerRecord>(Key)!.level);
        Assert.Null(response);
        World.Current.Step(1 / 60f);
        Assert.Equal(ProtocolErrorCode.Success, response!.errorCode);
        Assert.True(ProtocolManager.I.IsRunning);
        World.Current.Step(1 / 60f);
        Assert.False(ProtocolManager.I.IsRunning);
    }

    /// <summary>A merge is answered at once, even while the answer to another request is on its way.</summary>
    [Fact]
    public void A_late_answer_takes_back_nothing_that_the_player_has_seen()
    {
        _change.Rule = record => record.level++;
        ProtocolManager.I.Ask<AResponseParam>(_change.ProtocolID, new());
        _change.Instantly = true;
        _change.Rule = record => record.star = 5;
        ProtocolManager.I.Ask<AResponseParam>(_change.ProtocolID, new());
        Assert.Equal((8, 5), (Global.Player!.Level, Global.Player.Star));
        World.Current.Step(1 / 60f);
        Assert.Equal((8, 5), (Global.Player.Level, Global.Player.Star));
    }

    [Fact]
    public void A_failed_change_leaves_the_record_as_it_was_and_the_game_running()
    {
        var errors = new List<ProtocolErrorCode>();
        _change.Instantly = true;
        _change.Rule = record => throw new InvalidOperationException($"{record.level = 99}");
        using (new Errors()) ProtocolManager.I.Request(_change.ProtocolID, new(), answer => errors.Add(answer!.errorCode));
        Assert.Equal([ProtocolErrorCode.Fail], errors);
        Assert.False(ProtocolManager.I.IsRunning);
        Assert.Equal(7, RecordKeeper.I.LoadRecord(Key)!.level);
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 0)]
    public void Notes_of_a_rule_are_saved_together_with_its_change_or_not_at_all(bool isRefused, int expected)
    {
        _change.Instantly = true;
        _change.Rule = _ =>
        {
            Global.ChangeNotes(static notes => notes.ponyRaceLastShownRanking = 3);
            Assert.NotEqual(3, Global.Notes!.ponyRaceLastShownRanking);
            if (isRefused) throw new InvalidOperationException();
        };
        Global.ChangeNotes(static notes => notes.ponyRaceLastShownRanking = 0);
        using (new Errors()) ProtocolManager.I.Request(_change.ProtocolID, new(), null);
        Assert.Equal(expected, Global.Notes!.ponyRaceLastShownRanking);
    }

    [Fact]
    public void Every_protocol_is_found_by_its_ID()
    {
        foreach (var type in typeof(AProtocol).Assembly.GetTypes())
        {
            if (!type.IsSubclassOf(typeof(AProtocol)) || type.IsAbstract) continue;
            Assert.IsType(type, ProtocolManager.I.Find(((AProtocol)Activator.CreateInstance(type)!).ProtocolID));
        }
    }

    [Fact]
    public void Screens_see_the_change_before_they_get_the_answer()
    {
        var seen = new List<object>();
        _change.Instantly = true;
        _change.Rule = record => record.level++;
        ProtocolManager.I.Ask<AResponseParam>(_change.ProtocolID, new(), _ => seen.Add(Global.Player!.Level), error => seen.Add(error));
        _change.Rule = record => throw new InvalidOperationException();
        using (new Errors()) ProtocolManager.I.Ask<AResponseParam>(_change.ProtocolID, new(), _ => seen.Add(Global.Player!.Level),
            error => seen.Add(error));
        Assert.Equal([8, ProtocolErrorCode.Fail], seen);
    }

    [Fact]
    public void Each_request_gets_its_own_answer()
    {
        var answers = "";
        _change.Rule = static _ => { };
        ProtocolManager.I.Request(_change.ProtocolID, new(), _ => answers += "a");
        ProtocolManager.I.Request(_change.ProtocolID, new(), _ => answers += "b");
        for (var i = 0; i < 3; i++) World.Current.Step(1 / 60f);
        Assert.Equal("ab", answers);
    }

    [Fact]
    public void Changes_that_may_not_be_saved_yet_are_saved_when_the_game_ends()
    {
        _change.Instantly = true;
        _change.CanSave = false;
        _change.Rule = static record => record.level = 12;
        ProtocolManager.I.Request(_change.ProtocolID, new(), null);
        Assert.Equal(12, RecordKeeper.I.LoadRecord(Key)!.level);
        Assert.Equal(7, LocalSaveManager.I.GetObject<PlayerRecord>(Key)!.level);
        RecordKeeper.I.Node.Destroy();
        World.Current.Step(1 / 60f);
        Assert.Equal(12, LocalSaveManager.I.GetObject<PlayerRecord>(Key)!.level);
    }

    [Fact]
    public void The_last_ten_of_a_players_other_games_are_kept()
    {
        for (var deeds = 1; deeds <= 12; deeds++) RecordKeeper.I.LayAside("guest2", new() { level = 7, deeds = deeds });
        Assert.Equal([12, 11, 10, 9, 8, 7, 6, 5, 4, 3], RecordKeeper.I.LoadAside("guest2").Select(static game => game.deeds));
    }

    [Theory]
    [InlineData(3, 24, 2, 0)]      // two lives are missing, plenty of time has passed
    [InlineData(3, 1.5, 1, 0.5)]   // half a period is kept for the next one
    [InlineData(5, 24, 0, 24)]     // a full balance takes nothing, and loses no time
    public void Lives_come_back_in_whole_periods(int lives, double periods, int added, double left)
    {
        _world.Constants.heartFillTimeMinute = 30;
        var record = new PlayerRecord { lastLifeFillTicks = _world.Now.Ticks };
        record.rewardedUserAssetData.life = lives;
        var now = _world.Now.AddMinutes(periods * 30);
        LevelFare.Life.Refill(record, now);
        Assert.Equal(lives + added, record.GetLife());
        if (added < 2) Assert.Equal(left * 30, (now - new DateTime(record.lastLifeFillTicks)).TotalMinutes, 3);
    }

    /// <summary>The window is minimised three times for half an hour. `isFirstVisit`: false if the game was closed the night before.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Minimising_the_window_changes_no_waiting_time(bool isFirstVisit)
    {
        _world.WithPlayer(new() { lastClockTicks = isFirstVisit ? 0 : _world.Now.AddHours(-10).Ticks });
        (_world.Constants.energyFillTimeMinute, _world.Constants.energyMax) = (10, 100);
        var begin = _world.Now;
        var box = new MergeBaseElementData { UnlockTime = begin.AddHours(9).Ticks };
        Come(0);
        var record = RuleWorld.Record;
        record.mergeData.mergeBaseElementDataList.Add(box);
        Refillable.Energy.Add(record, -record.GetEnergy());
        record.lastEnergyFillTicks = begin.Ticks;
        for (var pause = 0; pause < 3; pause++)
        {
            _world.Now = _world.Now.AddMinutes(5);
            Come(_world.Now.Ticks);
        }
        Assert.Equal((10, begin.AddMinutes(100)), (RuleWorld.Record.GetEnergy(), new(RuleWorld.Record.lastEnergyFillTicks)));
        Assert.Equal(begin.AddHours(9), new(RuleWorld.Record.mergeData.mergeBaseElementDataList[0].UnlockTime));

        void Come(long pausedTicks)
        {
            if (pausedTicks > 0) _world.Now = _world.Now.AddMinutes(30);
            _world.Ask<AResponseParam>(ProtocolID.RestoreTimeFromPausedState,
                new Protocol_RestoreTimeFromPausedState.RequestParam { lastPausedTicks = pausedTicks });
        }
    }

    [Fact]
    public void A_clock_that_was_set_back_does_not_change_the_latest_time()
    {
        var record = new PlayerRecord { lastFutureTicks = _world.Now.Ticks };
        AProtocol.UpdateTimeState(record, _world.Now.AddHours(-1).Ticks);
        Assert.Equal(_world.Now.Ticks, record.lastFutureTicks);
        AProtocol.UpdateTimeState(record, _world.Now.AddHours(1).Ticks);
        Assert.Equal(_world.Now.AddHours(1).Ticks, record.lastFutureTicks);
    }

    [Theory]
    [InlineData(23, false)]
    [InlineData(24, true)]
    public void A_clock_that_was_ahead_is_accepted_after_a_day(int hours, bool isBelieved)
    {
        var (ahead, later) = (_world.Now.AddDays(9).Ticks, _world.Now.AddHours(hours).Ticks);
        var record = new PlayerRecord { lastFutureTicks = ahead };
        record.NoteTime(_world.Now.Ticks);
        record.NoteTime(later);
        Assert.Equal(isBelieved ? later : ahead, record.lastFutureTicks);
    }

    sealed class Change : AProtocol
    {
        public Action<PlayerRecord> Rule = static _ => { };
        public bool CanSave = true;

        public override ProtocolID ProtocolID => (ProtocolID)(-1);

        protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
        {
            Rule(record!);
            return new ResponseParam_Empty { record = record, canSaveRecord = CanSave };
        }
    }
}

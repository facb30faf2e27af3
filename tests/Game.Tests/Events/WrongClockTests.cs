using Fernwick;

namespace Game.Tests;

/// <summary>The clock is wrong for one start of the game and then right again, as with two operating systems, after a look at the
/// calendar, or with an empty battery.</summary>
public sealed class WrongClockTests
{
    static readonly DateTime _right = new(2027, 3, 10, 12, 0, 0);

    [Theory]
    [InlineData(1)]
    [InlineData(7 * 24)]
    [InlineData(90 * 24)]
    [InlineData(-1)]
    [InlineData(-7 * 24)]
    [InlineData(-50 * 365 * 24)]
    public void A_wrong_clock_changes_neither_progress_nor_belongings(int hours)
    {
        using var store = new KeyValueStore();
        string before;
        using (var visit = Start(store, _right))
        {
            visit.GoTo(120);
            visit.LookAround();
            Advance();
            before = Describe(_right);
        }
        using (var visit = Start(store, _right.AddHours(hours))) visit.LookAround();
        using (var visit = Start(store, _right.AddMinutes(2)))
        {
            Assert.Equal(before, Describe(_right.AddMinutes(2)));
            Assert.False(HeadlessVisit.Player.IsAbusingState());
            Assert.Null(ParadeRules.FindMissed(Record, GameTimeManager.UtcNow));
            var signs = visit.World.Root.FindAll<UIButton>().Count(static button => button.Node.IsActive);
            Assert.True(signs > 10, $"There are {signs} buttons.");
        }
    }

    /// <summary>On a first start, nothing in the record is older than the wrong date.</summary>
    [Theory]
    [InlineData(24)]
    [InlineData(30 * 24)]
    [InlineData(72 * 365 * 24)]
    public void A_first_start_with_a_date_ahead_hides_no_icon_at_the_fair(int hours)
    {
        Assert.Equal(FindIcons(0), FindIcons(hours));

        static string FindIcons(int hours)
        {
            using var store = new KeyValueStore();
            using (var visit = Start(store, _right.AddHours(hours)))
            {
                visit.GoTo(120);
                visit.LookAround();
            }
            using (var visit = Start(store, _right.AddMinutes(2)))
            {
                visit.LookAround();
                Assert.False(HeadlessVisit.Player.IsAbusingState());
                return string.Join(' ', visit.World.Root.FindAll<AUILobbyIcon>(false).Select(static icon => icon.GetType().Name).Order());
            }
        }
    }

    /// <summary>The player spends everything as soon as it is refilled. The sum must not depend on how the clock was set meanwhile.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(7 * 24)]
    [InlineData(7 * 24, 7 * 24 + 3, 7 * 24 + 20)]
    [InlineData(7 * 24, 0, 7 * 24, 0, 7 * 24)]
    [InlineData(1, 0, 1, 0, 1)]
    [InlineData(-1)]
    [InlineData(-7 * 24)]
    [InlineData(-7 * 24, 0, -7 * 24, 0, 7 * 24)]
    [InlineData(-50 * 365 * 24, 50 * 365 * 24)]
    public void A_wrong_clock_neither_brings_nor_costs_refills(params int[] hours)
    {
        using var world = MakeRules();
        foreach (var refillable in Refillable.All)
            foreach (var spendsThere in (ReadOnlySpan<bool>)[false, true])
            {
                var record = new PlayerRecord { lastClockTicks = _right.Ticks };
                refillable.LastFill(record) = _right.Ticks;
                var spent = 0;
                foreach (var hour in hours)
                {
                    Visit(record, _right.AddHours(hour));
                    if (spendsThere) spent += SpendAll(refillable, record, _right.AddHours(hour));
                }
                var periods = 6 * refillable.GetMax(record);
                for (var i = 0; i <= periods; i++)
                {
                    var now = _right.AddTicks(i * refillable.Period);
                    Visit(record, now);
                    spent += SpendAll(refillable, record, now);
                }
                Assert.Equal(periods, spent);
            }
    }

    [Fact]
    public void Lives_refilled_by_a_wrong_clock_are_not_refilled_again()
    {
        using var store = new KeyValueStore();
        using (Start(store, _right)) SpendLives(_right);
        using (Start(store, _right.AddDays(7))) Assert.Equal(5, Record.GetLife());
        using (Start(store, _right.AddMinutes(2))) SpendLives(_right.AddMinutes(2));
        using (Start(store, _right.AddMinutes(150))) Assert.Equal(0, Record.GetLife());
        using (Start(store, _right.AddMinutes(180))) Assert.Equal(1, Record.GetLife());

        static void SpendLives(DateTime now)
        {
            var record = Record.Clone();
            LevelFare.Life.BeginToWait(record, now);
            LevelFare.Life.Consume(record, record.GetLife());
            RecordKeeper.I.SaveRecord(Key, record);
        }
    }

    /// <summary>With an empty battery, the clock begins years ago, and the last refill lies far in the future.</summary>
    [Fact]
    public void Refills_go_on_after_the_clock_was_set_back_by_years()
    {
        using var world = MakeRules();
        var record = new PlayerRecord { lastClockTicks = _right.AddDays(-1).Ticks };
        LevelFare.Life.LastFill(record) = record.lastClockTicks;
        Visit(record, _right);
        SpendAll(LevelFare.Life, record, _right);
        Visit(record, _right.AddYears(-20));
        Assert.Equal(0, record.GetLife());
        Visit(record, _right.AddYears(-20).AddTicks(LevelFare.Life.Period));
        Assert.Equal(1, record.GetLife());
    }

    [Fact]
    public void Boxes_on_the_merge_board_open_in_time_after_a_wrong_clock()
    {
        using var world = MakeRules();
        var (record, box) = (new PlayerRecord { lastClockTicks = _right.Ticks }, new MergeBaseElementData { UnlockTime = _right.AddHours(2).Ticks });
        record.mergeData.mergeBaseElementDataList.Add(box);
        Visit(record, _right.AddDays(-7));
        Assert.Equal(_right.AddDays(-7).AddHours(2).Ticks, box.UnlockTime);
        Visit(record, _right);
        Assert.Equal(_right.AddHours(2).Ticks, box.UnlockTime);
    }

    static RuleWorld MakeRules()
    {
        var world = new RuleWorld();
        (world.Constants.heartFillTimeMinute, world.Constants.ticketFillTimeMinute, world.Constants.energyFillTimeMinute) = (30, 20, 24);
        return world;
    }

    static void Visit(PlayerRecord record, DateTime now)
    {
        record.FollowClock(now.Ticks);
        foreach (var refillable in Refillable.All) refillable.Refill(record, now);
    }

    static int SpendAll(Refillable refillable, PlayerRecord record, DateTime now)
    {
        var count = refillable.Count(record);
        refillable.BeginToWait(record, now);
        record.rewardedUserAssetData = new();
        return count;
    }

    /// <summary>The clock is set during play, and the game notices it within a frame or two.</summary>
    [Fact]
    public void A_clock_set_during_play_is_noticed_at_once()
    {
        using var store = new KeyValueStore();
        var clock = new MovedClock(_right);
        using var visit = new HeadlessVisit(store, clock);
        visit.Enter();
        visit.GoTo(120);
        // Closes the daily bonus, which brings five minutes of free lives.
        visit.LookAround();
        Advance();
        clock.Now = _right.AddHours(-5);
        Assert.True(HeadlessVisit.Player.IsAbusingState());
        visit.Wait(0.2f);
        Assert.False(HeadlessVisit.Player.IsAbusingState());
        Assert.EndsWith("free lives 35", Describe(clock.Now));
        GameTimeManager.PutRight(_right);
        visit.Wait(0.2f);
        Assert.Equal(_right, GameTimeManager.UtcNow, TimeSpan.FromSeconds(1));
        Assert.EndsWith("free lives 35", Describe(_right));
    }

    /// <summary>The first visit of a day begins with the clock an hour ahead, as it does where another operating system has set it.</summary>
    [Fact]
    public void Events_that_began_an_hour_too_early_keep_their_progress()
    {
        using var store = new KeyValueStore();
        using (var visit = Start(store, _right))
        {
            visit.GoTo(120);
            visit.LookAround();
            Advance();
        }
        var day = _right.AddDays(5);
        using (Start(store, day.AddHours(1))) { }
        string before;
        using (Start(store, day))
        {
            Advance();
            before = Describe(day);
        }
        using (Start(store, day.AddHours(2))) Assert.Equal(before, Describe(day.AddHours(2)));
    }

    /// <summary>The screen still shows the events of a wrong day when the clock is put right, and the player taps one of them.</summary>
    [Fact]
    public void A_prize_shown_on_a_wrong_day_is_refused_without_an_error_and_kept()
    {
        using var errors = new Errors();
        using var store = new KeyValueStore();
        using (var visit = Start(store, _right))
        {
            visit.GoTo(120);
            visit.LookAround();
        }
        var clock = new MovedClock(_right.AddDays(7));
        using var visitor = new HeadlessVisit(store, clock);
        visitor.Enter();
        visitor.LookAround();
        var ahead = Record.Clone();
        (ahead.wish!.isAchieved, ahead.basicMissionData.currentMissionData!.isAchieved) = (true, true);
        RecordKeeper.I.SaveRecord(Key, ahead);
        Global.UpdatePlayer(ahead);
        PopupManager.I.Push(PopupID.SingleQuest);
        var shown = PopupManager.I.GetCurrPopupData()!;
        visitor.Wait(1);

        clock.Now = _right.AddMinutes(5);
        ProtocolErrorCode? refusal = null;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.BasicMissionGetReward, new Protocol_BasicMissionGetReward.RequestParam(),
            onError: error => refusal = error);
        visitor.Wait(0.5f);
        Assert.Equal((ProtocolErrorCode.OtherRun, null), (refusal, shown.Popup));
        Assert.NotEqual(ahead.wish.UID, Record.wish!.UID);

        clock.Now = _right.AddDays(7).AddHours(1);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        Assert.Equal((ahead.wish.UID, true), (Record.wish!.UID, Record.wish.IsAchieved()));
        Assert.Empty(errors.Messages);
    }

    static HeadlessVisit Start(KeyValueStore store, DateTime time)
    {
        var visit = new HeadlessVisit(store, new MovedClock(time));
        visit.Enter();
        return visit;
    }

    /// <summary>Makes some progress in each event, and adds half an hour of free lives.</summary>
    static void Advance()
    {
        var record = Record.Clone();
        record.grandCarnivalPlayData!.currLevel = 2;
        record.basicMissionData.currentMissionData!.progress = 1;
        record.bingoMissionData!.missionDataList![3].progress = 1;
        record.wish!.progress = 1;
        record.paradeMission!.isAchieved = true;
        ParadeRules.ObtainNeverEndingParade(record, record.paradeID);
        record.paradeMission.progress = 1;
        var season = record.seasonDataList[0];
        season.missionDataList[0].isAchieved = season.missionDataList[0].isRewarded = true;
        season.currentSequence = 2;
        record.AddTimeBasedItem(TimeBasedItemType.Heart, 1800);
        RecordKeeper.I.SaveRecord(Key, record);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
    }

    static string Key => RecordKeeper.MakeKey(Global.Notes!.ID);
    static PlayerRecord Record => RecordKeeper.I.LoadRecord(Key)!;

    static string Describe(DateTime now) => Describe(Record, now);

    static string Describe(PlayerRecord record, DateTime now) => string.Join('\n',
        $"carnival {record.grandCarnivalPlayData!.UID} at {record.grandCarnivalPlayData.currStage}/{record.grandCarnivalPlayData.currLevel}",
        $"missions {record.basicMissionData.ID} at {record.basicMissionData.currentSequence}, {record.basicMissionData.currentMissionData!.progress}",
        $"bingo {record.bingoMissionData!.UID}, {record.bingoMissionData.missionDataList![3].progress}",
        $"wish {record.wish!.ID}, {record.wish.progress}",
        $"parade {record.paradeID}, {record.paradeMission!.UID} at {record.paradeMission.progress}, {string.Join(' ', record.paradeMissionIDs)}",
        $"season {record.seasonDataList[0].ID} at {record.seasonDataList[0].currentSequence}",
        $"free lives {Math.Round(new TimeSpan(record.GetTimeLeft(TimeBasedItemType.Heart)).TotalMinutes)}");
}

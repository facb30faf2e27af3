using Fernwick;

namespace Game.Tests;

/// The computer shows a wrong time for one start, and the right one again: two systems on it, a look at the calendar, an empty battery.
public sealed class WrongClockTests
{
    static readonly DateTime right = new(2027, 3, 10, 12, 0, 0);

    [Theory]
    [InlineData(1)]
    [InlineData(7 * 24)]
    [InlineData(90 * 24)]
    [InlineData(-1)]
    [InlineData(-7 * 24)]
    [InlineData(-50 * 365 * 24)]
    public void It_costs_nothing(int hours)
    {
        using var store = new KeyValueStore();
        string before;
        using (var visit = Start(store, right))
        {
            visit.GoTo(120);
            visit.LookAround();
            Advance();
            before = Describe(right);
        }
        using (var visit = Start(store, right.AddHours(hours))) visit.LookAround();
        using (var visit = Start(store, right.AddMinutes(2)))
        {
            Assert.Equal(before, Describe(right.AddMinutes(2)));
            Assert.False(HeadlessVisit.Player.IsAbusingState());
            var signs = visit.World.Root.FindAll<UIButton>().Count(static button => button.Node.IsActive);
            Assert.True(signs > 10, $"There are {signs} buttons.");
        }
    }

    /// Who spends all that there is as soon as it comes back has no more and no less of it in the end, however the clock was set on the way.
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
    public void It_pays_no_life_ticket_or_energy_and_costs_none(params int[] hours)
    {
        using var world = MakeRules();
        foreach (var refillable in Refillable.All)
            foreach (var spendsThere in (ReadOnlySpan<bool>)[false, true])
            {
                var record = new PlayerRecord { lastClockTicks = right.Ticks };
                refillable.LastFill(record) = right.Ticks;
                var spent = 0;
                foreach (var hour in hours)
                {
                    Visit(record, right.AddHours(hour));
                    if (spendsThere) spent += SpendAll(refillable, record, right.AddHours(hour));
                }
                var periods = 6 * refillable.GetMax(record);
                for (var i = 0; i <= periods; i++)
                {
                    var now = right.AddTicks(i * refillable.Period);
                    Visit(record, now);
                    spent += SpendAll(refillable, record, now);
                }
                Assert.Equal(periods, spent);
            }
    }

    [Fact]
    public void Lives_from_a_wrong_time_are_not_given_again_at_the_next_start()
    {
        using var store = new KeyValueStore();
        using (Start(store, right)) SpendLives(right);
        using (Start(store, right.AddDays(7))) Assert.Equal(5, Record.GetLife());
        using (Start(store, right.AddMinutes(2))) SpendLives(right.AddMinutes(2));
        using (Start(store, right.AddMinutes(150))) Assert.Equal(0, Record.GetLife());
        using (Start(store, right.AddMinutes(180))) Assert.Equal(1, Record.GetLife());

        static void SpendLives(DateTime now)
        {
            var record = Record.Clone();
            LevelFare.Life.BeginToWait(record, now);
            LevelFare.Life.Consume(record, record.GetLife());
            RecordKeeper.I.SaveRecord(Key, record);
        }
    }

    /// An empty battery: what came back this morning lies years ahead.
    [Fact]
    public void Nobody_waits_for_a_time_that_is_far_away()
    {
        using var world = MakeRules();
        var record = new PlayerRecord { lastClockTicks = right.AddDays(-1).Ticks };
        LevelFare.Life.LastFill(record) = record.lastClockTicks;
        Visit(record, right);
        SpendAll(LevelFare.Life, record, right);
        Visit(record, right.AddYears(-20));
        Assert.Equal(0, record.GetLife());
        Visit(record, right.AddYears(-20).AddTicks(LevelFare.Life.Period));
        Assert.Equal(1, record.GetLife());
    }

    [Fact]
    public void What_opens_on_the_merge_board_waits_no_longer_because_of_it()
    {
        using var world = MakeRules();
        var (record, box) = (new PlayerRecord { lastClockTicks = right.Ticks }, new MergeBaseElementData { UnlockTime = right.AddHours(2).Ticks });
        record.mergeData.mergeBaseElementDataList.Add(box);
        Visit(record, right.AddDays(-7));
        Assert.Equal(right.AddDays(-7).AddHours(2).Ticks, box.UnlockTime);
        Visit(record, right);
        Assert.Equal(right.AddHours(2).Ticks, box.UnlockTime);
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

    /// Set while somebody plays, it is noticed within a frame or two.
    [Fact]
    public void Nobody_has_to_leave_the_fair_for_the_right_time()
    {
        using var store = new KeyValueStore();
        var clock = new MovedClock(right);
        using var visit = new HeadlessVisit(store, clock);
        visit.Enter();
        visit.GoTo(120);
        // The day's present brings a quarter of an hour.
        visit.LookAround();
        Advance();
        clock.Now = right.AddHours(-5);
        Assert.True(HeadlessVisit.Player.IsAbusingState());
        visit.Wait(0.2f);
        Assert.False(HeadlessVisit.Player.IsAbusingState());
        Assert.EndsWith("free lives 45", Describe(clock.Now));
        GameTimeManager.PutRight(right);
        visit.Wait(0.2f);
        Assert.Equal(right, GameTimeManager.UtcNow, TimeSpan.FromSeconds(1));
        Assert.EndsWith("free lives 45", Describe(right));
    }

    /// The next days' events lie on the screen when the clock is put right: a tap may still come for one of them.
    [Fact]
    public void What_was_earned_in_another_run_is_refused_without_an_error_and_waits()
    {
        using var errors = new Errors();
        using var store = new KeyValueStore();
        using (var visit = Start(store, right))
        {
            visit.GoTo(120);
            visit.LookAround();
        }
        var clock = new MovedClock(right.AddDays(7));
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

        clock.Now = right.AddMinutes(5);
        ProtocolErrorCode? refusal = null;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.BasicMissionGetReward, new Protocol_BasicMissionGetReward.RequestParam(),
            onError: error => refusal = error);
        visitor.Wait(0.5f);
        Assert.Equal((ProtocolErrorCode.OtherRun, null), (refusal, shown.Popup));
        Assert.NotEqual(ahead.wish.UID, Record.wish!.UID);

        clock.Now = right.AddDays(7).AddHours(1);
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

    /// Some way into everything that runs for a time, and with half an hour of free lives.
    static void Advance()
    {
        var record = Record.Clone();
        record.grandCarnivalPlayData!.currLevel = 2;
        record.basicMissionData.currentMissionData!.progress = 1;
        record.bingoMissionData!.missionDataList![3].progress = 1;
        record.wish!.progress = 1;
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
        $"parade {record.paradeID}",
        $"season {record.seasonDataList[0].ID} at {record.seasonDataList[0].currentSequence}",
        $"free lives {Math.Round(new TimeSpan(record.GetTimeLeft(TimeBasedItemType.Heart)).TotalMinutes)}");
}

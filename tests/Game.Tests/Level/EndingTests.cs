using Fernwick;

namespace Game.Tests;

/// <summary>Ends of levels: the board always comes to rest, and the level is won, lost, or goes on.</summary>
public class EndingTests
{
    const string Small = "G B Y / C (R) R / Y G B";

    static void WaitFor(TestBoard level, InGameState state) => level.Step(() => level.Manager.State == state, $"The level never comes to {state}.");

    [Theory]
    [InlineData("moves 1\ngoal R 2", ResultID.Clear)]
    [InlineData("moves 1\ngoal R 3", ResultID.Fail)]
    [InlineData("moves 5\ngoal R 2", ResultID.Clear)]
    [InlineData("moves 1\ngoal crate all", ResultID.Clear)]
    [InlineData("moves 1\ngoal crate 1\ngoal G 9", ResultID.Fail)]
    public void The_last_move_can_win_or_lose_the_level(string statements, ResultID expected)
    {
        foreach (var isFast in (ReadOnlySpan<bool>)[true, false])
        {
            using var level = new TestBoard(Small, statements: statements, isFast: isFast, isJudged: true);
            level.Tap();
            WaitFor(level, InGameState.End);
            Assert.Equal(expected, level.Manager.ResultID);
            Assert.False(level.Manager.InputController.Enabled);
        }
    }

    [Fact]
    public void Each_move_left_after_a_win_pays_a_coin()
    {
        Assert.Equal(WinWith(moves: 1) + 3, WinWith(moves: 4));

        static int WinWith(int moves)
        {
            using var level = new TestBoard(Small, statements: $"moves {moves}\ngoal R 2", isJudged: true);
            level.Tap();
            WaitFor(level, InGameState.End);
            return level.Manager.BonusTime.BonusCoin;
        }
    }

    /// <summary>`isImpatient`: the player may tap while the balloon flies. The level is only judged after the balloon has arrived.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_balloon_on_its_way_may_still_win(bool isImpatient)
    {
        var (above, below) = ("G B Y G B Y G B", "Y G B Y G B Y G");
        for (var frames = 0; frames < 60; frames += 5)
        {
            var board = $"(R) R T C3 C3 Y G B / {below} / {above} / {below} / {above} / {below} / {above} / {below} / G B Y G B Y G S";
            using var level = new TestBoard(board, statements: "moves 1\ngoal stone pot all", isFast: false, isJudged: true,
                start: new() { impatientInput = isImpatient });
            level.Step(frames);
            level.Logic.InputTouch(new Coord(0, 8));
            WaitFor(level, InGameState.End);
            Assert.Equal(ResultID.Clear, level.Manager.ResultID);
        }
    }

    [Fact]
    public void A_level_ends_even_if_a_booster_is_still_being_aimed()
    {
        using var level = new TestBoard(Small, statements: "moves 5\ngoal R 2", isFast: false, isJudged: true);
        Assert.True(level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(BoosterIDs.Dart)!));
        level.Step(10);
        level.Manager.Result(ResultID.Clear, InGameFailType.None);
        WaitFor(level, InGameState.End);
        Assert.Null(level.Logic.Boosters.ReadyBoosterData);
    }

    [Fact]
    public void An_unlimited_booster_bought_in_a_level_can_be_used_once_there()
    {
        using var level = new TestBoard(Small);
        var (boosters, dart) = (level.Logic.Boosters, level.Manager.BoosterManager.GetBoosterInfo(BoosterIDs.Dart));
        for (var time = 0; time < 2; time++)
        {
            boosters.AddPurchasedBooster(new() { timeBasedItemTypes = [TimeBasedItemType.BoosterDart], timeBasedItemDurationInSeconds = [600] });
            Assert.Equal(time == 0, dart.CanBeUsed);
            boosters.ConsumeBooster(BoosterIDs.Dart);
        }
    }

    /// <summary>The player couldn't avoid this, so even free boosters come back.</summary>
    [Fact]
    public void A_level_without_a_possible_move_starts_again_and_returns_used_boosters()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.InGameBooster_Dart) + 1);
        Visitor.ChangeRecord(static record => record.freeBoosterDataList.SetCount(BoosterIDs.Dart, 1));
        visitor.StartLevel();
        var (level, lives) = (visitor.Level, Visitor.Player.GetLife());
        var dart = level.BoosterManager.GetBoosterInfo(BoosterIDs.Dart);
        var own = dart.count;
        Assert.True(dart.hasFree);

        Assert.True(level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(BoosterIDs.Dart)!));
        var target = level.Board.CellsInView.Find(cell => level.Logic.Boosters.CanRunBooster(cell.Coord))!;
        Assert.True(level.InputController.Touch_ReadyBoosterMode(target.Coord));
        visitor.Until(() => level.Logic.Boosters.ReadyBoosterData is null && level.Logic.IsAtRest);
        Assert.False(dart.hasFree);

        visitor.StartAgainWithoutMoves();
        dart = level.BoosterManager.GetBoosterInfo(BoosterIDs.Dart);
        Assert.Equal((own, true, lives), (dart.count, dart.hasFree, Visitor.Player.GetLife()));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Coins_for_more_moves_are_returned_if_no_move_is_possible()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(33);
        visitor.LookAround();
        Visitor.SpendFirstRescue();
        Visitor.SetCoins(1000);
        visitor.StartLevel();
        visitor.MakeLastMove();
        visitor.Until(static () => Visitor.Popup == PopupID.Continue);
        visitor.Tap("playOn");
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        Assert.Equal(1000 - DataManager.I.FindContinueData(0, 0)!.needCoin, Visitor.Player.GetCoin());
        for (var time = 0; time < 2; time++)
        {
            visitor.StartAgainWithoutMoves();
            Assert.Equal(1000, Visitor.Player.GetCoin());
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>This task counts yellow pieces, and also moves that are left. Both count three times in very hard levels.</summary>
    [Fact]
    public void Left_moves_fly_to_the_fair_task_that_counts_them()
    {
        const int Lanterns = 15, YellowPieces = 451;
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(48, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
            (record.basicMissionData.ID, record.basicMissionData.currentMissionData!.ID) = (Lanterns, YellowPieces));
        visitor.StartLevel();
        var yellow = visitor.Level.Board.CellsInView.Find(static cell => cell.BaseElement?.GetPieceColorType() == PieceColorType.Yellow)!;
        visitor.Level.MissionManager.AddDestroyedElement(yellow.BaseElement!.ID, yellow.BaseElement);
        visitor.Level.GoalManager.SetMoveCount(3);
        visitor.Level.Result(ResultID.Clear, InGameFailType.None);
        var (mission, gain) = (visitor.World.Root.Find<UIBonusTimeMission>()!, "");
        var seen = new List<string>();
        visitor.Until(() =>
        {
            var count = mission.Node.Child("count")!.Require<Text>().Value;
            if (count != "" && (seen.Count == 0 || seen[^1] != count)) seen.Add(count);
            if (visitor.Find("missionGain") is { } shown) gain = shown.Child("count")!.Require<Text>().Value;
            return visitor.Level.State == InGameState.End;
        });
        Assert.Equal(["3/40", "12/40"], seen);
        Assert.Equal("x9", gain);
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void Pieces_without_a_partner_change_places_until_two_meet(bool isFast, bool hasViews)
    {
        using var level = new TestBoard("R G B / Y R G / B Y B", isFast: isFast, hasViews: hasViews, isJudged: true);
        Assert.True(level.Logic.IsValidPlay());
        Assert.Equal("B B B G G R R Y Y", string.Join(' ', level.ToString().Split(' ', '/').Where(sign => sign != "").Order()));
        Assert.Equal(InGameState.Play, level.Manager.State);
    }

    /// <summary>Pots keep all pieces apart, and nothing can be hit. Taps in vain must not delay the new start.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_level_without_any_move_starts_again_for_free(bool isFast)
    {
        using var level = new TestBoard("R S / S G", isFast: isFast, isJudged: true);
        var states = new List<InGameState>();
        level.Manager.OnStateChanged += states.Add;

        level.Step(() => level.Manager.InputController.TouchWorld(level.Board.GetWorldPos(new(0, 1))) || states.Contains(InGameState.Ready),
            "The level never ends.");
        WaitFor(level, InGameState.Play);

        Assert.Equal([InGameState.ResultProcess, InGameState.End, InGameState.Ready, InGameState.Play], states);
        Assert.True(level.Manager.InputController.Enabled);
        Assert.Equal(". S / S .", level.ToString());
    }

    /// <summary>Leaving clears the board, so the result must be kept for the second try.</summary>
    [Fact]
    public void A_result_that_was_refused_is_sent_again_with_all_that_was_done()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(40);
        visitor.TapBoard();
        visitor.Until(() => visitor.Level.Logic.IsAtRest);
        var end = new FailingEnd();
        ProtocolManager.I.Add(end);
        visitor.Level.Course.OnResultNotSaved = answer => answer(end.Pieces.Count < 2);
        visitor.Level.GiveUp(static () => { });
        visitor.Until(() => end.Pieces.Count == 2);
        Assert.NotEqual(0, end.Pieces[0]);
        Assert.Equal(end.Pieces[0], end.Pieces[1]);
    }

    /// <summary>Refuses each result, and notes how many elements were destroyed in its level.</summary>
    sealed class FailingEnd : AProtocol
    {
        internal List<int> Pieces { get; } = [];
        public override ProtocolID ProtocolID => ProtocolID.EndInGame;

        protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
        {
            Pieces.Add(((Protocol_EndInGame.RequestParam)request).destroyedElementCounts?.Sum() ?? 0);
            return base.OnRequest(request, now, ref record);
        }
    }
}

using Fernwick;

namespace Game.Tests;

/// <summary>Tests that a level goes on as it was after the game was closed in it.</summary>
public sealed class WaitingLevelTests
{
    [Theory]
    [InlineData(12)]
    [InlineData(12, true)]
    [InlineData(33)]
    [InlineData(57)]
    [InlineData(96)]
    [InlineData(140)]
    public void A_level_waits_for_the_next_visit(int level, bool beganAnew = false)
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        string board;
        int moves, life;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.StartLevel(level);
            if (beganAnew) visitor.StartAgainWithoutMoves();
            for (var i = 0; i < 3; i++) visitor.TapBoard();
            visitor.Level.GoalManager.Continue(9, byVideo: true);
            life = Visitor.Player.GetLife();
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
            (board, moves) = (Describe(visitor), visitor.Level.GoalManager.MoveCount);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal((board, moves, life), (Describe(visitor), visitor.Level.GoalManager.MoveCount, Visitor.Player.GetLife()));
            Assert.Equal((9, "RewardedVideo"), (visitor.Level.GoalManager.Continues.allMoves, visitor.Level.GoalManager.Continues.lastType));
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.TapBoard();
            visitor.Level.Result(ResultID.Clear, InGameFailType.None);
            visitor.Until(() => visitor.Level.State == InGameState.End);
            // A win gives back what the level has cost.
            Assert.Equal((level + 1, life + (visitor.Level.StartInfo.isConsumed ? 1 : 0)), (Visitor.Player.Level, Visitor.Player.GetLife()));
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    [Theory]
    [InlineData(InGameState.Ready, false)]
    [InlineData(InGameState.Play, false)]
    [InlineData(InGameState.Play, true)]
    public void A_level_without_a_move_costs_nothing_and_the_next_start_leads_to_the_fair(InGameState state, bool isLeft)
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        (int, int, int) before;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(33);
            visitor.LookAround();
            before = Owned();
            visitor.Tap("play");
            visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
            visitor.Wait(1);
            foreach (var booster in visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>().Where(static unit => unit.Node.IsActive))
                if (booster.PrePlayBoosterType != PrePlayBoosterType.Area) visitor.Tap(booster.Node);
            visitor.Tap("play");
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == state);
            Assert.NotEqual(before, Owned());
            if (isLeft)
            {
                visitor.Until(static () => !UIManager.IsDimmerEnabled());
                visitor.Press(Key.Escape);
                visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
                visitor.Tap("leave");
                visitor.Until(static () => Visitor.Page == PageID.NewLobby);
                Assert.Equal(before, Owned());
            }
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            Assert.Equal(before, Owned());
            Assert.Equal((33, 0), (Visitor.Player.Level, Visitor.Player.GetUserPlayData(LevelCategory.Main).loseStreakCount));
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);

        static (int Lives, int Rockets, int Wheels) Owned() => (Visitor.Player.GetLife(),
            Visitor.Player.GetPrePlayBoosterCount(PrePlayBoosterType.Line), Visitor.Player.GetPrePlayBoosterCount(PrePlayBoosterType.Color));
    }

    /// <summary>The level is paid a moment before its board is built and saved.</summary>
    [Fact]
    public void A_level_costs_nothing_if_the_game_is_killed_while_it_opens()
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        var (remains, before) = ("", default((int, int, int)));
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.StartLevelWithStreak();
            visitor.WinLevel(0);
            visitor.LeaveResult(goesHome: true);
            before = Owned();
            visitor.Tap("play");
            visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
            visitor.Tap("play");
            visitor.Until(static () => IslandVisitor.OwnRecord.isPlaying);
            remains = Visitor.CopySave(folder, Directory.CreateTempSubdirectory("waiting").FullName);
        }
        using (var visitor = new Visitor(remains))
        {
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            Assert.Equal(before, Owned());
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
        Patience.Delete(remains);

        static (int Lives, int Wins, int Losses) Owned() => (Visitor.Player.GetLife(),
            Visitor.Player.GetUserPlayData(LevelCategory.Main).winStreakCount, Visitor.Player.GetUserPlayData(LevelCategory.Main).loseStreakCount);
    }

    /// <summary>The level goes on from where the board rested last.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_killed_game_loses_nothing(int moves)
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        var (board, life) = ("", 0);
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(40);
            life = Visitor.Player.GetLife();
            visitor.StartLevel(40);
            visitor.Wait(1);
            for (var i = 0; i < moves; i++) visitor.TapBoard();
            visitor.Until(() => visitor.Level.Logic.IsAtRest);
            visitor.Wait(0.1f);
            board = Describe(visitor);
            if (moves > 0) Assert.True(visitor.Level.Logic.InputTouch(visitor.Level.Board.CellsInView.Find(cell =>
                cell.BaseElement is BE_Piece { ConnectedCount: > 1 } && visitor.Level.Logic.IsValidInputTouch(cell.Coord))!.Coord));
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(() => Visitor.Page == PageID.NewLobby || visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal(moves > 0, Visitor.Page == PageID.InGame);
            if (moves > 0) Assert.Equal((board, moves), (Describe(visitor), visitor.Level.GoalManager.ElapsedMoveCount));
            else Assert.Equal((life, 0), (Visitor.Player.GetLife(), Visitor.Player.GetUserPlayData(LevelCategory.Main).loseStreakCount));
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    [Theory]
    [InlineData(BoosterIDs.Dart)]
    [InlineData(BoosterIDs.PartyBlower)]
    [InlineData(BoosterIDs.Bowling)]
    [InlineData(BoosterIDs.Fortune)]
    public void The_window_can_be_closed_with_a_booster_in_hand(int booster)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(40);
        visitor.TapBoard();
        visitor.Until(() => visitor.Level.Logic.IsAtRest);
        Assert.True(visitor.Level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(booster)!));
        visitor.Wait(1);
        visitor.World.App.RequestQuit();
        visitor.Wait(1);
        Assert.True(visitor.World.App.HasQuit);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_window_closes_even_if_the_board_never_comes_to_rest()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(40);
        visitor.TapBoard();
        using var move = visitor.Level.Board.Lock(InGameLogicLockType.FlyingGoal);
        visitor.World.App.RequestQuit();
        visitor.Wait(2);
        Assert.False(visitor.World.App.HasQuit);
        visitor.Wait(20);
        Assert.True(visitor.World.App.HasQuit);
    }

    /// <summary>Kills the game at each start before the board rests, as players would do if the level hung.</summary>
    [Fact]
    public void A_level_that_never_comes_to_rest_leads_into_the_fair_at_the_sixth_start()
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.StartLevel(40);
            visitor.TapBoard();
            visitor.Until(() => visitor.Level.Logic.IsAtRest);
            visitor.Wait(0.1f);
        }
        for (var starts = 1; starts <= 5; starts++)
        {
            using var visitor = new Visitor(folder);
            visitor.Until(() => Visitor.Popup != PopupID.None || visitor.World.Find<InGameManager>() is { State: InGameState.Ready });
            Assert.Equal(PopupID.None, Visitor.Popup);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            Assert.Equal(PageID.NewLobby, Visitor.Page);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>Each level uses up a minute of unlimited items at most, even if the game is closed during the level,
    /// or if the fair opens before the level goes on.</summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(3, true)]
    [InlineData(8, true)]
    public void The_time_of_unlimited_items_goes_on_from_where_it_was_when_the_game_ended(int hours, bool isKilled)
    {
        var clock = new MovedClock(new(2027, 1, 6, 12, 0, 0));
        Visitor.PlayTwice(clock, TimeSpan.FromHours(hours), visitor =>
        {
            visitor.Enter();
            visitor.GoTo(40);
            visitor.LookAround();
            Visitor.ChangeRecord(static record =>
                record.SetTimeBasedData(TimeBasedItemType.Heart, record.lastClockTicks + 5 * TimeSpan.TicksPerMinute));
            visitor.StartLevel(40);
            visitor.Until(static () => !TutorialManager.I.IsRunning && !GameTimeManager.IsExplaining);
            clock.Now = clock.Now.AddSeconds(40);
            visitor.TapBoard();
            visitor.Until(() => visitor.Level.Logic.IsAtRest);
            visitor.Wait(0.1f);
            if (!isKilled)
            {
                clock.Now = clock.Now.AddSeconds(10);
                visitor.World.App.RequestQuit();
                visitor.Until(() => visitor.World.App.HasQuit);
            }
        }, visitor =>
        {
            if (hours >= DailyGreeting.HoursAway)
            {
                visitor.Enter();
                visitor.LookAround();
                clock.Now = clock.Now.AddMinutes(10);
                visitor.Tap("play");
            }
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal(isKilled ? 260 : 250, SecondsLeft());
            clock.Now = clock.Now.AddMinutes(10);
            Assert.Equal(240, SecondsLeft());
            Assert.Empty(visitor.Errors);
        });

        static double SecondsLeft() => TimeSpan.FromTicks(Visitor.Player.GetTimeLeft(TimeBasedItemType.Heart)).TotalSeconds;
    }

    /// <summary>The board is saved together with the boosters that were used for it.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(2, false)]
    [InlineData(0, true)]
    public void After_a_kill_a_booster_is_only_gone_if_its_strike_was_saved(int moves, bool hasRested)
    {
        const int Booster = BoosterIDs.PartyBlower, Own = 3;
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        string board;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(40);
            Visitor.ChangeRecord(static record =>
            {
                record.freeBoosterDataList?.Clear();
                record.rewardedUserAssetData.SetBoosterData(Booster, Own);
            });
            visitor.StartLevel();
            visitor.Wait(1);
            for (var i = 0; i < moves; i++) visitor.TapBoard();
            visitor.Until(() => visitor.Level.Logic.IsAtRest);
            visitor.Wait(0.1f);
            board = Describe(visitor);
            visitor.Tap(visitor.World.FindTag($"BoosterButton_{Booster}")!);
            visitor.Until(() => visitor.Level.Logic.Boosters.ReadyBoosterData is not null);
            Assert.True(visitor.Level.InputController.Touch_ReadyBoosterMode(
                visitor.Level.Board.CellsInView.FindLast(static cell => cell is { BaseElement: BE_Piece, CoverElement: null })!.Coord));
            visitor.Until(static () => LevelNotes.LoadUsedBoosterInfo().GetBoosterInfo(Booster) is { count: 1 });
            Assert.False(visitor.Level.Logic.IsAtRest);
            if (hasRested)
            {
                visitor.Until(() => visitor.Level.Logic.IsAtRest);
                visitor.Wait(0.1f);
                Assert.NotEqual(board, board = Describe(visitor));
            }
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            var left = hasRested ? Own - 1 : Own;
            visitor.Until(() => Visitor.Page == PageID.NewLobby || visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal(moves > 0 || hasRested, Visitor.Page == PageID.InGame);
            if (Visitor.Page == PageID.InGame)
            {
                var booster = visitor.Level.BoosterManager.GetBoosterInfo(Booster);
                Assert.Equal((board, left, Own - left), (Describe(visitor), booster.count, booster.used));
                visitor.Level.Result(ResultID.Clear, InGameFailType.None);
                visitor.Until(() => visitor.Level.State == InGameState.End);
            }
            Assert.Equal(left, Visitor.Player.GetBoosterCount(Booster));
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>A purchase doesn't change the board, but the level must be saved all the same.
    /// `hasOnlyStruck`: the player has only used a booster, which also begins the level.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(true, false)]
    public void Boosters_bought_in_a_level_are_saved_with_it(bool hasOnlyStruck, bool isKilled)
    {
        const int FiveDarts = 8;
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        var darts = 0;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(40);
            Visitor.ChangeRecord(static record =>
            {
                record.AddCoin_Rewarded(1000);
                record.rewardedUserAssetData.SetBoosterData(BoosterIDs.Dart, 1);
            });
            visitor.StartLevel();
            if (hasOnlyStruck)
            {
                Assert.True(visitor.Level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(BoosterIDs.Dart)!));
                Assert.True(visitor.Level.InputController.Touch_ReadyBoosterMode(
                    visitor.Level.Board.CellsInView.Find(cell => visitor.Level.Logic.Boosters.CanRunBooster(cell.Coord))!.Coord));
            }
            else visitor.TapBoard();
            visitor.Until(() => visitor.Level.Logic is { IsAtRest: true, Boosters.ReadyBoosterData: null });
            visitor.Wait(0.1f);
            Purchases.CallProtocol_PurchaseNonCashShopItem(FiveDarts, visitor.Level.Logic.Boosters.AddPurchasedBooster,
                static error => Assert.Fail($"{error}"));
            visitor.Wait(0.1f);
            darts = visitor.Level.BoosterManager.GetBoosterCount(BoosterIDs.Dart);
            Assert.InRange(darts, 5, 99);
            if (!isKilled)
            {
                visitor.World.App.RequestQuit();
                visitor.Until(() => visitor.World.App.HasQuit);
            }
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(() => Visitor.Page == PageID.NewLobby || visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal(PageID.InGame, Visitor.Page);
            Assert.Equal(darts, visitor.Level.BoosterManager.GetBoosterCount(BoosterIDs.Dart));
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>Power-ups that weren't placed yet come after the next move.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Power_ups_bought_with_moves_outlast_a_kill(bool wasPlaced)
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(33);
            Visitor.SpendFirstRescue();
            Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(1000));
            visitor.StartLevel();
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            var before = CountRockets(visitor);
            visitor.Tap("playOn");
            visitor.Until(() => visitor.Level.State == InGameState.Ready);
            if (wasPlaced) visitor.Until(() => CountRockets(visitor) > before && Unplaced == 0);
            Assert.Equal((InGameState.Ready, wasPlaced ? 0 : 1), (visitor.Level.State, Unplaced));
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play } && !UIManager.IsDimmerEnabled());
            var (logic, before) = (visitor.Level.Logic, CountRockets(visitor));
            Assert.Equal((5, 1), (visitor.Level.GoalManager.MoveCount, Unplaced));
            // A pair makes no power-up of its own.
            Assert.True(logic.InputTouch(visitor.Level.Board.CellsInView.Find(cell => cell.BaseElement is BE_Piece { ConnectedCount: 2 }
                && logic.IsValidInputTouch(cell.Coord))!.Coord));
            visitor.Until(() => logic.IsAtRest && Unplaced == 0);
            Assert.Equal(before + 1, CountRockets(visitor));
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);

        static int CountRockets(Visitor visitor) => visitor.Level.Board.CellsInView.Count(static cell => cell.BaseElement is BE_PowerUp_Line);
    }

    static int Unplaced => LevelNotes.LoadUsedBoosterInfo().GetUnusedPrePlayBoosterCount(PrePlayBoosterType.Line);

    /// <summary>The system leaves the game only a moment to save.</summary>
    [Fact]
    public void A_level_is_saved_even_if_the_system_ends_the_game_during_a_move()
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.StartLevel(33);
            visitor.Wait(1);
            var cell = visitor.Level.Board.CellsInView.Find(cell => cell.BaseElement is BE_Piece { ConnectedCount: > 1 }
                && visitor.Level.Logic.IsValidInputTouch(cell.Coord))!;
            Assert.True(visitor.Level.Logic.InputTouch(cell.Coord));
            visitor.Wait(0.1f);
            Assert.False(visitor.Level.Logic.IsAtRest);
            var asked = visitor.World.Clock.RealNow;
            visitor.World.App.RequestQuit(isOrder: true);
            visitor.Until(() => visitor.World.App.HasQuit);
            Assert.InRange(visitor.World.Clock.RealNow - asked, 0, 2);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>A video that was seen for moves is saved, too, as soon as it is over.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void An_offer_of_more_moves_is_saved_with_the_level(int seenVideos)
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        string board;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(33, ContentsOpenType.AdsButtons);
            Visitor.SpendFirstRescue();
            visitor.StartLevel();
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            visitor.Level.GoalManager.Continues.seenVideos = seenVideos;
            board = Describe(visitor);
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(static () => Visitor.Popup == PopupID.OutOfMove);
            Assert.Equal(board, Describe(visitor));
            if (seenVideos == 0)
            {
                visitor.Until(static () => Visitor.Popup == PopupID.Continue);
                // So soon after the start, no video is there yet.
                Assert.Null(visitor.Find("video"));
                visitor.Until(() => visitor.Find("video") is not null);
                visitor.Tap("playOn");
            }
            visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
            Assert.Equal(seenVideos == 0 ? 5 : 3, visitor.Level.GoalManager.MoveCount);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    [Fact]
    public void Moves_that_were_paid_for_come_after_a_kill()
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        var coins = 0;
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(33);
            Visitor.SpendFirstRescue();
            Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(1000));
            visitor.StartLevel();
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            coins = Visitor.Player.GetCoin();
            LevelCalls.CallProtocol_ContinueInGame(0, 0, static _ => Assert.Fail("It was killed before."));
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play, GoalManager.MoveCount: 5 });
            Assert.Equal(coins - DataManager.I.FindContinueData(0, 0)!.needCoin, Visitor.Player.GetCoin());
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            visitor.Wait(1);
            Assert.Equal(PopupID.Continue, Visitor.Popup);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>The level and its offer of more moves are as before, however often the game is killed in between.
    /// Used boosters are paid for once.</summary>
    [Theory]
    [InlineData(11)]
    [InlineData(5)]
    [InlineData(1, false)]
    public void After_some_hours_the_fair_greets_first_and_its_button_leads_into_the_level(int hours, bool isGreeted = true)
    {
        var clock = new MovedClock(new(2027, 1, 6, 12, 0, 0));
        var (folder, board, before) = (Directory.CreateTempSubdirectory("waiting").FullName, "", (0, 0, 0));
        using (var visitor = new Visitor(folder, clock: clock))
        {
            visitor.Enter();
            visitor.GoTo(33, ContentsOpenType.DailyBonus);
            visitor.LookAround();
            Visitor.ChangeRecord(static record => record.rewardedUserAssetData.SetBoosterData(BoosterIDs.Dart, 3));
            visitor.StartLevel();
            visitor.TapBoard();
            Strike(visitor);
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            (board, before) = (Describe(visitor), (Visitor.Player.GetLife(), Visitor.Player.GetCoin(), 2));
            Assert.Empty(visitor.Errors);
        }
        clock.Now = clock.Now.AddHours(hours);
        for (var visits = 0; isGreeted && visits < 2; visits++)
        {
            using var visitor = new Visitor(folder, clock: clock);
            visitor.Until(static () => Visitor.Page != PageID.None && Visitor.Page != PageID.Intro);
            Assert.Equal(PageID.NewLobby, Visitor.Page);
            if (visits > 0) break;
            var hello = visitor.World.Root.Find("hello")!;
            visitor.Until(() => hello.IsActive);
            Assert.Contains("Level 33 is still waiting for you!", hello.FindAll<Text>(false).Select(static text => text.Value));
            Assert.Empty(visitor.Errors);
        }
        for (var visits = 0; visits < 2; visits++)
        {
            using var visitor = new Visitor(folder, clock: clock);
            if (isGreeted && visits == 0)
            {
                visitor.Enter();
                visitor.LookAround();
                Assert.Equal(2, Visitor.Player.GetBoosterCount(BoosterIDs.Dart));
                before = (Visitor.Player.GetLife(), Visitor.Player.GetCoin(), 2);
                visitor.Tap("play");
            }
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            Assert.Equal((board, before), (Describe(visitor),
                (Visitor.Player.GetLife(), Visitor.Player.GetCoin(), visitor.Level.BoosterManager.GetBoosterCount(BoosterIDs.Dart))));
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>No day should begin with the loss of the day before.
    /// The next offer of moves has its first price, and the morning after brings no more moves.</summary>
    [Fact]
    public void On_a_new_day_the_host_gives_moves_to_a_level_without_any_but_only_once()
    {
        var clock = new MovedClock(new(2027, 1, 6, 21, 0, 0));
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        string board;
        using (var visitor = new Visitor(folder, clock: clock))
        {
            visitor.Enter();
            visitor.GoTo(33, ContentsOpenType.DailyBonus);
            visitor.LookAround();
            visitor.StartLevel();
            visitor.TapBoard();
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            board = Describe(visitor);
        }
        clock.Now = clock.Now.AddHours(11);
        // The game is killed as soon as the moves are there.
        for (var starts = 0; starts < 2; starts++)
        {
            using var visitor = new Visitor(folder, clock: clock);
            if (starts == 0) GoOn(visitor);
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play, GoalManager.MoveCount: 3 });
            if (starts == 0) Assert.Equal("Good morning! Three moves from me.",
                ToastManager.I.Node.FindAll<TweeningToastMessage>(false).Single().Node.Find<Text>()!.Value);
            var goals = visitor.Level.GoalManager;
            Assert.Equal((board, 0, 1, 3), (Describe(visitor), goals.ContinueCount, goals.RescueCount, goals.Continues.allMoves));
            Assert.Empty(visitor.Errors);
            if (starts == 0) continue;
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            Assert.Equal(DataManager.I.FindContinueData(0, 0), visitor.Level.FindContinueData(0));
        }
        clock.Now = clock.Now.AddDays(1);
        using (var visitor = new Visitor(folder, clock: clock))
        {
            GoOn(visitor);
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            Assert.Equal(0, visitor.Level.GoalManager.MoveCount);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);

        static void GoOn(Visitor visitor)
        {
            visitor.Enter();
            visitor.LookAround();
            visitor.Tap("play");
        }
    }

    static void Strike(Visitor visitor)
    {
        visitor.Until(() => visitor.Level.Logic.IsAtRest);
        visitor.Wait(0.5f);
        Assert.True(visitor.Level.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(BoosterIDs.Dart)!));
        Assert.True(visitor.Level.InputController.Touch_ReadyBoosterMode(
            visitor.Level.Board.CellsInView.Find(cell => visitor.Level.Logic.Boosters.CanRunBooster(cell.Coord))!.Coord));
        visitor.Until(() => visitor.Level.Logic is { IsAtRest: true, Boosters.ReadyBoosterData: null });
        visitor.Wait(0.1f);
    }

    /// <summary>An update may put another level in the place of the interrupted one.
    /// The saved board doesn't fit it, so the player gets everything back.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void A_level_that_an_update_has_replaced_costs_nothing(int hours)
    {
        var before = (0, 0);
        Visitor.PlayTwice(new MovedClock(new(2027, 3, 3, 12, 0, 0)), TimeSpan.FromHours(hours), visitor =>
        {
            visitor.Enter();
            visitor.GoTo(40, ContentsOpenType.DailyBonus);
            visitor.LookAround();
            Visitor.ChangeRecord(static record =>
            {
                record.ResetAllTimeBaseItem();
                record.freeBoosterDataList?.Clear();
                record.rewardedUserAssetData.SetBoosterData(BoosterIDs.Dart, 3);
            });
            before = Owned();
            visitor.StartLevel();
            visitor.TapBoard();
            Strike(visitor);
            var waiting = NotesKeeper.I.GetObject<WaitingLevel>(LocalSaveManager.Key.WaitingLevel)!;
            waiting.startInfo.fileLevelID = 41;
            waiting.Keep();
        }, visitor =>
        {
            visitor.Until(() => Visitor.Page == PageID.NewLobby || visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal((PageID.NewLobby, before, 0),
                (Visitor.Page, Owned(), Visitor.Player.GetUserPlayData(LevelCategory.Main).loseStreakCount));
            Assert.Empty(RestingLevel.All);
            // The fair says so after all that opens by itself.
            for (var tries = 0; tries < 60 && !IsTold(visitor); tries++)
            {
                if (Visitor.Popup != PopupID.None) visitor.Press(Key.Escape);
                visitor.Wait(0.5f);
            }
            Assert.True(IsTold(visitor));
            Assert.Empty(visitor.Errors);
        });

        static (int, int) Owned() => (Visitor.Player.GetLife(), Visitor.Player.GetBoosterCount(BoosterIDs.Dart));
        static bool IsTold(Visitor visitor) =>
            visitor.World.Root.FindAll<Text>(false).Exists(static text => text.Value.StartsWith("The level you left"));
    }

    /// <summary>A level of another kind can be played meanwhile. If the player has won the resting level on another computer,
    /// its life comes back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_rests_until_the_player_comes_back_to_it(bool isWonElsewhere)
    {
        var (board, life) = ("", 0);
        Visitor.PlayTwice(new MovedClock(new(2027, 3, 3, 12, 0, 0)), TimeSpan.FromDays(1), visitor =>
        {
            visitor.Enter();
            visitor.GoTo(68, ContentsOpenType.DailyBonus, ContentsOpenType.GrandCarnival);
            visitor.LookAround();
            Visitor.ChangeRecord(static record => record.ResetAllTimeBaseItem());
            visitor.StartLevel();
            visitor.TapBoard();
            visitor.Until(() => visitor.Level.Logic.IsAtRest);
            visitor.Wait(0.1f);
            board = Describe(visitor);
        }, visitor =>
        {
            visitor.Enter();
            visitor.LookAround();
            life = Visitor.Player.GetLife();
            if (isWonElsewhere) Visitor.ChangeRecord(static record =>
                (record.level, record.rewardedUserAssetData.life, record.lastLifeFillTicks) = (69, 1, GameTimeManager.UtcNow.Ticks));
            else
            {
                PrePlay.ShowGrandCarnivalPrePlay();
                visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
                visitor.Tap("play");
                visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
                Assert.Equal(LevelCategory.GrandCarnival, visitor.Level.StartInfo.levelCategoryID);
                visitor.WinLevel(0);
                visitor.LeaveResult(goesHome: true);
                visitor.LookAround();
            }
            var lives = Visitor.Player.GetLife();
            PrePlay.ShowPrePlay();
            visitor.Until(() => Visitor.Popup == PopupID.PrePlay || Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
            Assert.Equal((isWonElsewhere, 0), (Visitor.Popup == PopupID.PrePlay, RestingLevel.All.Count));
            if (isWonElsewhere) visitor.Until(() => Visitor.Player.GetLife() == lives + 1);
            else Assert.Equal((board, life), (Describe(visitor), Visitor.Player.GetLife()));
            Assert.Empty(visitor.Errors);
        });
    }

    /// <summary>Arena and carnival end on Monday at eight. A board that wasn't touched yet is kept, too.</summary>
    [Theory]
    [InlineData(LevelCategory.AllStarArena, 2, 1, true)]
    [InlineData(LevelCategory.AllStarArena, 2, 31, false)]
    [InlineData(LevelCategory.GrandCarnival, 0, 1, true)]
    [InlineData(LevelCategory.GrandCarnival, 2, 31, false)]
    public void A_round_of_an_event_waits_until_the_event_ends_and_then_costs_nothing(int category, int taps, int minutes, bool waits)
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        var isArena = category == LevelCategory.AllStarArena;
        string board;
        int before, played;
        DateTime now;
        using (var visitor = new ContestVisitor(new(2027, 3, 1, 7, 30, 0), 68,
            isArena ? ContentsOpenType.AllStarArena : ContentsOpenType.GrandCarnival, folder: folder))
        {
            if (isArena) OfferRound(visitor);
            else OfferCarnival(visitor);
            before = Balance();
            visitor.Tap("play");
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
            played = Balance();
            for (var i = 0; i < taps; i++) visitor.TapBoard();
            // Give the player a skill, as in a later round.
            visitor.Level.SkillManager.SetSkill(visitor.Level.StartInfo.inGameSkillID = 1);
            visitor.Level.SkillManager.OnArrivedFlyingSkillPoint(3);
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
            (board, now) = (Describe(visitor), visitor.Clock.Now);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = new Visitor(folder, clock: new MovedClock(now.AddMinutes(minutes))))
        {
            visitor.Until(() => Visitor.Page == PageID.NewLobby || visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            Assert.Equal(waits, Visitor.Page == PageID.InGame);
            visitor.Until(() => Balance() == (waits ? played : before));
            Assert.Equal(0, Visitor.Player.GetUserPlayData(category).loseStreakCount);
            if (waits)
            {
                Assert.Equal((category, board), (visitor.Level.StartInfo.levelCategoryID, Describe(visitor)));
                Assert.Equal(3, visitor.Level.SkillManager.Skill!.CurrSkillPoint);
                visitor.Level.Result(ResultID.Clear, InGameFailType.None);
                visitor.Until(() => visitor.Level.State == InGameState.End);
                Assert.Equal((before, isArena ? 5 : 1), (Balance(), Run().remainObtainedStar));
            }
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);

        int Balance() => isArena ? Visitor.Player.GetLife() : Visitor.Player.GetTicket();
        ALevelCategoryPlayData Run() => isArena ? Visitor.Player.AllStarArenaPlayData! : Visitor.Player.GrandCarnivalPlayData!;
    }

    /// <summary>The player has not seen the board yet.</summary>
    [Theory]
    [InlineData(LevelCategory.AllStarArena)]
    [InlineData(LevelCategory.GrandCarnival)]
    public void A_round_of_an_event_costs_nothing_if_the_game_is_killed_while_it_opens(int category)
    {
        var folder = Directory.CreateTempSubdirectory("waiting").FullName;
        var isArena = category == LevelCategory.AllStarArena;
        (int, int) before;
        DateTime now;
        using (var visitor = new ContestVisitor(new(2027, 3, 1, 7, 30, 0), 68,
            isArena ? ContentsOpenType.AllStarArena : ContentsOpenType.GrandCarnival, folder: folder))
        {
            if (isArena) OfferRound(visitor);
            else OfferCarnival(visitor);
            (before, now) = (Balances(), visitor.Clock.Now);
            visitor.Tap("play");
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Ready);
            visitor.Wait(0.5f);
            Assert.Equal(InGameState.Ready, visitor.Level.State);
            Assert.NotEqual(before, Balances());
        }
        using (var visitor = new Visitor(folder, clock: new MovedClock(now.AddMinutes(1))))
        {
            visitor.Until(static () => Visitor.Popup != PopupID.None || Visitor.Page is PageID.NewLobby or PageID.InGame);
            Assert.Equal((PageID.NewLobby, before, 0), (Visitor.Page, Balances(), Visitor.Player.GetUserPlayData(category).loseStreakCount));
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(folder);

        static (int, int) Balances() => (Visitor.Player.GetLife(), Visitor.Player.GetTicket());
    }

    static void OfferRound(ContestVisitor visitor)
    {
        visitor.WinLevels(2);
        visitor.JoinFirst(PopupID.AllStarArenaStart);
        visitor.TakeReward();
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
    }

    static void OfferCarnival(ContestVisitor visitor)
    {
        visitor.Meet(PopupID.GrandCarnivalGuide);
        visitor.Tap("ok");
        visitor.Meet(PopupID.GrandCarnival);
        visitor.Tap("levels");
        visitor.Meet(PopupID.GrandCarnivalPrePlay);
    }

    static string Describe(Visitor visitor) => string.Join(", ", visitor.Level.Board.CellsInView.ConvertAll(static cell =>
        $"{cell.BaseElement?.ID}.{cell.BaseElement?.GetStage()} {cell.CoverElement?.ID}.{cell.CoverElement?.GetStage()}"));
}

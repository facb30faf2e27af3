using Fernwick;

namespace Game.Tests;

/// <summary>Contents of the screens around a level.</summary>
public sealed class LevelScreenVisitTests
{
    static Visitor EnterLevel(int level)
    {
        var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(level);
        return visitor;
    }

    static double SecondsUntilTheOffer(Visitor visitor, bool isHurried)
    {
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        visitor.Level.Course.Fail();
        var start = visitor.World.Clock.Now;
        visitor.Until(static () => Visitor.Popup == PopupID.OutOfMove);
        visitor.Wait(0.1f);
        if (isHurried) visitor.Tap(new Vector2(20, 20));
        visitor.Until(static () => Visitor.Popup is PopupID.Continue or PopupID.AllStarArenaContinue);
        return visitor.World.Clock.Now - start;
    }

    /// <summary>The board has eleven rows. The bar above it is measured with everything that the arena or a skill can add there.</summary>
    [Fact]
    public void The_tallest_board_has_room_between_the_bars()
    {
        using var visitor = EnterLevel(245);
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        var (board, camera, page) = (visitor.Level.Board, visitor.Level.CameraManager.Camera_Board, visitor.World.Root.Find<UIInGame>()!.Node);
        Assert.Equal(new(8, 10), board.MaxCoordInView);
        Node[] above = [page.Find<UIInGameLevelInfo>()!.Node, page.Find<UIInGameSkillInfo>()!.Node,
            page.Find<UIInGameAllStarArenaInfo>()!.Node.Child("worth")!, page.Find<UIInGameAllStarArenaSkillLocked>()!.Node];
        var lowest = above.SelectMany(static node => node.FindAll<Image>()).Where(static image => image.Node.Name != "light")
            .Min(static image => image.Node.Rect!.WorldBox.Y);
        Assert.InRange(camera.ToScreen(board.GetWorldPos(new(4, 10)) + new Vector2(0, 0.5f)).Y, page.Find("boosters")!.Rect!.WorldBox.Top, lowest);
        Assert.True(camera.ToScreen(board.GetWorldPos(new(4, 0)) - new Vector2(0, 0.5f)).Y > page.Find("boosters")!.Rect!.WorldBox.Top);
    }

    /// <summary>A star bomb may still go off at the end of a won level.</summary>
    [Theory, InlineData(0f, 0.1f), InlineData(0.1f, 0f)]
    public void A_board_that_shakes_while_it_leaves_is_gone_afterwards(float secondsBeforeLeaving, float secondsBeforeShaking)
    {
        using var visitor = EnterLevel(2);
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        var cameras = visitor.Level.CameraManager;
        if (secondsBeforeLeaving > 0) Shake();
        visitor.Wait(secondsBeforeLeaving);
        cameras.PlayLeaveTween();
        visitor.Wait(secondsBeforeShaking);
        if (secondsBeforeShaking > 0) Shake();
        visitor.Wait(1.5f);
        Assert.Equal(-18, cameras.Camera_Board.Node.Position.Y);

        void Shake() => cameras.ShakeBoard(new(0, 0.2f), 1);
    }

    [Fact]
    public void A_touch_hurries_the_message_that_the_moves_are_used_up()
    {
        using var visitor = EnterLevel(70);
        visitor.LackInAll(12);
        var whole = SecondsUntilTheOffer(visitor, isHurried: false);
        visitor.Tap("playOn");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.InRange(SecondsUntilTheOffer(visitor, isHurried: true), 0.1, whole / 2);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_higher_price_for_moves_names_and_brings_a_better_power_up()
    {
        using var visitor = EnterLevel(70);
        visitor.LackInAll(12);
        Visitor.SetCoins(500);
        // The second offer costs as much as the first one, which may have been paid by a video.
        for (var i = 0; i < 2; i++)
        {
            SecondsUntilTheOffer(visitor, isHurried: true);
            Assert.Null(visitor.Find("dearer"));
            Assert.Equal(PrePlayBoosterPictures.Of(PrePlayBoosterType.Line), Offered());
            visitor.Tap("playOn");
            visitor.Until(static () => Visitor.Popup == PopupID.None);
        }
        SecondsUntilTheOffer(visitor, isHurried: true);
        Assert.Contains(visitor.Find("offer")!.FindAll<Text>(false), static text => text.Key == "continue.dearer");
        Assert.Equal(PrePlayBoosterPictures.Of(PrePlayBoosterType.Area), Offered());

        Picture Offered() => Assert.Single(visitor.Find("offer")!.Find("first")!.FindAll<UIRewardIcon>(false)).Item.Icon;
        int CountBombs() => visitor.Level.Board.CellsInView.Count(static cell => cell.BaseElement is BE_PowerUp_Area);
        var before = CountBombs();
        visitor.Tap("playOn");
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        Assert.Equal((before + 1, 5), (CountBombs(), visitor.Level.GoalManager.MoveCount));
        // The power-up lies on the board, so it isn't given back after the level.
        Assert.Equal(0, LevelNotes.LoadUsedBoosterInfo().GetUnusedPrePlayBoosterCount(PrePlayBoosterType.Area));
        visitor.TapBoard();
        Assert.Equal(4, visitor.Level.GoalManager.MoveCount);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_chest_on_the_result_says_what_is_in_it()
    {
        using var visitor = EnterLevel(3);
        visitor.Level.Result(ResultID.Clear, InGameFailType.None);
        visitor.Until(() => visitor.Find("chest") is not null);
        visitor.Wait(8);
        visitor.Tap("chest");
        visitor.Wait(0.5f);
        Assert.NotNull(visitor.World.Root.Find<UIRewardTooltip>());
        visitor.Tap("next");
        visitor.Until(() => visitor.Level is { StartInfo.releaseLevel: 4, State: InGameState.Play });
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_chest_on_the_card_of_a_level_says_where_it_waits()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(7);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay && !UIManager.IsDimmerEnabled());
        visitor.Tap("chest");
        visitor.Wait(0.5f);
        var waits = StringDataManager.I.GetString("milestone_reward.waits", 10);
        Assert.Contains(visitor.World.Root.Find<UIRewardTooltip>()!.Node.FindAll<Text>(false), text => text.Value == waits);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_wish_on_the_card_of_a_level_says_what_it_is()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(25, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay && !UIManager.IsDimmerEnabled());
        visitor.Tap("wish");
        visitor.Wait(0.5f);
        var words = $"<b>{Visitor.Player.Wish!.GetRow()!.GetDescription()}</b>\n{StringDataManager.I.GetString("ahead.wish")}";
        Assert.Contains(visitor.World.Root.Find<UIMsgModeless>()!.Node.FindAll<Text>(false), text => text.Value == words);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The touch counts even while the result is still appearing.</summary>
    [Fact]
    public void A_touch_on_the_full_chest_of_the_result_opens_it()
    {
        using var visitor = EnterLevel(5);
        visitor.Level.Result(ResultID.Clear, InGameFailType.None);
        visitor.Until(() => visitor.World.Root.FindAll<UILevelIcon>(false).Exists(static icon => icon.IsDone));
        visitor.Tap(visitor.Find("chest")!);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        Assert.Equal(PageID.NewLobby, Visitor.Page);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Leaving_a_level_with_bought_moves_asks_first()
    {
        using var visitor = EnterLevel(9);
        visitor.Level.StartInfo.isConsumed = false;
        Assert.False(UIInGameLostInfo.IsLoss(visitor.Level));
        visitor.Level.GoalManager.Continue(5, byVideo: false);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Popup == PopupID.InGameQuitConfirm);
        var text = StringDataManager.I.GetString("level_quit.desc_moves");
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), shown => shown.Value == text);
    }

    [Fact]
    public void The_arrows_below_the_board_disappear_with_the_last_firefly()
    {
        using var visitor = EnterLevel(152);
        var board = visitor.Level.Board;
        foreach (var jar in board.Sinkers.ToArray())
        {
            Assert.NotEmpty(board.Sinkholes);
            board.ChangeBaseElement(1, jar.Coord);
            visitor.Level.GoalManager.UpdateInfo(true);
        }
        Assert.Empty(board.Sinkholes);
    }

    /// <summary>The pot is new at level 5. The arena always explains it.</summary>
    [Theory]
    [InlineData(6, LevelCategory.Main, "goal.stone_pot")]
    [InlineData(24, LevelCategory.Main, "continue.known")]
    [InlineData(24, LevelCategory.AllStarArena, "goal.stone_pot")]
    public void The_offer_of_moves_only_explains_the_last_goal_if_it_is_new(int number, int category, string words)
    {
        using var visitor = EnterLevel(number);
        visitor.Level.StartInfo.levelCategoryID = category;
        foreach (var goal in visitor.Level.GoalManager.GoalInfos)
            visitor.Level.GoalManager.SetGoalCount(goal.ID, goal.ID == LevelText.FindElementID("stone pot") ? 1 : 0);
        SecondsUntilTheOffer(visitor, isHurried: true);
        Assert.Equal(StringDataManager.I.GetString(words), visitor.Find("how")!.Require<Text>().Value);
    }

    [Fact]
    public void After_a_video_the_offer_of_moves_says_when_the_next_one_comes()
    {
        using var visitor = EnterLevel(24);
        Visitor.SpendFirstRescue();
        visitor.Until(static () => ADManager.I.CanShow(ADManager.SuffixG1));
        ADManager.I.Show(ADManager.SuffixG1, static _ => { });
        visitor.Wait(60);
        foreach (var goal in visitor.Level.GoalManager.GoalInfos)
            visitor.Level.GoalManager.SetGoalCount(goal.ID, goal.ID == LevelText.FindElementID("stone pot") ? 1 : 0);
        SecondsUntilTheOffer(visitor, isHurried: true);
        Assert.Equal(StringDataManager.I.GetString("continue.next_video", 30), visitor.Find("how")!.Require<Text>().Value);
    }

    /// <summary>The visit is on a Wednesday, when the shop sells the ladder of offers.</summary>
    [Fact]
    public void The_offer_of_moves_shows_the_ladder_as_a_tab_except_at_the_first_loss()
    {
        var clock = new MovedClock(new(2027, 3, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.StepUpPackage);
        visitor.LookAround();
        foreach (var (hours, coins, isThere) in new[] { (0, 30, false), (1, 300, true), (1, 30, true), (12, 30, false) })
        {
            clock.Now += TimeSpan.FromHours(hours);
            visitor.StartLevel(60);
            foreach (var goal in visitor.Level.GoalManager.GoalInfos) goal.goalType = GoalType.Count;
            visitor.LackInAll(2);
            Visitor.SetCoins(coins);
            SecondsUntilTheOffer(visitor, isHurried: true);
            visitor.Wait(1);
            Assert.Equal(isThere, visitor.Find("tab") is not null);
            Assert.Null(visitor.World.Root.Find<UIShopItemInfo_StepUpPackage>());
            if (isThere)
            {
                visitor.Tap("tab");
                visitor.Until(() => visitor.World.Root.Find<UIShopItemInfo_StepUpPackage>() is not null);
            }
            while (Visitor.Popup == PopupID.Continue)
            {
                visitor.Tap("giveUp");
                visitor.Wait(1);
            }
            visitor.ComeIn();
            visitor.LookAround();
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_offer_returns_after_the_shop_is_left_without_coins_but_with_giving_up_first()
    {
        using var visitor = EnterLevel(70);
        visitor.LackInAll(12);
        Visitor.SpendFirstRescue();
        Visitor.SetCoins(30);
        SecondsUntilTheOffer(visitor, isHurried: true);
        visitor.Tap("playOn");
        for (var visits = 1; visits <= 3; visits++)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.Shop);
            visitor.Press(Key.Escape);
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
            Assert.Equal(visits == 1, visitor.Find("playOn") is not null);
            if (visits < 3) visitor.Tap(visits == 1 ? "playOn" : "playOnAfterAll");
        }
        Visitor.SetCoins(130);
        visitor.Tap("playOnAfterAll");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        SecondsUntilTheOffer(visitor, isHurried: true);
        Assert.Null(visitor.Find("playOn"));
        visitor.Tap("giveUp");
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Leaving_the_shop_without_coins_shows_what_would_be_lost()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevelWithStreak();
        Visitor.SpendFirstRescue();
        Visitor.SetCoins(30);
        visitor.LackInAll(2);
        SecondsUntilTheOffer(visitor, isHurried: true);
        visitor.Tap("playOn");
        visitor.Until(static () => Visitor.Popup == PopupID.Shop);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.Continue);
        Assert.True(visitor.World.Root.Find<UIInGameLostInfo>()!.Node.IsActive);
        visitor.Tap("giveUp");
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>More moves would hardly win the level.</summary>
    [Fact]
    public void The_offer_of_moves_shows_what_would_be_lost_if_much_is_missing()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevelWithStreak();
        visitor.LackInAll(200);
        SecondsUntilTheOffer(visitor, isHurried: true);
        Assert.True(visitor.World.Root.Find<UIInGameLostInfo>()!.Node.IsActive);
        // The title says what has happened, as the player hasn't asked to give up.
        Assert.Contains(PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<Text>(false), static text => text.Key == "continue.title");
        visitor.Tap("giveUp");
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(2, "lose.title_close"), InlineData(9, "lose.title")]
    public void The_title_after_a_loss_only_says_close_if_little_is_missing(int missing, string title)
    {
        using var visitor = EnterLevel(43);
        visitor.LackInAll(missing);
        visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        Assert.Contains(PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<Text>(false), text => text.Key == title);
    }

    [Fact]
    public void A_booster_is_pointed_out_at_the_last_move()
    {
        using var visitor = EnterLevel(43);
        visitor.Level.BoosterManager.SetBoosterInfoList([]);
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.Wait(2);
        Assert.Null(visitor.Find("call"));
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 1);
        visitor.Wait(0.3f);
        // One tap can win, so the booster would be wasted.
        Assert.Null(visitor.Find("call"));
        foreach (var goal in visitor.Level.GoalManager.GoalInfos) visitor.Level.GoalManager.SetGoalCount(goal.ID, 2);
        visitor.Wait(0.3f);
        // After the last move, the booster could no longer be used.
        Assert.Equal("booster.last_call", visitor.Find("call")!.Find<Text>()!.Key);

        var dart = visitor.World.Root.FindAll<UIInGameBoosterButton>()[0];
        dart.Press();
        visitor.Wait(0.3f);
        Assert.Null(visitor.Find("call"));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The last crate takes two hits.</summary>
    [Theory, InlineData(1, 0), InlineData(2, 1)]
    public void The_offer_of_moves_counts_missing_hits_and_shows_boosters_that_are_enough(int darts, int shown)
    {
        using var visitor = EnterLevel(43);
        var (level, crate) = (visitor.Level, LevelText.FindElementID("crate"));
        foreach (var goal in level.GoalManager.GoalInfos) level.GoalManager.SetGoalCount(goal.ID, goal.ID == crate ? 1 : 0);
        foreach (var element in level.Board.Elements) if (element.ID == crate) element.SetStage(2);
        level.BoosterManager.SetBoosterInfoList([]);
        level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, darts);
        SecondsUntilTheOffer(visitor, isHurried: true);
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), static text => text.Value == "2 more hits!");
        var dart = Picture.Get(DataManager.I.GetBoosterData(BoosterIDs.Dart)!.icon);
        var icons = visitor.Find("inHand")?.FindAll<UIRewardIcon>(false) ?? [];
        Assert.Equal(Enumerable.Repeat(dart, shown), icons.Select(static icon => icon.Item.Icon));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A firefly jar only sinks.</summary>
    [Fact]
    public void Boosters_that_cannot_help_are_not_offered()
    {
        using var visitor = EnterLevel(43);
        foreach (var goal in visitor.Level.GoalManager.GoalInfos)
            visitor.Level.GoalManager.SetGoalCount(goal.ID, goal.ID == LevelText.FindElementID("firefly jar") ? 1 : 0);
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 1);
        SecondsUntilTheOffer(visitor, isHurried: true);
        Assert.Null(visitor.Find("inHand"));
    }

    /// <summary>Input is held back for a moment, for example while something is saved.
    /// Touches on a button or a popup don't mean the board below.</summary>
    [Theory]
    [InlineData("hold, press, lift, free", 1)]
    [InlineData("press, hold, lift, free", 1)]
    [InlineData("hold, press, free, lift", 1)]
    [InlineData("menu, hold, press, lift, close, free", 0)]
    [InlineData("hold, press, lift, menu, free, close", 0)]
    public void A_tap_on_the_board_waits_while_input_is_held_back(string steps, int moves)
    {
        using var visitor = EnterLevel(43);
        var (level, hold) = (visitor.Level, default(IDisposable));
        var group = level.Board.CellsInView.Find(cell => level.Logic.IsValidInputTouch(cell.Coord))!.Coord;
        var place = level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(group));
        foreach (var step in steps.Split(", "))
        {
            if (step == "hold") hold = TopDimmer.I.Hold("");
            else if (step == "free") hold!.Dispose();
            else if (step == "press") visitor.World.Input.PressPointer(place);
            else if (step == "lift") visitor.World.Input.ReleasePointer(place);
            else if (step == "menu") PopupManager.I.Push(PopupID.InGameOption);
            else PopupManager.I.Pop();
            visitor.Wait(0.05f);
        }
        visitor.Wait(0.5f);
        Assert.Equal(moves, level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>The gauge fills up in the frame in which the menu opens.</summary>
    [Fact]
    public void The_menu_can_be_closed_after_a_skill_has_acted_behind_it()
    {
        using var visitor = EnterLevel(43);
        visitor.Level.SkillManager.SetSkill(1);
        PopupManager.I.Push(PopupID.InGameOption);
        visitor.Level.SkillManager.Fill();
        visitor.Until(() => !UIManager.IsDimmerEnabled() && visitor.World.Clock.Scale == 0);
        visitor.Press(Key.Escape);
        visitor.Until(() => Visitor.Popup == PopupID.None && visitor.World.Clock.Scale == 1);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>After a slow frame, two touches can come at once.</summary>
    [Fact]
    public void Boosters_are_in_the_level_if_their_popup_closes_while_they_are_bought()
    {
        using var visitor = EnterLevel(43);
        var dart = visitor.Level.BoosterManager.GetBoosterInfo(BoosterIDs.Dart);
        (dart.count, dart.hasFree, dart.hasTimeBased) = (0, false, false);
        Visitor.SetCoins(1000);
        visitor.World.Root.FindAll<UIInGameBoosterButton>()[0].Press();
        visitor.Until(static () => Visitor.Popup == PopupID.MiniNonCashShop);
        visitor.World.Root.FindAll<UIMiniNonCashShopUnit>()[0].OnBtnPurchase();
        PopupManager.I.Pop();
        visitor.Wait(0.5f);
        Assert.InRange(dart.count, 1, 10);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The dart only removes the net. The second tap must not match the group below it.</summary>
    [Fact]
    public void A_double_tap_with_a_dart_makes_no_move()
    {
        using var visitor = EnterLevel(43);
        var (level, board) = (visitor.Level, visitor.Level.Board);
        var group = board.CellsInView.Find(cell => level.Logic.IsValidInputTouch(cell.Coord))!.Coord;
        board.SetCoverElement(LevelText.FindElementID("vine net"), group);
        level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 2);
        visitor.World.Root.FindAll<UIInGameBoosterButton>()[0].Press();
        visitor.Until(() => level.Logic.Boosters.ReadyBoosterData is not null);
        for (var taps = 0; taps < 2; taps++)
        {
            visitor.Tap(level.CameraManager.Camera_Board.ToScreen(board.GetWorldPos(group)));
            visitor.Wait(0.15f);
        }
        visitor.Wait(2);
        Assert.Equal((0, null, true), (level.GoalManager.ElapsedMoveCount, board.GetCoverElement(group), level.Logic.IsValidInputTouch(group)));
    }

    /// <summary>Taps while pieces fall make no move.</summary>
    [Fact]
    public void A_booster_touched_while_pieces_fall_is_ready_when_they_rest()
    {
        using var visitor = EnterLevel(43);
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 2);
        visitor.TapBoard();
        var (moves, dart) = (visitor.Level.GoalManager.ElapsedMoveCount, visitor.World.Root.FindAll<UIInGameBoosterButton>()[0]);
        dart.Press();
        foreach (var cell in visitor.Level.Board.CellsInView) visitor.Level.InputController.TouchWorld(visitor.Level.Board.GetWorldPos(cell.Coord));
        Assert.Null(visitor.Level.Logic.Boosters.ReadyBoosterData);
        visitor.Until(() => visitor.Level.Logic.Boosters.ReadyBoosterData == dart.Data);
        Assert.Equal(moves, visitor.Level.GoalManager.ElapsedMoveCount);
        dart.Press();
        Assert.Null(visitor.Level.Logic.Boosters.ReadyBoosterData);
    }

    [Fact]
    public void The_board_takes_taps_after_a_touch_on_another_booster_during_a_strike()
    {
        using var visitor = EnterLevel(70);
        var level = visitor.Level;
        level.BoosterManager.SetBoosterCount(BoosterIDs.PartyBlower, 1);
        level.BoosterManager.SetBoosterCount(BoosterIDs.Bowling, 1);
        var buttons = visitor.World.Root.FindAll<UIInGameBoosterButton>();
        buttons[1].Press();
        visitor.Until(() => level.Logic.Boosters.ReadyBoosterData is not null);
        var target = level.Board.CellsInView.Find(cell => level.Logic.Boosters.CanRunBooster(cell.Coord))!;
        visitor.Wait(0.5f);
        visitor.Tap(level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(target.Coord)));
        visitor.Until(level.Board.HasLockedCell);
        visitor.Tap(buttons[2].Node);
        visitor.Until(() => level.Logic.IsAtRest);
        if (level.Logic.Boosters.ReadyBoosterData is null) visitor.TapBoard();
        Assert.Equal(1, level.GoalManager.ElapsedMoveCount);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The dart is touched while an icon still flies to its counter, so it has to wait for the board.</summary>
    [Fact]
    public void A_level_can_be_left_while_a_booster_waits_for_the_board()
    {
        using var visitor = EnterLevel(70);
        var level = visitor.Level;
        level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 1);
        visitor.TapBoard();
        var flight = level.Board.Lock(InGameLogicLockType.FlyingGoal);
        visitor.Tap(visitor.World.Root.FindAll<UIInGameBoosterButton>()[0].Node);
        visitor.Tap("options");
        visitor.Tap("leave");
        visitor.Wait(2);
        flight.Dispose();
        visitor.Until(static () => Visitor.Popup == PopupID.InGameQuitConfirm || Visitor.Page == PageID.NewLobby);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Star bombs without limit are always taken along. `isLost`:
    /// the level is started again from the popup after a loss, and not from the menu.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_level_that_is_started_again_has_the_power_ups_without_limit(bool isLost)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(70);
        Visitor.ChangeRecord(static record =>
            record.SetTimeBasedData(TimeBasedItemType.PrePlayBoosterArea, GameTimeManager.UtcNow.AddHours(1).Ticks));
        visitor.StartLevel();
        var level = visitor.Level;
        visitor.TapBoard();
        visitor.Until(() => level.Logic.IsAtRest);
        if (isLost)
        {
            level.Result(ResultID.Fail, InGameFailType.NormalFail);
            visitor.Tap("retry");
        }
        else
        {
            visitor.Press(Key.Escape);
            visitor.Tap("restart");
            visitor.Until(() => Visitor.Popup == PopupID.InGameQuitConfirm || level.GoalManager.ElapsedMoveCount == 0);
            if (Visitor.Popup == PopupID.InGameQuitConfirm) visitor.Tap("quit");
        }
        visitor.Until(() => level is { GoalManager.ElapsedMoveCount: 0, State: InGameState.Play });
        Assert.Contains(level.Board.CellsInView, static cell => cell.BaseElement?.ID == ElementIDs.PowerUpArea);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player has one dart for each missing basket. No single group can hit all these baskets.</summary>
    [Fact]
    public void A_booster_that_would_win_is_pointed_out_before_the_last_move()
    {
        const int Count = 4;
        using var visitor = EnterLevel(21);
        visitor.Level.BoosterManager.SetBoosterInfoList([]);
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, Count);
        visitor.Level.GoalManager.SetMoveCount(3);
        visitor.Wait(1.2f);
        Assert.Null(visitor.Find("call"));
        var goals = visitor.Level.GoalManager.GoalInfos;
        for (var i = 0; i < goals.Count; i++) visitor.Level.GoalManager.SetGoalCount(goals[i].ID, i == 0 ? Count : 0);
        visitor.Wait(0.3f);
        Assert.Equal("booster.dart.call", visitor.Find("call")!.Find<Text>()!.Key);
        Assert.Equal(BoosterIDs.Dart, visitor.World.Root.FindAll<UIInGameBoosterButton>().Single(static button => button.IsCalled).Data.ID);
    }

    [Theory, InlineData(0), InlineData(8)]
    public void The_gain_of_a_mission_stays_on_the_screen_at_the_edge_of_the_board(int column)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(43);
        visitor.Level.MissionManager.OnShowBasicMissionEffectOnPlay!(DataManager.I.GetDatas<MissionData>().First(), 12,
            visitor.Level.Board.GetWorldPos(new(column, 4)));
        var gain = visitor.World.Root.Find<UIMissionIconMoveEffect>()!.Node.Rect!.WorldBox;
        Assert.InRange(gain.X, 0, visitor.World.Screen.Size.X - gain.Width);
    }

    /// <summary>A tap beside the last goal wins, unless that takes more than one hit.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void A_booster_is_pointed_out_at_the_last_move_if_a_tap_is_not_enough(int hits, bool isCalled)
    {
        using var visitor = EnterLevel(43);
        visitor.Level.BoosterManager.SetBoosterInfoList([]);
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 1);
        var (goals, crate) = (visitor.Level.GoalManager.GoalInfos, visitor.Level.GoalManager.GoalInfos[^1].ID);
        foreach (var cell in visitor.Level.Board.CellsInView)
            if (cell.BaseElement is { } element && element.ID == crate) element.SetStage(hits);
        foreach (var goal in goals) visitor.Level.GoalManager.SetGoalCount(goal.ID, goal.ID == crate ? 1 : 0);
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.Wait(1.2f);
        Assert.Equal(isCalled, visitor.Find("call") is not null);
    }

    /// <summary>One move is not enough for a flask or for three sweets.</summary>
    [Theory]
    [InlineData(51, "flask", 1)]
    [InlineData(118, "sweet", 3)]
    public void Darts_are_pointed_out_at_the_last_move_for_any_last_goal(int number, string goal, int missing)
    {
        using var visitor = EnterLevel(number);
        visitor.Level.BoosterManager.SetBoosterInfoList([]);
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 3);
        foreach (var info in visitor.Level.GoalManager.GoalInfos)
            visitor.Level.GoalManager.SetGoalCount(info.ID, info.ID == LevelText.FindElementID(goal) ? missing : 0);
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.Wait(1.2f);
        Assert.Equal("booster.last_call", visitor.Find("call")?.Find<Text>()!.Key);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_guide_to_winning_streaks_opens_once_if_lessons_are_on(bool hasLessons)
    {
        using var visitor = new Visitor { HasLessons = hasLessons };
        visitor.Enter();
        visitor.GoTo(WinStreaks.FirstFullLevel, ContentsOpenType.WinningStreak);
        for (var isFirst = true; ; isFirst = false)
        {
            visitor.LookAround();
            visitor.Tap("play");
            visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
            visitor.Wait(1);
            if (BehaviorTreeManager.I.IsShowing) visitor.Press(Key.Escape);
            visitor.Wait(4);
            Assert.Equal(hasLessons && isFirst ? PopupID.WinningStreakGuide : PopupID.PrePlay, Visitor.Popup);
            if (!isFirst) break;
            while (Visitor.Popup != PopupID.None)
            {
                visitor.Press(Key.Escape);
                visitor.Wait(1);
            }
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Repeated_taps_on_a_result_open_no_guide()
    {
        using var visitor = EnterLevel(45);
        visitor.WinLevel(0);
        var result = visitor.World.Root.Find<UIResult>()!.Node;
        var streak = result.Find<UIWinningStreakInfo>()!.Node;
        for (var i = 0; i < 10; i++)
        {
            visitor.Tap(streak);
            visitor.Wait(0.2f);
        }
        // The first tap has skipped the animation of the result.
        Assert.Equal((PopupID.None, true), (Visitor.Popup, result.Child("next")!.Active));
        visitor.Wait(0.6f);
        visitor.Tap(streak);
        visitor.Until(static () => Visitor.Popup == PopupID.WinningStreakGuide);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The chest is full after level 5.</summary>
    [Fact]
    public void A_touch_on_the_full_chest_of_the_result_leads_to_the_fair()
    {
        using var visitor = EnterLevel(5);
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Wait(1);
        var chest = visitor.World.Root.Find<UIResult>()!.Node.FindAll<UILevelIcon>(false).Single(static icon => icon.IsDone);
        visitor.Tap(chest.Node);
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Empty(visitor.Errors);
    }
}

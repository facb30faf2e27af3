using Fernwick;

namespace Game.Tests;

/// <summary>Tests the way from a win to the next level, which takes as few touches as possible.</summary>
public sealed class NextLevelTests
{
    static void WinAndGoOn(Visitor visitor, string button = "next")
    {
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Wait(1);
        visitor.Tap(button);
    }

    /// <summary>The button works even while the game looks for a lesson.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_power_up_button_of_the_result_opens_the_card_of_the_next_level(bool hasLessons)
    {
        const int WayToIsland = 3001;
        using var visitor = new Visitor { HasLessons = hasLessons };
        visitor.Enter();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SaveTutorial, new Protocol_SaveTutorial.RequestParam { tutorialID = WayToIsland });
        visitor.GoTo(21, ContentsOpenType.PonyRace);
        WinAndGoOn(visitor, "powerUps");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.StartInfo.releaseLevel == 22);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>There is no power-up to take along yet.</summary>
    [Fact]
    public void One_touch_leads_on_where_there_is_nothing_to_choose()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(6, ContentsOpenType.PonyRace);
        visitor.StartLevel();
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Tap("next");
        visitor.Until(() => visitor.Level is { State: InGameState.Play, StartInfo.releaseLevel: 7 });
        Assert.Empty(opened);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Levels 15 and 20 are hard, and have chests with power-ups. A card that was read for long counts as used.</summary>
    [Theory, InlineData(false, 1), InlineData(true, 1), InlineData(false, 3.5f)]
    public void Hard_levels_stop_showing_their_card_if_the_player_does_not_use_it(bool takesAlong, float secondsToRead)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(10, ContentsOpenType.PonyRace);
        visitor.StartLevel();
        Global.ChangeNotes(static notes => notes.hasSeenPowerUps = false);
        List<int> asked = [];
        for (var level = 11; level <= 21; level++)
        {
            if (level == 13) Visitor.ChangeRecord(static record => (record.freePrePlayBoosterDataList ??= []).AddCount(PrePlayBoosterType.Area, 1));
            visitor.WinLevel(0);
            visitor.Tap(new Vector2(20, 20));
            visitor.Tap("next");
            visitor.Until(() => Visitor.Popup is PopupID.PrePlay or PopupID.Reward || IsPlaying(level));
            if (Visitor.Popup == PopupID.Reward)
            {
                visitor.TakeReward();
                visitor.Until(() => Visitor.Popup == PopupID.PrePlay || IsPlaying(level));
            }
            Assert.Equal(level == 13 ? 1 : 0, visitor.Level.StartInfo.GetPrePlayBoosterCount(PrePlayBoosterType.Area));
            if (Visitor.Popup != PopupID.PrePlay) continue;
            asked.Add(level);
            visitor.Wait(secondsToRead);
            if (takesAlong && level > 11)
                visitor.Tap(visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>(false)
                    .Find(static unit => unit.PrePlayBoosterType == PrePlayBoosterType.Color)!.Node);
            visitor.Tap("play");
            visitor.Until(() => IsPlaying(level));
        }
        Assert.Equal(takesAlong || secondsToRead > 3 ? [11, 15, 20] : [11, 15], asked);
        Assert.Empty(visitor.Errors);

        bool IsPlaying(int level) => visitor.Level is { State: InGameState.Play, StartInfo: var start } && start.releaseLevel == level;
    }

    /// <summary>The result shows the power-up button only if the next level would begin without its card. Neither this button nor "home" appears
    /// while the player goes on tapping.</summary>
    [Theory]
    [InlineData("home", false, true), InlineData("home", true, true), InlineData("powerUps", false, false), InlineData("powerUps", true, true)]
    public void The_result_also_leads_home_or_to_the_choice_of_power_ups(string button, bool hasSeenPowerUps, bool isThere)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(21, ContentsOpenType.PonyRace);
        visitor.StartLevel();
        Global.ChangeNotes(notes => notes.hasSeenPowerUps = hasSeenPowerUps);
        visitor.WinLevel(0);
        var way = visitor.World.Root.Find<UIResult>()!.Node.Child(button)!;
        for (var i = 0; i < 12; i++)
        {
            visitor.Tap(way.Rect!.WorldBox.Center);
            visitor.Wait(0.3f);
        }
        Assert.Equal((PageID.InGame, false), (Visitor.Page, way.Active));
        visitor.Wait(1);
        Assert.Equal(isThere, way.Active);
        if (!isThere) return;
        visitor.Tap(way);
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        if (button == "home")
        {
            visitor.LookAround();
            visitor.Wait(4);
            Assert.Equal((PageID.NewLobby, PopupID.None), (Visitor.Page, Visitor.Popup));
            visitor.Tap("play");
        }
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The taps come once a second, where "Next" was.</summary>
    [Fact]
    public void Further_taps_after_a_win_do_not_close_the_card_that_follows()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(21, ContentsOpenType.PonyRace);
        WinAndGoOn(visitor, "powerUps");
        var next = visitor.World.Screen.Size * new Vector2(0.5f, 0.07f);
        for (var i = 0; i < 10; i++)
        {
            visitor.Wait(0.9f);
            visitor.Tap(next);
        }
        Assert.Equal(PopupID.PrePlay, Visitor.Popup);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        // This card was opened by the player, and closes like any other.
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Wait(1);
        visitor.Tap(next);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A new day has begun, but its bonus waits until the player is at the fair.</summary>
    [Fact]
    public void The_chest_behind_a_level_comes_before_the_card_of_the_next_one()
    {
        var clock = new MovedClock(new(2027, 2, 3, 23, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(20, ContentsOpenType.DailyBonus);
        visitor.StartLevel();
        clock.Now = clock.Now.AddHours(2);
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Wait(1);
        visitor.Tap("powerUps");
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        while (Visitor.Popup == PopupID.Reward)
        {
            visitor.Press(Key.Escape);
            visitor.Wait(1);
        }
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        // The card doesn't open again.
        visitor.Press(Key.Escape);
        visitor.Wait(3);
        Assert.Equal(PopupID.None, Visitor.Popup);
    }

    /// <summary>There is enough energy for a visit to the island. If the player goes on to the next level (`goesOn`),
    /// its card would hide the island's call.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_island_calls_once_a_day_if_the_player_stays_at_the_fair(bool goesOn)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(21, ContentsOpenType.PonyRace);
        visitor.LookAround();
        Global.ChangeNotes(static notes => notes.calledToIslandDay = 0);
        var calls = 0;
        for (var level = 22; level < 31; level++)
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            Global.ChangeNotes(static notes => notes.hasSeenPowerUps = false);
            if (goesOn)
            {
                visitor.Tap(new Vector2(20, 20));
                visitor.Tap("next");
            }
            else visitor.Level.ExitInGame();
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            for (var time = 0f; time < 4 && Visitor.Popup != PopupID.PrePlay && !IsCalling(); time += 0.1f)
            {
                visitor.Wait(0.1f);
                if (Visitor.Popup == PopupID.Reward) visitor.LookAround(PopupID.PrePlay);
            }
            Assert.Equal(goesOn, Visitor.Popup == PopupID.PrePlay);
            if (IsCalling()) calls++;
            visitor.LookAround();
        }
        Assert.Equal(goesOn ? 0 : 1, calls);
        Assert.Empty(visitor.Errors);

        bool IsCalling() => visitor.World.Root.Find<UIEnterMergeModeIcon>()?.Node.Child("bubble") is { IsActive: true };
    }

    [Fact]
    public void No_tip_between_two_levels_is_shown_twice()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(21, ContentsOpenType.PonyRace);
        List<string> read = [];
        for (var level = 0; level < 12; level++)
        {
            WinAndGoOn(visitor);
            visitor.Until(static () => Visitor.Page == PageID.LoadingOutGame);
            visitor.Wait(0.1f);
            var way = visitor.World.Root.Find<UILoadingOutGame>()!.Node;
            var tips = way.Find("tips")!.FindAll<Text>(false);
            Assert.Equal(tips.Count > 0, way.Find("bubble")!.IsActive);
            read.AddRange(tips.Select(static text => text.Key));
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        }
        Assert.InRange(read.Count, 5, 11);
        Assert.Equal(read.Distinct(), read);
    }

    /// <summary>The popup tells of the first wish, which comes before level 10.
    /// `hasCard`: true if the card of level 10 opens before the level.</summary>
    [Theory, InlineData("next", true, false), InlineData("next", false, true), InlineData("home", true, true)]
    public void A_popup_between_two_levels_leads_on_to_the_next_one(string button, bool hasSeenPowerUps, bool hasCard)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(9, ContentsOpenType.SingleQuest);
        visitor.StartLevel();
        Global.ChangeNotes(notes => notes.hasSeenPowerUps = hasSeenPowerUps);
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Wait(1);
        visitor.Tap(button);
        visitor.Until(static () => Visitor.Popup == PopupID.SingleQuest);
        visitor.Wait(1);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Popup == PopupID.PrePlay || visitor.Level is { State: InGameState.Play, StartInfo.releaseLevel: 10 });
        Assert.Equal(hasCard, Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Returns a player for whom the wish has opened between two levels.</summary>
    static Visitor MeetWishOnTheWay()
    {
        var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(9, ContentsOpenType.SingleQuest);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Popup == PopupID.SingleQuest);
        return visitor;
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Closing_a_popup_between_two_levels_leads_to_the_fair(bool byKey)
    {
        using var visitor = MeetWishOnTheWay();
        visitor.Wait(1);
        if (byKey) visitor.Press(Key.Escape);
        else visitor.Tap("close");
        visitor.Wait(5);
        Assert.Equal((PageID.NewLobby, PopupID.None), (Visitor.Page, Visitor.Popup));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>One touch opens the chest, and the next one takes its content, however late. The fair is not seen before the level.</summary>
    [Theory, InlineData(0.4f), InlineData(30)]
    public void A_chest_between_two_levels_waits_until_it_is_touched(float secondsToRead)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(10, ContentsOpenType.PonyRace);
        WinAndGoOn(visitor);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward && !UIManager.IsDimmerEnabled());
        var wheels = Visitor.Player.GetPrePlayBoosterCount(PrePlayBoosterType.Color);
        visitor.Wait(0.4f);
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.Wait(secondsToRead);
        Assert.Equal(PopupID.Reward, Visitor.Popup);
        var start = visitor.World.Clock.Now;
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.Until(() =>
        {
            Assert.True(Visitor.Page == PageID.InGame || PageManager.I.IsCurtainDrawn);
            return visitor.Level is { State: InGameState.Play, StartInfo.releaseLevel: 11 };
        });
        Assert.InRange(visitor.World.Clock.Now - start, 0, 3.2);
        Assert.InRange(wheels, 3, 10);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>If the fair were open for a moment, players would reach for something there, and touch the level instead.
    /// The gains of the last level are still shown, once.</summary>
    [Fact]
    public void The_fair_never_looks_open_between_two_levels()
    {
        const float Blink = 0.3f, Frame = 1 / 60f;
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(25, ContentsOpenType.PonyRace);
        for (var level = 26; level < 29; level++)
        {
            WinAndGoOn(visitor);
            var coins = Visitor.Player.GetCoin() + Visitor.Player.RemainObtainedCoin;
            var (fair, gains, icons) = (0f, 0, 0);
            for (var (time, wasTold) = (0f, false); !IsPlaying(level); time += Frame)
            {
                Assert.InRange(time, 0, 10);
                Assert.Equal(PopupID.None, Visitor.Popup);
                visitor.Wait(Frame);
                if (Visitor.Page == PageID.NewLobby && !PageManager.I.IsCurtainDrawn) fair += Frame;
                if (UIFlyingIcon.IsAnyUnderWay) icons++;
                var isTold = visitor.World.Root.Find<UIGains>(false) is not null;
                if (isTold && !wasTold) gains++;
                wasTold = isTold;
            }
            Assert.InRange(fair, 0, Blink);
            Assert.Equal((1, 0, coins, 0), (gains, icons, Visitor.Player.GetCoin(), Visitor.Player.RemainObtainedCoin));
        }
        Assert.Empty(visitor.Errors);

        bool IsPlaying(int level) => visitor.Level is { State: InGameState.Play, StartInfo: var start } && start.releaseLevel == level;
    }

    /// <summary>The prize is shown in one line with the gains of the level, and all of it is paid.</summary>
    [Fact]
    public void A_small_prize_between_two_levels_opens_neither_a_popup_nor_the_fair()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(31, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Global.ChangeNotes(static notes => notes.isShownBasicMissionOnGoingPopup = true);
        visitor.StartLevel();
        visitor.WinLevel(0);
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        var prize = Visitor.Player.ToGet(Visitor.Player.Record.basicMissionData.currentMissionData!.GetRow()!.GetRewardData()!).gold;
        var (coins, brought) = (Visitor.Player.GetCoin(), Visitor.Player.RemainObtainedCoin);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Wait(2);
        visitor.Tap("next");
        visitor.Until(() => visitor.World.Root.Find<UIGains>(false) is not null);
        Assert.True(PageManager.I.IsCurtainDrawn);
        var line = visitor.World.Root.Find<UIGains>(false)!.Node.FindAll<UIRewardIcon>(false).ConvertAll(static icon => icon.Item);
        Assert.Equal((Picture.Get("icons/tasks"), $"+{brought + prize}"), (line[0].Icon, line[1].Amount));
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level is { State: InGameState.Play, StartInfo.releaseLevel: 32 });
        Assert.Empty(opened);
        Assert.Equal(coins + brought + prize, Visitor.Player.GetCoin());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>From the fair, the next level begins without a loading screen.</summary>
    [Fact]
    public void A_popup_between_two_levels_has_the_fair_behind_it()
    {
        using var visitor = MeetWishOnTheWay();
        Assert.False(PageManager.I.IsCurtainDrawn);
        visitor.Wait(1);
        Assert.False(visitor.World.Root.Find<UILoadingOutGame>().Exists());
        visitor.Tap("play");
        visitor.Wait(0.1f);
        Assert.Equal(PageID.InGame, Visitor.Page);
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData("options"), InlineData("booster")]
    public void A_finger_that_came_down_before_a_level_appeared_touches_none_of_its_buttons(string name)
    {
        const float Step = 0.1f;
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(25, ContentsOpenType.PonyRace);
        visitor.StartLevel();
        var place = (name == "booster" ? visitor.World.Root.Find<UIInGameBoosterButton>()!.Node : visitor.Find(name)!).Rect!.WorldBox.Center;
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Wait(1);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        var seenAt = double.PositiveInfinity;
        while (visitor.World.Clock.Now < seenAt + 0.5)
        {
            visitor.Tap(place);
            visitor.Wait(Step);
            if (Visitor.Page == PageID.InGame) seenAt = Math.Min(seenAt, visitor.World.Clock.Now);
            AssertUntouched();
        }
        // The finger may also be lifted over a button.
        visitor.World.Input.PressPointer(place);
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        visitor.World.Input.ReleasePointer(place);
        visitor.Wait(Step);
        AssertUntouched();
        Assert.Empty(visitor.Errors);

        void AssertUntouched() => Assert.Equal((PopupID.None, null), (Visitor.Popup, visitor.Level.Logic.Boosters.ReadyBoosterData));
    }

    /// <summary>The bowling ball is where "Next" was. Even seconds later it can't be chosen, but after the first move it can.</summary>
    [Fact]
    public void Further_taps_where_the_next_button_was_choose_no_booster()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(31, ContentsOpenType.PonyRace);
        WinAndGoOn(visitor);
        var place = visitor.World.Input.PointerPosition;
        visitor.Until(() => visitor.Level is { State: InGameState.Play, StartInfo.releaseLevel: 32 } && !UIManager.IsDimmerEnabled());
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Bowling, 1);
        visitor.World.Root.Find<UIInGameBoosterInfo>()!.UpdateInfo();
        visitor.Wait(2);
        TapOn();
        Assert.Null(visitor.Level.Logic.Boosters.ReadyBoosterData);
        var (board, logic) = (visitor.Level.Board, visitor.Level.Logic);
        visitor.Tap(visitor.Level.CameraManager.Camera_Board.ToScreen(
            board.GetWorldPos(board.CellsInView.Find(cell => logic.IsValidInputTouch(cell.Coord))!.Coord)));
        visitor.Wait(3);
        TapOn();
        Assert.Equal(BoosterIDs.Bowling, logic.Boosters.ReadyBoosterData?.ID);
        Assert.Empty(visitor.Errors);

        void TapOn()
        {
            visitor.Tap(place);
            visitor.Wait(1);
        }
    }

    [Fact]
    public void A_touch_on_the_play_button_ends_the_hint_that_leads_to_the_island()
    {
        using var visitor = new Visitor { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(6, ContentsOpenType.Merge);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(2);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.None && BehaviorTreeManager.I.IsShowing && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.False(BehaviorTreeManager.I.IsShowing);
    }
}

using Fernwick;

namespace Game.Tests;

/// Days that pass while somebody is in the fair, or away.
public sealed class NewDayVisitTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_leaves_the_fair_open_is_told_the_new_wish_after_midnight_also_in_place_of_the_old_one(bool looksAtTheOldOne)
    {
        var calendar = new MovedClock(new(2027, 1, 5, 23, 58, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        var old = Visitor.Player.Wish!.UID;
        if (looksAtTheOldOne) PopupManager.I.Push(PopupID.SingleQuest);
        visitor.Wait(1);
        calendar.Now = calendar.Now.AddMinutes(3);
        visitor.Until(() => Visitor.Popup == PopupID.SingleQuest && Visitor.Player.Wish!.UID != old);
        Assert.Empty(visitor.Errors);
    }

    /// Without a popup, and never again that day.
    [Fact]
    public void Whoever_comes_on_a_new_day_learns_from_the_sign_what_is_wished_for()
    {
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(1), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(14);
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.LeaveResult();
        }, visitor =>
        {
            List<PopupID> opened = [];
            visitor.Enter();
            visitor.Opened += opened.Add;
            var bubble = visitor.World.Root.Find<UIWishIcon>()!.Node.Child("asks")!;
            visitor.Until(() => bubble.IsActive && !UIManager.IsDimmerEnabled());
            Assert.Equal(DataManager.I.GetMissionData(Visitor.Player.Wish!.ID)!.GetDescription(), bubble.Child("words")!.Find<Text>()!.Value);
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.LeaveResult();
            Assert.False(bubble.IsActive);
            Assert.Contains(PopupID.DailyBonus, opened);
            Assert.DoesNotContain(PopupID.SingleQuest, opened);
            Assert.Empty(visitor.Errors);
        });
    }

    /// The level counts for a wish that nobody has seen yet, but leaves something to do for it.
    [Fact]
    public void Whoever_first_ends_a_level_of_yesterday_learns_the_new_wish_before_it_is_fulfilled()
    {
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(1), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(14);
            visitor.StartLevel();
            visitor.TapBoard();
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
        }, visitor =>
        {
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.WinLevel(0);
            visitor.LeaveResult();
            visitor.Until(static () => !Global.Notes!.ShowRefreshSingleQuest(Visitor.Player.Wish!.UID));
            Assert.False(Visitor.Player.Wish!.IsAchieved());
            Assert.Empty(visitor.Errors);
        });
    }

    /// A prize is there once its gauge is full: at once for whoever touches the screen. One that is left would keep what comes next away.
    [Theory]
    [InlineData(ContentsOpenType.SingleQuest, PopupID.SingleQuest)]
    [InlineData(ContentsOpenType.BasicMission, PopupID.BasicMissionOnGoing)]
    [InlineData(ContentsOpenType.NeverEndingParade, PopupID.NeverEndingParade)]
    public void A_prize_that_is_not_taken_comes_by_itself_at_the_next_arrival(ContentsOpenType contents, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, contents);
        visitor.LookAround();
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!;
        PlayerRecord.MissionData MissionOf(PlayerRecord of) => contents switch
        {
            ContentsOpenType.SingleQuest => of.wish!,
            ContentsOpenType.BasicMission => of.basicMissionData.currentMissionData!,
            _ => of.paradeMission!,
        };
        var mission = MissionOf(record);
        (mission.progress, mission.isAchieved) = (1000, true);
        RecordKeeper.I.SaveRecord(key, record);
        Global.UpdatePlayer(record);
        visitor.ComeIn();
        visitor.Until(() => Visitor.Popup == popup);
        bool IsOffered() => PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<UIButton>(false)
            .Exists(static button => button.Node.Name is "claim" or "button");
        visitor.Wait(0.2f);
        Assert.False(IsOffered());
        visitor.Tap(new Vector2(540, 100));
        visitor.Wait(0.05f);
        Assert.True(IsOffered());
        visitor.Press(Key.Escape);
        visitor.LookAround();
        Assert.Equal(mission.UID, MissionOf(Visitor.Player.Record).UID);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.LookAround();
        Assert.DoesNotContain(popup, opened);
        Assert.True(MissionOf(Visitor.Player.Record) is var next && (next.isRewarded || next.UID != mission.UID));
        Assert.Empty(visitor.Errors);
    }

    /// Before any news.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Later_wagons_of_a_day_are_handed_over_without_the_parade(bool hasNews)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        FillWagon();
        visitor.ComeIn();
        visitor.LookAround(PopupID.NeverEndingParade);
        visitor.Tap("button");
        visitor.LookAround();
        var later = FillWagon();
        opened.Clear();
        if (hasNews) Global.ChangeNotes(static notes => notes.showRefreshWishUID = Visitor.Player.Wish!.UID);
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal(hasNews ? [PopupID.Reward, PopupID.SingleQuest] : new[] { PopupID.Reward }, opened);
        Assert.NotEqual(later, Visitor.Player.Record.paradeMission?.UID);

        // The last one to play for opens it once more.
        while (!ParadeRules.IsLastWagon(Visitor.Player))
        {
            FillWagon();
            visitor.ComeIn();
            visitor.LookAround();
        }
        FillWagon();
        opened.Clear();
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Contains(PopupID.NeverEndingParade, opened);
        Assert.Empty(visitor.Errors);
    }

    /// What is for sale behind the last wagon stands aside.
    [Fact]
    public void Who_goes_on_touching_after_the_last_wagon_leaves_the_parade_and_buys_nothing()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        while (ParadeRules.HasEarnedWagon(Visitor.Player) || Visitor.Player.Record.paradeMission is not null)
        {
            FillWagon();
            visitor.Tap("parade");
            visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
            visitor.Wait(0.5f);
            visitor.Tap("button");
            visitor.Until(static () => Visitor.Popup == PopupID.Reward);
            visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            if (Visitor.Player.Record.paradeMission is not null) visitor.Press(Key.Escape);
            visitor.Wait(0.5f);
        }
        Assert.NotNull(visitor.Find("price"));
        visitor.Tap("button");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal(GoodsIDType.Shop, Visitor.Player.Record.GetCurrentWagon()?.goodsIDType);
        Assert.Empty(visitor.Errors);
    }

    /// The clock may be put right, or another computer's game may come, at that very moment.
    [Fact]
    public void A_prize_arrives_also_when_the_parade_closes_while_it_is_taken_off_its_wagon()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        FillWagon();
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
        visitor.Tap("button");
        visitor.Until(static () => TopDimmer.I.Contains("UIParade.Obtain"));
        PopupManager.I.ClearPopups();
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        Assert.Empty(visitor.Errors);
    }

    /// What was earned waits for the player. The wagons behind it don't, and nobody claims that all have been seen.
    [Theory]
    [InlineData(false, "parade.passed")]
    [InlineData(true, "parade.over")]
    public void Only_who_has_reached_the_last_wagon_is_cheered_when_the_parade_has_passed(bool isLast, string expected)
    {
        var clock = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        while (isLast && !ParadeRules.IsLastWagon(Visitor.Player))
        {
            FillWagon();
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ObtainNeverEndingParade,
                new Protocol_ObtainNeverEndingParade.RequestParam { paradeID = Visitor.Player.GetCurrNeverEndingParadeID() });
            visitor.Wait(0.1f);
        }
        FillWagon();
        clock.Now = clock.Now.AddDays(5);
        visitor.Tap("parade");
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
        visitor.Wait(0.5f);
        visitor.Tap("button");
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade && !UIManager.IsDimmerEnabled());
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), text => text.Key == expected);
        Assert.Equal(isLast, visitor.Find("confetti") is not null);
        Assert.Empty(visitor.Errors);
    }

    static uint FillWagon()
    {
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!;
        (record.paradeMission!.progress, record.paradeMission.isAchieved) = (1000, true);
        RecordKeeper.I.SaveRecord(key, record);
        Global.UpdatePlayer(record);
        return record.paradeMission.UID;
    }

    /// With their prize, if they are full.
    [Theory]
    [InlineData(1, PopupID.BasicMissionPlay)]
    [InlineData(40, PopupID.BasicMissionOnGoing)]
    public void Missions_that_levels_have_begun_to_fill_before_anybody_spoke_of_them_open_with_what_was_done(int progress, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!;
        var mission = record.basicMissionData.currentMissionData!;
        var goal = DataManager.I.GetMissionData(mission.ID)!.missionGoalCount;
        (mission.progress, mission.isAchieved) = (progress, progress >= goal);
        RecordKeeper.I.SaveRecord(key, record);
        Global.UpdatePlayer(record);
        Global.ChangeNotes(static notes => (notes.currentBasicMissionUID, notes.lastShownBasicMissionProgress) = (0, 0));
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup is not PopupID.None);
        Assert.Equal(popup, Visitor.Popup);
        visitor.Wait(3);
        Assert.Equal($"{progress} / {goal}", PopupManager.I.GetCurrPopupData()!.Popup!.Node.Find<UICountGauge>()!.Node.Find<Text>()!.Value);
        Assert.Empty(visitor.Errors);
    }

    /// The present can be taken at once, and comes by itself after the first level.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_day_gives_before_it_asks_for_anything(bool isTakenAtOnce)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(14, ContentsOpenType.DailyBonus, ContentsOpenType.SingleQuest);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Wait(5);
        Assert.Empty(opened);
        if (isTakenAtOnce) visitor.Tap("hello");
        else
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.Tap("next");
        }
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        Assert.DoesNotContain(PopupID.SingleQuest, opened);
        Assert.False(visitor.World.Root.Find<UIDailyBonusIcon>()!.Node.Child("hello")!.Active);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.SingleQuest);
        Assert.Empty(visitor.Errors);
    }

    /// It has its turn after the next level.
    [Fact]
    public void No_offer_follows_the_present_of_the_day_whoever_takes_it()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(46, ContentsOpenType.DailyBonus, ContentsOpenType.LobbyDealPackage);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Wait(3);
        visitor.Tap("hello");
        visitor.Tap("claim");
        visitor.LookAround();
        visitor.Wait(5);
        Assert.Equal([PopupID.DailyBonus, PopupID.Reward], opened);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult();
        Assert.Contains(PopupID.ShopItemPackageDetail, opened);
        Assert.Empty(visitor.Errors);
    }

    /// Also on the day on which a season would greet.
    [Theory]
    [InlineData(2)]
    [InlineData(4)]
    public void Whoever_touches_the_level_while_coins_still_fly_gets_the_present_and_then_the_level(int month)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, month, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(16, ContentsOpenType.DailyBonus, ContentsOpenType.SingleQuest, ContentsOpenType.SeasonPackage);
        visitor.StartLevel();
        visitor.WinLevel(0);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap("next");
        TouchLevelInHaste(visitor);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Equal([PopupID.DailyBonus, PopupID.Reward, PopupID.PrePlay], opened);
        Assert.Empty(visitor.Errors);
    }

    static void TouchLevelInHaste(Visitor visitor)
    {
        visitor.Until(static () => Visitor.Page == PageID.NewLobby && UIFlyingIcon.IsAnyUnderWay);
        visitor.Tap(visitor.Find("play")!);
        visitor.Until(static () => Visitor.Popup != PopupID.None);
    }

    /// Then it is told once, and goes at a touch anywhere.
    [Fact]
    public void What_a_win_opens_lets_two_levels_go_first_for_those_who_touch_on()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.ForestLeague) - 1, ContentsOpenType.ForestLeague);
        PopupID[] expected = [PopupID.PrePlay, PopupID.PrePlay, PopupID.ForestLeagueStart, PopupID.PrePlay];
        foreach (var next in expected)
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.Tap("next");
            TouchLevelInHaste(visitor);
            Assert.Equal(next, Visitor.Popup);
            if (next != PopupID.PrePlay)
            {
                visitor.Wait(0.4f);
                visitor.Tap(visitor.World.Screen.Size / 2);
                visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
            }
            visitor.Press(Key.Escape);
            visitor.LookAround();
        }
        Assert.Empty(visitor.Errors);
    }

    /// It has come up, but not opened: it does so at another arrival.
    [Theory]
    [InlineData(ContentsOpenType.ForestLeague, PopupID.ForestLeagueStart)]
    [InlineData(ContentsOpenType.PonyRace, PopupID.PonyRacePlay)]
    [InlineData(ContentsOpenType.GrandCarnival, PopupID.GrandCarnival)]
    [InlineData(ContentsOpenType.NeverEndingParade, PopupID.NeverEndingParade)]
    [InlineData(ContentsOpenType.SeasonEvent3, PopupID.SeasonEvent1)]
    public void Whoever_touches_the_level_while_a_new_sign_arrives_gets_the_level_and_misses_nothing(ContentsOpenType contents, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2028, 1, 6, 12, 0, 0)));
        visitor.Enter();
        List<PopupID> opened = [];
        visitor.GoTo(60, contents);
        visitor.Opened += opened.Add;
        visitor.Until(() => visitor.World.Root.FindAll<AUILobbyIcon>(false)
            .Exists(static icon => icon.Node.Find("swinging")?.Scale.X is > 0 and < 1));
        visitor.Tap(visitor.Find("play")!);
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.DoesNotContain(popup, opened);
        visitor.Press(Key.Escape);
        visitor.LookAround();
        visitor.ComeIn();
        visitor.Until(() => Visitor.Popup == popup);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void No_lesson_covers_the_greeting_of_a_day()
    {
        using var visitor = new Visitor { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(10, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
        visitor.Wait(0.1f);
        visitor.ComeIn();
        visitor.Wait(4);
        Assert.True(visitor.World.Root.Find<UIDailyBonusIcon>()!.Node.Child("hello")!.IsActive);
        Assert.False(BehaviorTreeManager.I.IsShowing);
        visitor.Tap("hello");
        visitor.Tap("claim");
        visitor.Until(static () => BehaviorTreeManager.I.IsShowing && Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    /// The mission that comes after it would be one of last week.
    [Fact]
    public void A_prize_of_the_week_that_is_fetched_late_leads_to_the_missions_of_this_week()
    {
        var calendar = new MovedClock(new(2027, 1, 7, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!;
        (record.basicMissionData.currentMissionData!.progress, record.basicMissionData.currentMissionData.isAchieved) = (1000, true);
        record.basicMissionData.remainingProgress = 1;
        Global.UpdatePlayer(record);
        RecordKeeper.I.SaveRecord(key, record);
        var old = Visitor.Player.BasicMissionData.UID;
        calendar.Now = calendar.Now.AddDays(1);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionOnGoing);
        visitor.Tap("claim");
        visitor.LookAround();
        var chain = Visitor.Player.BasicMissionData;
        Assert.NotEqual(old, chain.UID);
        Assert.Equal((0, false), (chain.currentMissionData!.progress, BasicMissionChain.IsOver(chain)));
        Assert.Empty(visitor.Errors);
    }

    /// The first time it shows the way through the week. From then on a prize comes in its box, and goes where it belongs.
    [Fact]
    public void A_mission_of_the_week_that_is_done_needs_no_touch()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var opened = new List<PopupID>();
        visitor.Opened += opened.Add;
        for (var i = 0; i < 2; i++)
        {
            var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;
            (record.basicMissionData.currentMissionData!.progress, record.basicMissionData.currentMissionData.isAchieved) = (1000, true);
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(Global.Notes!.ID), record);
            Global.UpdatePlayer(record);
            visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(true);
            if (i == 0) visitor.LookAround();
        }
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Equal([PopupID.BasicMissionOnGoing, PopupID.Reward, PopupID.Reward], opened);
        Assert.Equal(2, Visitor.Player.BasicMissionData.currentSequence);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void What_the_player_did_not_stay_for_comes_first_the_next_time()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(42, ContentsOpenType.BasicMission, ContentsOpenType.SingleQuest);
        visitor.LookAround(PopupID.BasicMissionPlay);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.WinLevel(0);
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;
        (record.basicMissionData.currentMissionData!.progress, record.basicMissionData.currentMissionData.isAchieved) = (1000, true);
        RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(Global.Notes!.ID), record);
        Global.UpdatePlayer(record);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby && Visitor.Popup != PopupID.None);
        Assert.Equal(PopupID.SingleQuest, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    /// Also after the question whether to leave. What is new can wait for a better moment.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_invites_after_a_lost_level_or_whoever_has_decided_to_stay(bool isLost)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.Bingo);
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission && !UIManager.IsDimmerEnabled());
        visitor.Press(Key.Escape);
        visitor.StartLevel();
        Global.ChangeNotes(static notes => notes.showRefreshBingoMissionUID = Visitor.Player.BingoMissionData!.UID);
        Global.ChangeNotes(static notes => notes.toldContents.Clear());
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        if (isLost)
        {
            visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
            visitor.Until(() => visitor.Level.State == InGameState.End);
            visitor.Level.ExitInGame();
        }
        else
        {
            visitor.WinLevel(0);
            visitor.Level.ExitInGame();
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            PopupManager.I.Push(PopupID.OutGameQuitConfirm);
            visitor.Wait(3);
            PopupManager.I.Pop();
        }
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Wait(5);
        Assert.DoesNotContain(PopupID.BingoMission, opened);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult();
        Assert.Contains(PopupID.BingoMission, opened);
        Assert.Empty(visitor.Errors);
    }

    static void TakeBonus(Visitor visitor)
    {
        visitor.Tap("bonus");
        visitor.Tap("claim");
        visitor.LookAround();
    }

    [Fact]
    public void Signs_tell_what_tomorrow_brings_and_what_opens_next()
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(7);
        visitor.LookAround();
        Assert.Equal("Level 9", visitor.World.Root.Find<UIComingIcon>()!.Node.Find<UICountdown>()!.Node.Find<Text>()!.Value);

        var sign = visitor.World.Root.Find<UIDailyBonusIcon>()!.Sign;
        // After a level the present shows itself, once. Who closes it finds it on its sign.
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Press(Key.Escape);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult();
        Assert.Equal((1, 0), (sign.AlertCount, sign.EndTicks));
        TakeBonus(visitor);
        Assert.Equal((0, DailyBonusRules.GetNextDayTicks()), (sign.AlertCount, sign.EndTicks));
        calendar.Now = calendar.Now.AddDays(1);
        visitor.Until(() => sign.AlertCount == 1);
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_basket_makes_room_for_the_next_one_whether_it_was_half_full_or_emptied(bool isEmptied)
    {
        var calendar = new MovedClock(new(2027, 1, 7, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        visitor.LookAround();

        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;
        var old = record.basicMissionData.UID;
        record.basicMissionData.currentMissionData!.progress = 1;
        if (isEmptied)
        {
            // The last mission of five, with its prize for the taking.
            var last = BasicMissionChain.Missions[^1];
            record.basicMissionData.currentSequence = BasicMissionChain.Missions.Count - 1;
            record.basicMissionData.currentMissionData = new() { UID = 99, ID = last.ID, progress = last.missionGoalCount, isAchieved = true };
            Global.UpdatePlayer(record);
            PopupManager.I.Push(PopupID.BasicMissionOnGoing);
            visitor.Tap("claim");
            visitor.LookAround();
        }
        calendar.Now = calendar.Now.AddDays(1);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        Assert.Equal((old + 1, 0), (Visitor.Player.BasicMissionData.UID, Visitor.Player.BasicMissionData.currentMissionData!.progress));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void News_come_one_at_a_time_after_prizes_have_landed_and_none_is_forgotten()
    {
        PopupID[] news = [PopupID.BasicMissionPlay, PopupID.SingleQuest, PopupID.ForestLeagueStart, PopupID.BingoMission,
            PopupID.GrandCarnival, PopupID.ShopItemPackageDetail];
        using var visitor = new Visitor();
        visitor.Enter();
        HashSet<PopupID> told = [], seen = [], crossed = [];
        visitor.Opened += popup =>
        {
            seen.Add(popup);
            if (UIFlyingIcon.IsAnyUnderWay) crossed.Add(popup);
        };
        visitor.GoTo(120);
        for (var visit = 0; visit < 14; visit++)
        {
            seen.Clear();
            if (visit > 0) visitor.ComeIn();
            visitor.LookAround();
            if (visit == 0) TakeBonus(visitor);
            Assert.InRange(seen.Intersect(news).Count(), 0, 1);
            told.UnionWith(seen);
        }
        Assert.Empty(news.Except(told));
        Assert.Empty(news.Intersect(crossed));
        Assert.Empty(visitor.Errors);
    }
}

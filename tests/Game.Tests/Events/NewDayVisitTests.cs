using Fernwick;

namespace Game.Tests;

/// Days that begin while the player is in the fair, or away.
public sealed class NewDayVisitTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_new_wish_opens_after_midnight_even_in_place_of_the_old_one(bool looksAtTheOldOne)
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
        if (looksAtTheOldOne) visitor.Press(Key.Escape);
        visitor.Until(() => Visitor.Player.Wish!.UID != old && !Global.Notes!.ShowRefreshSingleQuest(Visitor.Player.Wish.UID));
        Assert.Empty(visitor.Errors);
    }

    /// News come after a pause if a contest has ended while the computer slept, for example.
    [Fact]
    public void News_after_a_pause_wait_until_the_open_popup_is_closed()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40);
        visitor.LookAround();
        PopupManager.I.Push(PopupID.OutGameOption);
        visitor.World.App.Pause(true);
        visitor.World.App.Pause(false);
        visitor.Wait(3);
        var fair = visitor.World.Root.Find<UINewLobby>()!;
        Assert.False(fair.IsRunningProcessUpdateInfo);
        PopupManager.I.Pop();
        visitor.Until(() => fair.IsRunningProcessUpdateInfo);
    }

    static void WinWhereWishesAreKnown(Visitor visitor)
    {
        visitor.Enter();
        visitor.GoTo(14);
        Global.ChangeNotes(static notes => notes.toldContents.Add(ContentsOpenType.SingleQuest));
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult();
    }

    /// No popup opens. The bubble comes after the greeting, and once a day.
    [Fact]
    public void On_a_new_day_a_bubble_at_its_icon_names_the_wish()
    {
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(1), WinWhereWishesAreKnown, visitor =>
        {
            List<PopupID> opened = [];
            visitor.Enter();
            visitor.Opened += opened.Add;
            var bubble = visitor.World.Root.Find<UIWishIcon>()!.Node.Child("asks")!;
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
            Assert.False(bubble.IsActive);
            visitor.World.Root.Find<UIDailyGreeting>()!.End();
            visitor.Wait(1);
            // The bubble of the island comes first.
            if (!bubble.IsActive) visitor.Tap(new Vector2(20, 20));
            visitor.Until(() => bubble.IsActive);
            // The bubble names the visitor who will also write the letter of thanks.
            var wish = Visitor.Player.Wish!.GetRow()!;
            Assert.Equal([StringDataManager.I.GetString(wish.GetRewardData()!.surplusSourceID), wish.GetDescription()],
                bubble.FindAll<Text>().Select(static text => text.Value));
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.LeaveResult();
            Assert.False(bubble.IsActive);
            Assert.Contains(PopupID.DailyBonus, opened);
            Assert.DoesNotContain(PopupID.SingleQuest, opened);
            Assert.Empty(visitor.Errors);
        });
    }

    /// The bubble opens after the first move: before that, the wish would look like a goal of the level. The second move doesn't close the bubble,
    /// and the next level doesn't repeat it.
    [Fact]
    public void The_wish_is_named_in_the_level_if_its_bubble_was_not_read_at_the_fair()
    {
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(1), WinWhereWishesAreKnown, static visitor =>
        {
            visitor.Enter();
            visitor.StartLevel();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
            var bubble = visitor.World.Root.Find<UIWishCall>()!.Node.Find<UIMissionBubble>()!.Node;
            Assert.False(bubble.IsActive);
            visitor.TapBoard();
            visitor.Until(() => bubble.IsActive);
            visitor.TapBoard();
            Assert.Contains(Visitor.Player.Wish!.GetRow()!.GetDescription(), bubble.FindAll<Text>().Select(static text => text.Value));
            visitor.Until(() => !bubble.IsActive);
            Assert.False(Global.Notes!.ShowRefreshSingleQuest(Visitor.Player.Wish!.UID));
            visitor.WinLevel(0);
            visitor.LeaveResult();
            visitor.StartLevel();
            visitor.Wait(2);
            Assert.Null(visitor.World.Root.Find<UIWishCall>()!.Node.Find<UIMissionBubble>(false));
            Assert.Empty(visitor.Errors);
        });
    }

    /// The level counts for the new wish, but leaves something to do for it.
    [Fact]
    public void The_new_wish_is_shown_before_a_level_of_yesterday_can_fulfil_it()
    {
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(1), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(14);
            Global.ChangeNotes(static notes => notes.toldContents.Add(ContentsOpenType.SingleQuest));
            visitor.StartLevel();
            visitor.TapBoard();
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
        }, visitor =>
        {
            visitor.Enter();
            visitor.LookAround();
            visitor.Tap("play");
            visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play });
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.WinLevel(0);
            visitor.LeaveResult(goesHome: true);
            visitor.Tap(new Vector2(20, 20));
            visitor.Until(static () => !Global.Notes!.ShowRefreshSingleQuest(Visitor.Player.Wish!.UID));
            Assert.False(Visitor.Player.Wish!.IsAchieved());
            Assert.Empty(visitor.Errors);
        });
    }

    /// A finished mission opens with its prize.
    [Theory]
    [InlineData(1, PopupID.BasicMissionPlay)]
    [InlineData(40, PopupID.BasicMissionOnGoing)]
    public void Missions_that_were_not_introduced_yet_open_with_their_progress(int progress, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var goal = DataManager.I.GetMissionData(Visitor.Player.BasicMissionData.currentMissionData!.ID)!.missionGoalCount;
        Visitor.ChangeRecord(record => (record.basicMissionData.currentMissionData!.progress, record.basicMissionData.currentMissionData.isAchieved)
            = (progress, progress >= goal));
        Global.ChangeNotes(static notes => (notes.currentBasicMissionUID, notes.lastShownBasicMissionProgress) = (0, 0));
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup is not PopupID.None);
        Assert.Equal(popup, Visitor.Popup);
        visitor.Wait(3);
        var gauge = PopupManager.I.GetCurrPopupData()!.Popup!.Node.Find<UICountGauge>()!;
        Assert.Equal($"{Math.Min(progress, goal)} / {goal}", gauge.Node.Find<Text>()!.Value);
        Assert.Empty(visitor.Errors);
    }

    /// `isTakenAtOnce`: false if the player waits until the bonus opens by itself.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_daily_bonus_comes_first_and_the_wish_after_a_level(bool isTakenAtOnce)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(14, ContentsOpenType.DailyBonus, ContentsOpenType.SingleQuest);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Wait(1);
        Assert.Empty(opened);
        if (isTakenAtOnce) visitor.Tap("bonus");
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        Assert.DoesNotContain(PopupID.SingleQuest, opened);
        visitor.Wait(0.5f);
        var greeting = visitor.World.Root.Find("hello")!;
        Assert.True(!greeting.Active || greeting.Require<Group>().Alpha == 0);
        visitor.Tap("claim");
        visitor.Wait(5);
        Assert.Equal([PopupID.DailyBonus, PopupID.Reward], opened);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult(goesHome: true);
        Assert.Contains(PopupID.SingleQuest, opened);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_daily_bonus_opens_by_itself_in_the_fair()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(14, ContentsOpenType.DailyBonus);
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Tap("claim");
        visitor.LookAround();
        Assert.False(Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_daily_bonus_waits_until_the_greeting_could_be_read_or_is_touched(bool isTouched)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.DailyBonus, ContentsOpenType.BasicMission);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var begin = visitor.World.Clock.Now;
        if (isTouched) visitor.Tap(new Vector2(540, 1000));
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        // Without a touch, there is enough time to read the greeting twice.
        var (least, most) = isTouched ? (0, 0.5) : (7, 25);
        Assert.InRange(visitor.World.Clock.Now - begin, least, most);
        Assert.Empty(visitor.Errors);
    }

    /// The bonus covers the greeting before anybody could read it. `isDone`: the goal in the greeting is reached meanwhile. `isAskedFor`: the player
    /// opens the bonus.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(false, true)]
    public void The_greeting_returns_after_the_daily_bonus_until_it_could_be_read(bool isDone, bool isAskedFor = false)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.DailyBonus, ContentsOpenType.BasicMission);
        var greeting = visitor.World.Root.Find("hello")!;
        visitor.Until(() => greeting.IsActive && !UIManager.IsDimmerEnabled());
        if (isAskedFor) visitor.Tap("bonus");
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        if (isDone) Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        visitor.Tap("claim");
        visitor.LookAround();
        visitor.Wait(0.5f);
        Assert.Equal(!isDone, greeting.IsActive && greeting.Require<Group>().Alpha == 1);
        visitor.Wait(5);
        Assert.False(greeting.IsActive);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_daily_bonus_opens_on_the_way_to_the_first_level()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(14, ContentsOpenType.DailyBonus);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Wait(1);
        visitor.Tap(new Vector2(20, 20));
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.False(Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow));
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Page == PageID.InGame);
        Assert.Empty(visitor.Errors);
    }

    /// The daily bonus can still be taken later.
    [Theory]
    [InlineData("", PopupID.PrePlay)]
    [InlineData("ahead.chest", PopupID.BasicMissionPlay)]
    public void A_touch_on_the_greeting_opens_the_goal_that_it_names(string toldYesterday, PopupID popup)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        // With coins, the greeting would name the gallery.
        Visitor.SetCoins(0);
        Global.ChangeNotes(notes => notes.toldGoal = toldYesterday);
        visitor.GoTo(40, ContentsOpenType.DailyBonus, ContentsOpenType.BasicMission);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Tap("hello");
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal((popup, true), (Visitor.Popup, Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow)));
        Assert.Empty(visitor.Errors);
    }

    /// The offer opens after the next level.
    [Fact]
    public void No_offer_opens_after_the_daily_bonus()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(46, ContentsOpenType.DailyBonus, ContentsOpenType.LobbyDealPackage);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.LookAround();
        visitor.Wait(5);
        Assert.Equal([PopupID.DailyBonus, PopupID.Reward], opened);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult(goesHome: true);
        Assert.Contains(PopupID.ShopItemPackageDetail, opened);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Lessons_wait_for_the_greeting_and_the_daily_bonus()
    {
        using var visitor = new Visitor { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(10, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
        visitor.Wait(0.1f);
        visitor.ComeIn();
        visitor.Until(() => visitor.World.Root.Find("hello")!.IsActive);
        visitor.Wait(1);
        Assert.False(BehaviorTreeManager.I.IsShowing);
        visitor.Tap("bonus");
        visitor.Tap("claim");
        visitor.Until(static () => BehaviorTreeManager.I.IsShowing && Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    /// The prize doesn't lead to the next task of the old days.
    [Fact]
    public void A_late_prize_of_the_fair_tasks_leads_to_the_current_tasks()
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        Visitor.ChangeRecord(static record => record.basicMissionData.remainingProgress = 1);
        var old = Visitor.Player.BasicMissionData.UID;
        calendar.Now = calendar.Now.AddDays(3);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionOnGoing);
        visitor.Tap("claim");
        visitor.LookAround();
        var chain = Visitor.Player.BasicMissionData;
        Assert.NotEqual(old, chain.UID);
        Assert.Equal((0, false), (chain.currentMissionData!.progress, BasicMissionChain.IsOver(chain)));
        Assert.Empty(visitor.Errors);
    }

    /// The first prize opens the list of tasks. Later, a small prize is only shown in passing.
    [Fact]
    public void A_finished_fair_task_is_paid_by_itself()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var opened = new List<PopupID>();
        visitor.Opened += opened.Add;
        for (var i = 0; i < 2; i++)
        {
            Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
            visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
            if (i == 0) visitor.LookAround();
        }
        visitor.Until(() => visitor.World.Root.Find<UIGains>(false) is not null);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Equal([PopupID.BasicMissionOnGoing, PopupID.Reward], opened);
        Assert.Equal(2, Visitor.Player.BasicMissionData.currentSequence);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Fair_tasks_are_not_introduced_after_the_player_has_taken_a_prize_there()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        Global.ChangeNotes(static notes => (notes.currentBasicMissionUID, notes.isShownBasicMissionOnGoingPopup) = (0, false));
        PopupManager.I.Push(PopupID.BasicMissionOnGoing);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        var opened = new List<PopupID>();
        visitor.Opened += opened.Add;
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        for (var i = 0; i < 2; i++)
        {
            visitor.SkipLevel();
            visitor.ComeIn();
            visitor.LookAround();
        }
        Assert.DoesNotContain(opened, static popup => popup is PopupID.BasicMissionOnGoing or PopupID.BasicMissionPlay);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Icons_keep_their_places_when_something_is_done()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(20);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var before = Places().ToArray();
        visitor.Tap("bonus");
        visitor.Tap("claim");
        visitor.LookAround();
        Assert.Equal(before, Places());
        Assert.Empty(visitor.Errors);

        IEnumerable<(string, float)> Places() => visitor.World.Root.FindAll<AUILobbyIcon>(false).Select(static icon => (icon.Node.Name, icon.Node.WorldPosition.Y));
    }

    /// The other icons stay in their places even if an event has ended meanwhile. A new icon takes a free place.
    [Fact]
    public void Each_icon_keeps_its_place_until_the_next_day()
    {
        var clock = new MovedClock(new(2027, 1, 6, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60);
        visitor.LookAround();
        var before = Places();
        var bingo = Visitor.Player.BingoMissionData;
        ComeBackWith(null);
        Assert.Equal(before.Where(static place => place.Key != "bingo"), Places());
        ComeBackWith(bingo);
        Assert.Equal(before, Places());
        ComeBackWith(null);
        clock.Now = clock.Now.AddDays(1);
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal(before["bingo"], Places()["parade"]);
        Assert.Empty(visitor.Errors);

        void ComeBackWith(BingoMissionData? bingo)
        {
            Visitor.ChangeRecord(record => record.bingoMissionData = bingo);
            visitor.ComeIn();
            visitor.LookAround();
        }
        SortedDictionary<string, float> Places() => new(visitor.World.Root.Find<UILobbySigns>()!.Node.FindAll<AUILobbyIcon>(false)
            .ToDictionary(static icon => icon.Node.Name, static icon => icon.Node.WorldPosition.Y));
    }

    /// Small icons have no alert. All icons hang in the order of the template.
    [Theory]
    [InlineData(30)]
    [InlineData(321)]
    public void At_most_three_icons_at_the_fair_are_large(int level)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 6, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(level);
        visitor.LookAround();
        visitor.ComeIn();
        visitor.LookAround();
        var fair = visitor.World.Root.Find<UILobbySigns>()!.Node;
        var ropes = new[] { "left", "right" }
            .Select(rope => fair.Child(rope)!.FindAll<AUILobbyIcon>(false).ConvertAll(static icon => icon.Sign)).ToArray();
        Assert.InRange(ropes.Sum(static signs => signs.Count(static sign => sign.IsLarge)), 1, 3);
        var order = Template.Get("UI/Screens/Lobby/Signs").Model.FindAll<AUILobbyIcon>(true).ConvertAll(static icon => icon.Node.Name);
        foreach (var signs in ropes)
        {
            Assert.Equal(signs.OrderByDescending(static sign => sign.Node.WorldPosition.Y), signs.OrderBy(sign => order.IndexOf(sign.Node.Name)));
            Assert.All(signs, static sign => Assert.True(sign.IsLarge || !sign.Node.FindAll<UINumberBadge>(false)
                .Exists(static badge => badge.Node.Name == "alert"), sign.Node.Name));
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Icons_show_when_the_next_bonus_comes_and_what_opens_next()
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(7);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Equal("Level 8", visitor.World.Root.Find<UIComingIcon>()!.Node.Find<UICountdown>()!.Node.Find<Text>()!.Value);

        var sign = visitor.World.Root.Find<UIDailyBonusIcon>()!.Sign;
        Assert.Equal((1, 0), (sign.AlertCount, sign.EndTicks));
        // The daily bonus opens by itself, and a touch anywhere takes it.
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Wait(1);
        visitor.Tap(new Vector2(20, 500));
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.LookAround();
        Assert.Equal((0, DailyBonusRules.GetNextDayTicks()), (sign.AlertCount, sign.EndTicks));
        calendar.Now = calendar.Now.AddDays(1);
        visitor.Until(() => sign.AlertCount == 1);
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void The_last_fair_tasks_are_only_praised_if_most_of_them_were_done(int done, bool isTold)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Global.ChangeNotes(notes => notes.basicMissionsDoneBefore = done);
        PopupManager.I.Push(PopupID.BasicMissionPlay);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        Assert.Equal(isTold, visitor.Find("before") is not null);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void New_fair_tasks_replace_finished_and_unfinished_ones(bool isEmptied)
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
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
            // The last of five tasks is done, and its prize not taken yet.
            var last = BasicMissionChain.Missions[^1];
            record.basicMissionData.currentSequence = BasicMissionChain.Missions.Count - 1;
            record.basicMissionData.currentMissionData = new() { UID = 99, ID = last.ID, progress = last.missionGoalCount, isAchieved = true };
            Global.UpdatePlayer(record);
            PopupManager.I.Push(PopupID.BasicMissionOnGoing);
            visitor.Tap("claim");
            visitor.LookAround();
            Assert.Empty(visitor.World.Root.FindAll<UIBasicMissionIcon>(false));
        }
        calendar.Now = calendar.Now.AddDays(3);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        Assert.Equal((old + 1, 0), (Visitor.Player.BasicMissionData.UID, Visitor.Player.BasicMissionData.currentMissionData!.progress));

        // Finished tasks of the last days are praised once.
        string? Praise() => visitor.Find("before")?.Find<Text>()!.Value;
        Assert.Equal(isEmptied ? StringDataManager.I.GetString("basic_mission.before", 5, 5) : null, Praise());
        visitor.LookAround();
        PopupManager.I.Push(PopupID.BasicMissionPlay);
        visitor.Wait(1);
        Assert.Null(Praise());
        Assert.Empty(visitor.Errors);
    }
}

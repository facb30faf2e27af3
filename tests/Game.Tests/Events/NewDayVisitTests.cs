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

    /// A contest may have ended while the computer slept.
    [Fact]
    public void Whoever_left_something_open_in_a_pause_hears_the_news_once_it_is_closed()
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

    /// Without a popup, once the greeting is gone, and never again that day.
    [Fact]
    public void Whoever_comes_on_a_new_day_learns_from_the_sign_what_is_wished_for()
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
            // What the day has brought to the island comes first.
            if (!bubble.IsActive) visitor.Tap(new Vector2(20, 20));
            visitor.Until(() => bubble.IsActive);
            // The letter of thanks will come from the same.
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

    /// Before the first move it would look like a goal of the level. The next one doesn't hide it, and once is enough.
    [Fact]
    public void Whoever_sets_off_before_the_sign_was_read_learns_in_the_level_what_is_wished_for()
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

    /// The level counts for a wish that nobody has seen yet, but leaves something to do for it.
    [Fact]
    public void Whoever_first_ends_a_level_of_yesterday_learns_the_new_wish_before_it_is_fulfilled()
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

    /// The present can be taken at once, and comes by itself to who waits. What asks for something waits until a level was played.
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
        visitor.LeaveResult();
        Assert.Contains(PopupID.SingleQuest, opened);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Whoever_waits_in_the_fair_gets_the_present()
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
    public void The_greeting_can_be_read_before_the_present_comes_and_a_touch_goes_on_at_once(bool isTouched)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.DailyBonus, ContentsOpenType.BasicMission);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var begin = visitor.World.Clock.Now;
        if (isTouched) visitor.Tap(new Vector2(540, 1000));
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        // Twice, by the number of its letters.
        var (least, most) = isTouched ? (0, 0.5) : (7, 25);
        Assert.InRange(visitor.World.Clock.Now - begin, least, most);
        Assert.Empty(visitor.Errors);
    }

    /// The present covers it too soon, whether it comes by itself or is asked for. It does not ask for what is done by then.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(false, true)]
    public void The_greeting_is_there_again_after_the_present_until_it_is_read(bool isDone, bool isAskedFor = false)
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
    public void Who_is_off_to_a_level_gets_the_present_first()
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

    /// The present waits beside it meanwhile.
    [Theory]
    [InlineData("", PopupID.PrePlay)]
    [InlineData("ahead.chest", PopupID.BasicMissionPlay)]
    public void The_greeting_leads_to_what_it_names(string toldYesterday, PopupID popup)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        // With coins, it would be the gallery.
        Visitor.SetCoins(0);
        Global.ChangeNotes(notes => notes.toldGoal = toldYesterday);
        visitor.GoTo(40, ContentsOpenType.DailyBonus, ContentsOpenType.BasicMission);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Tap("hello");
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal((popup, true), (Visitor.Popup, Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow)));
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
    public void No_lesson_covers_the_greeting_of_a_day()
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

    /// The mission that comes after it would be one of last week.
    [Fact]
    public void A_prize_of_the_week_that_is_fetched_late_leads_to_the_missions_of_this_week()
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

    /// The first time it shows the way through the week. From then on a small prize is read in passing, and goes where it belongs.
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
            Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
            visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(true);
            if (i == 0) visitor.LookAround();
        }
        visitor.Until(() => visitor.World.Root.Find<UIGains>(false) is not null);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Equal([PopupID.BasicMissionOnGoing, PopupID.Reward], opened);
        Assert.Equal(2, Visitor.Player.BasicMissionData.currentSequence);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Whoever_has_found_the_tasks_of_the_week_and_taken_a_prize_there_is_not_shown_them_once_more()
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
    public void Signs_keep_their_places_when_something_is_done()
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

    /// Whatever has ended meanwhile, and whatever calls now. What is new takes a place that is free.
    [Fact]
    public void Each_sign_keeps_its_place_until_the_next_day()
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

    /// All that can wait does so as a charm. Each hangs where it always does, whatever calls.
    [Theory]
    [InlineData(30)]
    [InlineData(321)]
    public void The_fair_calls_for_a_few_things_at_most(int level)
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
    public void Signs_tell_what_tomorrow_brings_and_what_opens_next()
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(7);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Equal("Level 8", visitor.World.Root.Find<UIComingIcon>()!.Node.Find<UICountdown>()!.Node.Find<Text>()!.Value);

        var sign = visitor.World.Root.Find<UIDailyBonusIcon>()!.Sign;
        Assert.Equal((1, 0), (sign.AlertCount, sign.EndTicks));
        // The present shows itself, and any touch takes it.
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
    public void Only_who_has_done_most_of_the_last_tasks_hears_how_many(int done, bool isTold)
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
    public void A_basket_makes_room_for_the_next_one_whether_it_was_half_full_or_emptied(bool isEmptied)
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
            // The last mission of five, with its prize for the taking.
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

        // Who has done some of the last ones hears it once.
        string? Praise() => visitor.Find("before")?.Find<Text>()!.Value;
        Assert.Equal(isEmptied ? StringDataManager.I.GetString("basic_mission.before", 5, 5) : null, Praise());
        visitor.LookAround();
        PopupManager.I.Push(PopupID.BasicMissionPlay);
        visitor.Wait(1);
        Assert.Null(Praise());
        Assert.Empty(visitor.Errors);
    }
}

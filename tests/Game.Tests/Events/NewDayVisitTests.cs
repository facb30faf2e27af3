using Fernwick;

namespace Game.Tests;

/// <summary>Days that begin while the player is in the fair, or away.</summary>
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

    /// <summary>News come after a pause if a contest has ended while the computer slept, for example.</summary>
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

    /// <summary>No popup opens. The bubble comes after the greeting, and once a day.</summary>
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

    /// <summary>The bubble opens after the first move: before that, the wish would look like a goal of the level. The second move doesn't close the
    /// bubble, and the next level doesn't repeat it.</summary>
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

    /// <summary>The level counts for the new wish, but is not enough to fulfil it.</summary>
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

    /// <summary>`isTakenAtOnce`: false if the player waits until the bonus opens by itself.</summary>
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

    /// <summary>The bonus covers the greeting before anybody could read it. `isDone`: the goal in the greeting is reached meanwhile.
    /// `isAskedFor`: the player opens the bonus.</summary>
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

    /// <summary>The daily bonus can still be taken later.</summary>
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

    /// <summary>The offer opens after the next level.</summary>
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
}

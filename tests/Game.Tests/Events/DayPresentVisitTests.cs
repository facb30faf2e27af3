using Fernwick;

namespace Game.Tests;

/// <summary>The daily bonus opens by itself when the player first comes to the fair on a day: before any news, and once.</summary>
public sealed class DayPresentVisitTests
{
    static readonly ContentsOpenType[] _contents = [ContentsOpenType.DailyBonus, ContentsOpenType.SingleQuest];

    [Fact]
    public void The_bonus_opens_before_a_level_that_was_left_overnight()
    {
        Visitor.PlayTwice(new(new(2027, 2, 3, 20, 0, 0)), TimeSpan.FromHours(14), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(45, _contents);
            visitor.LookAround();
            visitor.StartLevel();
            visitor.TapBoard();
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
        }, visitor =>
        {
            visitor.Enter();
            AssertGivenOnce(visitor);
        });
    }

    /// <summary>`place`: where the player is at midnight, or how the level ends. After "won in haste", the player touches the screen to go on to the
    /// next level. At the end of January, the winter look of the fair ends, too.</summary>
    [Theory]
    [InlineData("won")]
    [InlineData("lost")]
    [InlineData("left")]
    [InlineData("won", "2027-01-31")]
    [InlineData("won in haste")]
    [InlineData("fair")]
    [InlineData("island")]
    public void The_bonus_opens_when_the_day_begins_during_play(string place, string evening = "2027-02-03")
    {
        var clock = new MovedClock(DateTime.Parse(evening).AddHours(22.8));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(45, _contents);
        visitor.LookAround();
        if (place == "island") GoToIsland(visitor);
        else if (place != "fair") visitor.StartLevel();
        clock.Now = clock.Now.AddHours(2);
        if (place == "island") visitor.Tap("home");
        else if (place != "fair") End(visitor, place);
        AssertGivenOnce(visitor);
    }

    [Fact]
    public void Players_who_go_on_from_level_to_level_get_the_bonus_without_a_popup()
    {
        var clock = new MovedClock(new(2027, 2, 3, 22, 48, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(45, _contents);
        visitor.LookAround();
        visitor.StartLevel();
        clock.Now = clock.Now.AddHours(2);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        for (var level = 0; level < 6; level++)
        {
            visitor.WinLevel(0);
            visitor.Tap("next");
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            while (Visitor.Page != PageID.InGame || visitor.Level.State != InGameState.Play)
            {
                // The content of a chest waits for a touch.
                if (Visitor.Popup == PopupID.Reward) visitor.Press(Key.Escape);
                else Assert.Equal(PopupID.None, Visitor.Popup);
                visitor.Wait(0.5f);
            }
        }
        Assert.False(Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow));
        Assert.DoesNotContain(PopupID.DailyBonus, opened);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The greeting comes first, so the bonus hasn't opened before the player leaves for the island. `isSignTouched`: the player also
    /// touches the icon of the bonus.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_bonus_opens_on_the_way_back_from_the_island(bool isSignTouched)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(45, _contents);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.True(Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow));
        var sign = visitor.World.Root.Find<UIDailyBonusIcon>()!.Node.Rect!.WorldBox.Center;
        GoToIsland(visitor);
        visitor.Tap("home");
        AssertGivenOnce(visitor, isSignTouched ? sign : null);
    }

    /// <summary>Today's card and the box of the seventh day also show their content at a touch.</summary>
    [Theory, InlineData(0, PopupID.RewardTooltip), InlineData(6, PopupID.MsgModeless)]
    public void A_touch_on_a_day_shows_its_content_and_only_the_button_claims(int day, PopupID told)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(45, _contents);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        PopupManager.I.Push(PopupID.DailyBonus);
        visitor.Wait(1);
        visitor.Tap(visitor.World.Root.Find<UIDailyBonus>()!.Node.FindAll<UIDailyBonusCard>(false)[day].Node);
        visitor.Wait(0.5f);
        Assert.Equal((told, true), (Visitor.Popup, Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow)));
        // A touch beside the popup only closes the bubble.
        visitor.Tap(new System.Numerics.Vector2(20, 20));
        visitor.Wait(0.5f);
        visitor.Tap("claim");
        visitor.Until(static () => !Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>In other places, coins replace prizes that the player has plenty of.
    /// `isTakenElsewhere`: another computer has taken the bonuses of past days.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_calendar_keeps_its_prizes_when_the_player_has_plenty(bool isTakenElsewhere)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(45, _contents);
        visitor.LookAround();
        Assert.False(Visitor.Player.CanObtainDailyBonus(GameTimeManager.UtcNow));
        if (isTakenElsewhere) Global.ChangeNotes(static notes => notes.dailyBonuses = []);
        var promised = Look();
        Visitor.ChangeRecord(static record =>
        {
            foreach (var type in Enum.GetValues<PrePlayBoosterType>()) record.rewardedUserAssetData.AddPrePlayBoosterCount(type, 9);
            record.AddTimeBasedItem(TimeBasedItemType.Heart, 2 * 60 * 60);
        });
        Assert.Equal(promised, Look());
        Assert.Empty(visitor.Errors);

        List<RewardItem[]> Look()
        {
            PopupManager.I.Push(PopupID.DailyBonus);
            visitor.Wait(1);
            var cards = visitor.World.Root.Find<UIDailyBonus>()!.Node.FindAll<UIDailyBonusCard>(false);
            List<RewardItem[]> items =
                [.. cards.Select(static card => card.Node.FindAll<UIRewardIcon>(false).Select(static icon => icon.Item).ToArray())];
            visitor.Press(Key.Escape);
            visitor.Until(static () => Visitor.Popup == PopupID.None);
            return items;
        }
    }

    [Fact]
    public void The_calendar_shows_how_many_things_each_coming_day_holds()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 2, 3, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(45, _contents);
        visitor.LookAround();
        PopupManager.I.Push(PopupID.DailyBonus);
        visitor.Wait(1);
        // The first day is taken, and the second one shows all its things.
        var ahead = DataManager.I.GetAllDailyBonusDataList().Take(6).Skip(2).ToArray();
        Assert.Equal(ahead.Select(static day => RewardItems.GetRewardIconResultList(DataManager.I.GetRewardData(day.rewardID)!).Count),
            ahead.Select(day => CountTold(visitor.Find($"day{day.ID}")!)));
        Assert.Empty(visitor.Errors);

        static int CountTold(Node day) => day.FindAll<UIRewardIcon>(false).Count
            + (day.Child("more") is { Active: true } more ? int.Parse(more.Find<Text>()!.Value) : 0);
    }

    [Fact]
    public void The_box_of_the_seventh_day_hides_its_content_until_it_opens()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(45, _contents);
        Visitor.ChangeRecord(static record =>
            (record.lastObtainedDailyBonusID, record.lastObtainedDailyBonusTicks, record.lastDailyBonusDay) = (6, 0, 0));
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Wait(1);
        Assert.True(visitor.Find("day7")!.Child("hint")!.Active);
        Assert.Empty(visitor.Find("day7")!.FindAll<UIRewardIcon>(false));
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(1);
        Assert.True(visitor.World.Root.Find<UIReward>()!.Node.FindAll<UIRewardIcon>(false).Count > 2);
        Assert.NotNull(visitor.World.Root.Find<UIReward>()!.Node.Find<ClipPlayer>());
        visitor.LookAround();
        Assert.Equal(7, Visitor.Player.LastObtainedDailyBonusID);
        Assert.Empty(visitor.Errors);
    }

    static void GoToIsland(Visitor visitor)
    {
        visitor.World.Root.Find<UINewLobby>()!.GoToMerge();
        visitor.Until(() => visitor.World.Root.Find<UILobbyMainPanel>()!.IsMergeMode() && !UIManager.IsDimmerEnabled());
    }

    static void End(Visitor visitor, string end)
    {
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        if (end == "left") visitor.Level.GiveUp(() => visitor.Level.ExitInGame());
        else if (end == "lost")
        {
            visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
            visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
            visitor.Tap("close");
        }
        else
        {
            visitor.WinLevel(0);
            visitor.Tap("next");
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            if (end == "won in haste") visitor.Tap(visitor.World.Screen.Size / 2);
            // On the first day of a season, the bonus opens before the next level.
            visitor.Until(() => Visitor.Popup == PopupID.DailyBonus || Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
            if (Visitor.Popup == PopupID.DailyBonus) return;
            visitor.WinLevel(0);
            visitor.Tap(new Vector2(20, 20));
            visitor.Wait(1);
            visitor.Tap("home");
        }
    }

    static void AssertGivenOnce(Visitor visitor, Vector2? touched = null)
    {
        List<PopupID> opened = Visitor.Popup == PopupID.DailyBonus ? [PopupID.DailyBonus] : [];
        visitor.Opened += opened.Add;
        visitor.Until(static () => Visitor.Popup is PopupID.DailyBonus or PopupID.SingleQuest or PopupID.PrePlay);
        Assert.Equal(PopupID.DailyBonus, Visitor.Popup);
        if (touched is { } place) visitor.Tap(place);
        visitor.Press(Key.Escape);
        visitor.LookAround();
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.LeaveResult();
        Assert.Single(opened, PopupID.DailyBonus);
        Assert.Empty(visitor.Errors);
    }
}

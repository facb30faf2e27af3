using System.Reflection;
using Fernwick;

namespace Game.Tests;

/// The events of a season as a player meets them: from the fair, by touching what is there.
public sealed class SeasonVisitTests
{
    readonly MovedClock _calendar = new(new(2027, 12, 15, 12, 0, 0));

    Visitor VisitAt(int level, DateTime? day = null)
    {
        _calendar.Now = day ?? _calendar.Now;
        var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        visitor.GoTo(level, ContentsOpenType.SeasonPackage, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2,
            ContentsOpenType.SeasonEvent3);
        visitor.LookAround();
        return visitor;
    }

    /// Adds the progress that won levels would bring, and comes back into the fair.
    static void ComeBackWith(Visitor visitor, int missions, int wins = 0)
    {
        Visitor.ChangeRecord(record =>
        {
            var season = record.seasonDataList![0];
            season.currentObjectiveCount += wins;
            foreach (var mission in season.missionDataList.Take(missions))
                mission.progress = DataManager.I.GetMissionData(mission.ID)!.missionGoalCount;
        });
        visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
    }

    /// Checks that a picture of the gallery has replaced the finished event, and doesn't introduce itself.
    static void AssertNothingPresses(Visitor visitor)
    {
        Global.ChangeNotes(static notes => notes.seasonHistory.Clear());
        Assert.DoesNotContain(Global.SeasonManager.Activated, static season => season.IsNew);
        visitor.LookAround();
        var sign = visitor.World.Root.FindAll<UISeasonIcon>(false).Single();
        Assert.Equal(DataManager.I.FindNextContentsEventData(GameTimeManager.UtcNow)!.GetStartTicksInUtc(), sign.Sign.EndTicks);
        Assert.False(sign.Node.Find("lock")!.Active);
        Assert.Equal(Visitor.Player.Record.encore!.ID, Global.SeasonManager.Encore!.ID);
    }

    [Fact]
    public void The_icon_of_a_new_decoration_arrives_before_the_decoration_opens()
    {
        _calendar.Now = new(2027, 12, 15, 12, 0, 0);
        using var visitor = new Visitor(clock: _calendar);
        var seen = false;
        visitor.Opened += popup => seen |= popup == PopupID.SeasonEvent1 && Sign()?.Node.Find("swinging")!.Scale == new Vector2(UILobbySign.LargeSize);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2, ContentsOpenType.SeasonEvent3);
        visitor.Until(() => Sign()?.Node.Find("swinging")!.Scale == Vector2.Zero);
        visitor.LookAround();
        Assert.False(seen, "It follows the season's greeting at once");
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        Assert.True(seen);
        visitor.LookAround();
        Assert.NotEqual(Vector2.Zero, Sign()!.Node.Find("swinging")!.Scale);

        UISeasonIcon? Sign() => visitor.World.Root.FindAll<UISeasonIcon>(false).FirstOrDefault();
    }

    [Fact]
    public void An_icon_whose_arrival_was_missed_hangs_in_its_place()
    {
        using var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.DailyBonus);
        var sign = visitor.World.Root.FindAll<UIDailyBonusIcon>(false)[0].Sign;
        sign.Await(true);
        sign.Node.Parent!.Active = false;
        sign.Await(false);
        sign.Node.Parent.Active = true;
        Assert.Equal(new Vector2(UILobbySign.LargeSize), sign.Node.Find("swinging")!.Scale);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Progress_made_before_a_decoration_is_introduced_is_paid_after_that()
    {
        using var visitor = VisitAt(42);
        Global.ChangeNotes(static notes =>
        {
            notes.toldContents.Clear();
            notes.seasonHistory.Clear();
        });
        LocalSaveManager.I.SetObject(LocalSaveManager.Key.ResourceThemeShowInfo, new UserResourceThemeShowInfo());
        visitor.StartLevel();
        visitor.WinLevel(0);
        Visitor.ChangeRecord(static record => record.seasonDataList![0].missionDataList[0].progress = 1000);
        PlayerRecord.MissionData Step() => Visitor.Player.SeasonDataList[0].missionDataList[0];
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.LookAround();
        Assert.False(Step().isRewarded);
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.ResourceThemeShow);
        var done = StringDataManager.I.GetString("mission.done", Step().GetRow()!.GetDescription());
        Assert.Contains(PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<Text>(false), text => text.Value.EndsWith(done, StringComparison.Ordinal));
        visitor.LookAround();
        Assert.False(Step().isRewarded);

        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        visitor.Until(() => Step().isRewarded);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_decoration_grows_with_each_mission_and_ends_with_the_grand_prize()
    {
        using var visitor = VisitAt(40);
        var coins = Visitor.Player.GetCoin();
        ComeBackWith(visitor, 5);
        for (var i = 0; i < 5; i++) visitor.TakeReward();
        visitor.Tap("claim");
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal((coins + 410, true), (Visitor.Player.GetCoin(), Visitor.Player.SeasonDataList[0].IsCompletedState()));
        AssertNothingPresses(visitor);
        Assert.Empty(visitor.Errors);
    }

    /// A touch anywhere takes the prize. The popup doesn't open again for the next mission.
    [Fact]
    public void After_a_prize_a_bubble_names_the_next_mission_of_the_decoration()
    {
        using var visitor = VisitAt(40);
        Global.ChangeNotes(static notes => notes.toldContents.Add(ContentsOpenType.SeasonEvent1));
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        ComeBackWith(visitor, 1);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        visitor.Wait(0.3f);
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.TakeReward();
        Assert.Equal(PopupID.None, Visitor.Popup);
        visitor.Until(() => !UIManager.IsDimmerEnabled());
        Assert.Equal([PopupID.SeasonEvent1, PopupID.Reward], opened);
        visitor.Wait(1);
        Assert.Single(visitor.World.Root.FindAll<UIMissionBubble>(false));
        visitor.Tap(new Vector2(20, 20));
        Assert.Empty(visitor.World.Root.FindAll<UIMissionBubble>(false));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(25, "Level 22")]
    [InlineData(26, "Level 29")]
    public void The_fair_announces_the_level_that_opens_the_running_event(int day, string level)
    {
        using var visitor = VisitAt(21, new(2027, 12, day, 12, 0, 0));
        Assert.Equal(level, visitor.World.Root.Find<UIComingIcon>()!.Node.Find<UICountdown>()!.Node.Find<Text>()!.Value);
    }

    /// The fair ignores other touches while the event greets.
    [Theory, InlineData(false), InlineData(true)]
    public void The_greeting_of_an_event_leads_into_a_level_that_counts_for_it(bool closesWindow)
    {
        var folder = Directory.CreateTempSubdirectory("visit").FullName;
        var visitor = new Visitor(folder, clock: _calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SeasonEvent3);
        visitor.LookAround(PopupID.SeasonEvent1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        if (closesWindow)
        {
            visitor.TapBoard();
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
            visitor.Dispose();
            visitor = new(folder, clock: _calendar);
            visitor.Enter();
            Assert.Equal(PageID.InGame, Visitor.Page);
        }
        WinWithDewDrops(visitor);
        Assert.True(Visitor.Player.SeasonDataList[0].GetAllMissionProgress() > 0);
        Assert.Empty(visitor.Errors);
        visitor.Dispose();
        Patience.Delete(folder);
    }

    /// Wins a level in which dew drops were collected: the decoration of this season asks for them.
    static void WinWithDewDrops(Visitor visitor, Action? before = null)
    {
        while (!HasDewDrops()) visitor.TapBoard();
        before?.Invoke();
        visitor.Level.Result(ResultID.Clear, InGameFailType.None);
        visitor.Until(() => visitor.Level.State == InGameState.End);

        bool HasDewDrops()
        {
            visitor.Until(() => !visitor.Level.Logic.IsPlayingOrWaiting());
            visitor.Level.MissionManager.GetDestroyedElementInfo(out var ids, out _);
            return ids?.Contains((int)MissionType.Piece_Blue) is true;
        }
    }

    /// The player may have to close another popup first.
    [Fact]
    public void An_event_opens_at_the_level_that_the_fair_has_announced()
    {
        using var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        visitor.GoTo(17);
        visitor.LookAround();
        Assert.Empty(Visitor.Player.SeasonDataList);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap("next");
        visitor.LookAround(PopupID.SeasonEvent1);
        Assert.Equal(18, Visitor.Player.Level);
        Assert.Empty(visitor.Errors);
    }

    /// A bubble that the player opens stays until the next touch.
    [Fact]
    public void The_grand_prize_shows_its_content_for_a_moment_by_itself()
    {
        using var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.SeasonEvent3);
        visitor.LookAround();
        visitor.ComeIn();
        visitor.LookAround(PopupID.SeasonEvent1);
        visitor.Until(static () => Visitor.Popup == PopupID.RewardTooltip);
        visitor.Wait(2.5f);
        Assert.Equal(PopupID.SeasonEvent1, Visitor.Popup);
        visitor.Tap("grandPrize");
        visitor.Wait(2.5f);
        Assert.Equal(PopupID.RewardTooltip, Visitor.Popup);
        // The icons have their full size, however many there are.
        Assert.All(visitor.World.Root.Find<UIRewardTooltip>()!.Node.FindAll<UIRewardIcon>(false),
            static icon => Assert.Equal(1, icon.Node.Scale.X));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Earned_prizes_are_paid_after_the_last_day_and_then_the_event_is_gone()
    {
        using var visitor = VisitAt(40);
        _calendar.Now = new(2027, 12, 26, 12, 0, 0);
        ComeBackWith(visitor, 2);
        for (var i = 0; i < 2; i++) visitor.TakeReward();
        visitor.Tap("continue");
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        ComeBackWith(visitor, 0);
        visitor.Wait(1);
        // The next event begins tomorrow. Until then, a picture of the gallery has its first part ready.
        Assert.Equal((PopupID.SeasonPackage, 1), (Visitor.Popup, Global.SeasonManager.Activated.Count));
        visitor.Tap("close");
        AssertNothingPresses(visitor);
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(9), InlineData(13)]
    public void Missions_of_a_past_event_stay_done_when_the_player_comes_back(int days)
    {
        using var visitor = VisitAt(40);
        ComeBackWith(visitor, 2);
        visitor.TakeReward();
        _calendar.Now = _calendar.Now.AddDays(days);
        visitor.LookAround();
        visitor.GoTo(40);
        Assert.Equal(2, Visitor.Player.SeasonDataList[0].missionDataList.Count(static mission => mission.isRewarded));
    }

    /// The next season has already begun. Players who had not begun the decoration aren't told.
    [Theory, InlineData(0, 0), InlineData(1, 1)]
    public void An_unfinished_decoration_says_once_where_it_can_be_finished(int progress, int times)
    {
        using var visitor = VisitAt(40);
        Visitor.ChangeRecord(record => record.seasonDataList[0].missionDataList[0].progress = progress);
        _calendar.Now = new(2027, 12, 28, 12, 0, 0);
        var told = 0;
        for (var visit = 0; visit < 4; visit++)
        {
            visitor.ComeIn();
            visitor.LookAround();
            visitor.Wait(1);
            told += visitor.World.Root.FindAll<UIMissionBubble>(false).Count(static bubble => bubble.Node.FindUp<UISeasonIcon>() is not null);
            visitor.Tap(new Vector2(20, 20));
        }
        Assert.Equal(times, told);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void An_event_may_end_while_the_player_looks_at_it()
    {
        using var visitor = VisitAt(40, new(2027, 12, 25, 23, 59, 50));
        visitor.Tap("decoration");
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        visitor.Wait(1);
        _calendar.Now = _calendar.Now.AddSeconds(10);
        visitor.Tap("continue");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_level_that_began_in_time_counts_for_an_event_that_has_ended()
    {
        using var visitor = VisitAt(41, new(2027, 12, 25, 23, 0, 0));
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        WinWithDewDrops(visitor, () => _calendar.Now = _calendar.Now.AddHours(2));
        Assert.True(Visitor.Player.SeasonDataList[0].GetAllMissionProgress() > 0);
        visitor.Level.ExitInGame();
        visitor.LookAround();
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_picture_is_unwrapped_part_by_part_for_levels_that_were_won()
    {
        using var visitor = VisitAt(30, new(2027, 6, 22, 12, 0, 0));
        visitor.Tap("picture");
        foreach (var name in new[] { "frame1", "frame2", "frame3" })
        {
            if (name != "frame1")
            {
                visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
                visitor.Tap("close");
                visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
                // The picture opens by itself.
                ComeBackWith(visitor, 0, wins: 5);
            }
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            visitor.Tap(visitor.World.Root.FindAll<UISeasonPicturePart>()
                .First(unit => unit.Node.Name == name).Node.Child("wrap")!.Child("buy")!.Rect!.WorldBox.Center);
            visitor.TakeReward();
        }
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal([1, 2, 3], Visitor.Player.SeasonDataList[0].frameOrderList);
        AssertNothingPresses(visitor);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_part_unwrapped_in_the_gallery_is_also_open_in_the_popup_below()
    {
        using var visitor = VisitAt(30, new(2027, 7, 2, 12, 0, 0));
        visitor.LookAround();
        var picture = Global.SeasonManager.FindRunning<SeasonPicture>()!;
        PopupManager.I.Push(PopupID.SeasonPackage, picture);
        Open(() => visitor.Find("gallery")!, PopupID.Gallery);
        Open(Card, PopupID.SeasonPackage);
        visitor.Tap("buy");
        visitor.TakeReward();
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery);
        visitor.Wait(0.5f);
        var (whole, missing) = (Card().Find("picture")!.Rect!.WorldBox, Card().Find("missing2")!.Rect!.WorldBox);
        Assert.Equal((whole.Min.Y, whole.Min.Y + whole.Size.Y * 2 / 3), (missing.Min.Y, missing.Max.Y), ((float, float) a, (float, float) b) =>
            Math.Abs(a.Item1 - b.Item1) < 1 && Math.Abs(a.Item2 - b.Item2) < 1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        Assert.Equal(2, visitor.World.Root.FindAll<UISeasonPicturePart>(false).Count(static part => part.Node.Child("wrap")!.Active));
        Assert.Empty(visitor.Errors);

        Node Card() => visitor.World.Root.FindAll<UIGalleryCard>()
            .First(card => card.DataIndex == ASeasonEvent.FindGallery().FindIndex(season => season.ID == picture.ID)).Node;

        void Open(Func<Node> button, PopupID popup)
        {
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            visitor.Tap(button());
            visitor.Until(() => Visitor.Popup == popup && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }
    }

    [Fact]
    public void The_player_chooses_what_the_fair_shows()
    {
        using var visitor = VisitAt(30, new(2027, 7, 2, 12, 0, 0));
        visitor.LookAround();
        Finish(3, "summer_picture", "spring_picture", "spring_honey", "summer_grotto");
        visitor.Until(() => Hung() == "summer_picture spring_picture spring_honey summer_grotto");
        visitor.Until(() => visitor.World.Root.Find<UIMsgModeless>() is not null);
        visitor.Press(Key.Escape);
        // A later picture replaces the oldest one.
        visitor.Wait(1);
        Finish(3, "summer_beach");
        visitor.Until(() => Hung() == "summer_beach spring_picture spring_honey summer_grotto");
        visitor.Until(() => visitor.World.Root.Find<UIMsgModeless>() is not null);
        visitor.Press(Key.Escape);

        UIGallery.Open();
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        // All places are taken, so the player is asked which picture makes room. The others stay where they are.
        visitor.Tap("putUp");
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryPlaces && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("place2");
        visitor.Until(() => Hung() == "summer_beach summer_picture spring_honey summer_grotto");
        visitor.Tap(FindCard(visitor, "summer_picture").Find("putAway")!);
        visitor.Until(() => !visitor.World.Root.Find<FairDecoration>()!.Node.Find("right")!.Active);
        Assert.True(FindCard(visitor, "summer_picture").Find("putUp")!.Active);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Wait(2);
        Assert.Equal(PopupID.None, Visitor.Popup);

        // There is room for three decorations, too.
        Finish(5, "summer_lemonade", "autumn_fireplace", "spring_wreath");
        visitor.Until(() => Shown("leftMade", "rightMade", "pathMade") == "summer_lemonade autumn_fireplace spring_wreath");
        Assert.Empty(visitor.Errors);

        static void Finish(int parts, params string[] folders) => Visitor.ChangeRecord(record =>
        {
            foreach (var folder in folders)
                for (var part = 1; part <= parts; part++)
                    record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder && row.startYear == 2027), part);
        });

        string Hung() => Shown("left/canvas", "right/canvas", "roof/high/canvas", "lights/low/canvas");

        string Shown(params string[] places) => string.Join(' ', places.Select(place =>
            visitor.World.Root.Find<FairDecoration>()!.Node.Find(place)!.Get<Image>()!.Picture?.Path.Split('/')[1]));
    }

    [Fact]
    public void Coins_complete_a_picture_of_the_gallery_and_it_stands_at_the_fair()
    {
        using var visitor = VisitAt(30, new(2027, 7, 14, 12, 0, 0));
        Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(2000));
        visitor.Tap("decoration");
        visitor.Tap("gallery");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap(FindCard(visitor, "summer_canopy"));
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        var coins = Visitor.Player.GetCoin();
        visitor.Tap("buy");
        // The question shows the part, and what comes with it.
        var question = visitor.World.Root.Find<UIGalleryQuestion>()!.Node;
        Assert.True(question.Find("mark")!.Active);
        Assert.NotEmpty(question.FindAll<UIRewardIcon>(false));
        visitor.Tap("no");
        Assert.Equal(coins, Visitor.Player.GetCoin());

        // A bought part is seen before its present covers it, and the finished picture has no seam.
        List<(int, bool)> openParts = [];
        visitor.Opened += popup =>
        {
            if (popup == PopupID.Reward)
                openParts.Add((visitor.World.Root.FindAll<UISeasonPicturePart>().Count(static part => !part.Node.Child("wrap")!.Active),
                    visitor.World.Root.Find<Jigsaw>()!.Node.Child("closed")!.Active));
        };
        BuyParts(visitor, 3, forCoins: true);
        Assert.Equal([(1, false), (2, false), (3, true)], openParts);
        // The picture is shown at the fair, and then large again.
        visitor.Until(static () => Visitor.Popup == PopupID.FairView);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        visitor.Tap("gallery");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Tap("close");
        visitor.Wait(2);
        var picture = visitor.World.Root.Find<FairDecoration>()!.Node.Child("left")!;
        Assert.Equal("events/summer_canopy/picture", picture.Child("canvas")!.Get<Image>()!.Picture!.Path);
        visitor.LookAround();
        visitor.Tap(picture);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        Assert.Equal("summer_canopy", ((ASeasonEvent)PopupManager.I.GetCurrPopupData()!.Param!).EventData.folder);
        visitor.Wait(0.5f);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.InRange(Visitor.Player.GetCoin(), 1000, 1500);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_golden_frame_from_the_gallery_is_still_there_the_next_day()
    {
        var coins = 0;
        Visitor.PlayTwice(new(new(2027, 7, 14, 12, 0, 0)), TimeSpan.FromDays(1), visitor =>
        {
            visitor.Enter();
            visitor.GoTo(30, ContentsOpenType.SeasonPackage);
            visitor.LookAround();
            Visitor.ChangeRecord(static record =>
            {
                for (var part = 1; part <= 3; part++)
                    record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(static row => row.folder == "summer_canopy"), part);
            });
            Visitor.SetCoins(1400);
            visitor.Until(() => visitor.World.Root.Find<UIMsgModeless>()?.Node.FindAll<Text>()
                .Exists(static text => text.Value.Contains("golden frame")) is true);
            Open(visitor);
            AskForFrame(visitor);
            Assert.Contains("100 more coins", visitor.World.Root.Find<UIGalleryQuestion>()!.Node.Find("question")!.Get<Text>()!.Value);
            visitor.Tap("no");
            Visitor.SetCoins(1600);
            AskForFrame(visitor);
            visitor.Tap("yes");
            visitor.Until(() => FindCard(visitor, "summer_canopy").Find("golden")!.Active);
            // The host says something about the frame at the fair, and then the gallery opens again.
            visitor.Until(static () => Visitor.Popup == PopupID.FairView);
            Assert.True(visitor.World.Root.Find<UIFairView>()!.Node.Find("host")!.Active);
            visitor.Until(static () => Visitor.Popup == PopupID.Gallery);
            coins = Visitor.Player.GetCoin();
            Assert.Equal(100, coins);
            Assert.False(FindCard(visitor, "summer_canopy").Find("goldenFrame")!.Active);
            Assert.Empty(visitor.Errors);
        }, visitor =>
        {
            visitor.Enter();
            Assert.Equal(coins, Visitor.Player.GetCoin());
            visitor.LookAround();
            Assert.True(visitor.World.Root.Find<FairDecoration>()!.Node.Child("left")!.Child("golden")!.Active);
            Assert.Empty(visitor.Errors);
        });

        static void Open(Visitor visitor)
        {
            UIGallery.OpenAt(null);
            visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }

        static void AskForFrame(Visitor visitor)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
            visitor.Tap(FindCard(visitor, "summer_canopy").Find("goldenFrame")!);
            visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }
    }

    [Fact]
    public void A_picture_that_coins_complete_takes_the_place_of_the_oldest()
    {
        using var visitor = VisitAt(30, new(2027, 7, 14, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            record.AddCoin_Rewarded(2000);
            foreach (var (folder, parts) in new[] { ("autumn_picture", 3), ("winter_picture", 3), ("summer_grotto", 3), ("spring_honey", 3),
                ("summer_canopy", 2) })
                for (var part = 1; part <= parts; part++)
                    record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder), part);
        });
        visitor.LookAround();
        visitor.Wait(1);
        UIGallery.OpenAt(ASeasonEvent.FindGallery().Find(static season => season.EventData.folder == "summer_canopy"));
        BuyParts(visitor, 1, forCoins: true);
        // The gallery closes to show the picture at the fair.
        visitor.Until(() => visitor.World.Root.FindAll<Text>(false)
            .Exists(static text => text.Value == StringDataManager.I.GetString("gallery.can_change")));
        Assert.Equal("summer_canopy winter_picture summer_grotto spring_honey",
            string.Join(' ', FairPlaces.FindAtFair(Visitor.Player.Record, KeepsakeKind.Picture).Select(static row => row?.folder)));
        Assert.Equal(5, SeasonRules.FindWhole(Visitor.Player.Record, KeepsakeKind.Picture).Count());
        Assert.Empty(visitor.Errors);
    }

    /// The daily bonus may bring the last part of a picture, for example.
    [Fact]
    public void A_picture_that_a_present_has_finished_is_welcomed_at_the_fair()
    {
        using var visitor = VisitAt(30, new(2027, 7, 14, 12, 0, 0));
        visitor.LookAround();
        Visitor.ChangeRecord(static record => Finish(record, "summer_canopy"));
        visitor.Until(static () => Visitor.Popup == PopupID.MsgModeless);
        Assert.Contains(StringDataManager.I.GetString("season.summer_canopy.done"),
            visitor.World.Root.Find<UIMsgModeless>()!.Node.FindAll<Text>(false).Select(static text => text.Value));
        Assert.Empty(visitor.Errors);
    }

    /// The fair has room for four pictures, and this is the fifth.
    [Fact]
    public void The_bubble_about_a_new_picture_points_at_it()
    {
        using var visitor = VisitAt(30, new(2027, 7, 14, 12, 0, 0));
        visitor.LookAround();
        Visitor.ChangeRecord(static record => Finish(record, "autumn_picture", "winter_picture", "summer_grotto", "spring_honey"));
        visitor.Wait(2);
        Visitor.ChangeRecord(static record => Finish(record, "summer_canopy"));
        visitor.Until(static () => Visitor.Popup == PopupID.MsgModeless);
        visitor.Wait(1);
        var bubble = visitor.World.Root.Find<UIMsgModeless>()!.Node.Rect!.WorldBox;
        var picture = visitor.World.Root.Find<FairDecoration>()!.Node.Child("left")!.Rect!.WorldBox;
        Assert.InRange(bubble.Min.Y - picture.Max.Y, -picture.Height / 2, picture.Height / 2);
        Assert.Empty(visitor.Errors);
    }

    /// All places are taken by pictures that the player has put up.
    [Fact]
    public void After_buying_a_golden_frame_the_player_is_asked_which_picture_makes_room()
    {
        using var visitor = VisitAt(30, new(2027, 7, 14, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            record.AddCoin_Rewarded(2000);
            Finish(record, "autumn_picture", "winter_picture", "summer_grotto", "spring_honey");
            foreach (var (place, row) in FairPlaces.FindAtFair(record, KeepsakeKind.Picture).Index())
                record.SetPlaceAtFair(row!, place + 1, isChosen: true);
            Finish(record, "summer_canopy");
        });
        visitor.LookAround();
        UIGallery.OpenAt(null);
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap(FindCard(visitor, "summer_canopy").Find("goldenFrame")!);
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("yes");
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryPlaces && !UIManager.IsDimmerEnabled());
        Assert.DoesNotContain(FairPlaces.FindAtFair(Visitor.Player.Record, KeepsakeKind.Picture), static row => row!.folder == "summer_canopy");
        Assert.Empty(visitor.Errors);
    }

    static void Finish(PlayerRecord record, params string[] folders)
    {
        foreach (var folder in folders)
            for (var part = 1; part <= 3; part++)
                record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder), part);
    }

    /// The gallery is longer than the screen, and scrolls to this picture.
    [Fact]
    public void The_shop_offers_the_picture_that_lacks_the_fewest_parts()
    {
        using var visitor = VisitAt(60, new(2027, 12, 28, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            record.AddCoin_Rewarded(2000);
            OwnSmallThings(record);
            var row = DataManager.I.GetAllContentEventDatas().First(static row => row.folder == "summer_grotto" && row.startYear == 2027);
            record.KeepInGallery(row, 1);
            record.KeepInGallery(row, 3);
        });
        PopupManager.I.Push(PopupID.Shop);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("good1");
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
        Assert.Equal("The cool cave", visitor.World.Root.Find<UISeasonPicture>()!.Node.Find("title")!.Get<Text>()!.Value);
        BuyParts(visitor, 1, forCoins: true);
        visitor.Wait(0.5f);
        visitor.Tap("gallery");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        Assert.Contains("The cool cave",
            visitor.World.Root.FindAll<UIGalleryCard>(false).Select(static card => card.Node.Find("name")!.Get<Text>()!.Value));
        // Each popup closes once, and uncovers the one below.
        foreach (var below in (PopupID[])[PopupID.SeasonPackage, PopupID.Shop, PopupID.None])
        {
            visitor.Press(Key.Escape);
            visitor.Until(() => Visitor.Popup == below && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            if (below != PopupID.Shop) continue;
            // The shop below the picture offers the next one now.
            visitor.Tap("good1");
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
            Assert.NotEqual("The cool cave", visitor.World.Root.Find<UISeasonPicture>()!.Node.Find("title")!.Get<Text>()!.Value);
            visitor.Press(Key.Escape);
            visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
        }
        Assert.Empty(visitor.Errors);
    }

    /// All past events are complete here. The player has got parts of coming events as presents.
    [Fact]
    public void The_shop_offers_a_golden_frame_if_no_parts_are_for_sale_and_owned_parts_are_never_locked()
    {
        using var visitor = VisitAt(60, new(2026, 12, 30, 12, 0, 0));
        Visitor.ChangeRecord(static record =>
        {
            OwnSmallThings(record);
            record.AddCoin_Rewarded(2000);
            foreach (var row in DataManager.I.GetAllContentEventDatas().Where(static row => row.IsOver(GameTimeManager.UtcNow)))
                for (var part = 1; part <= 5; part++) record.KeepInGallery(row, part);
            for (var part = 1; part <= 3; part++) record.KeepInGallery(Find("winter_springs"), part);
            record.KeepInGallery(Find("spring_rainbow"), 1);
        });
        PopupManager.I.Push(PopupID.Shop);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("good1");
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        UIGallery.Open(ASeasonEvent.Make(Find("spring_rainbow")));
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        Assert.Equal(["done", "date", "lock date"], new[] { "winter_springs", "spring_rainbow", "spring_storybook" }.Select(folder =>
            string.Join(' ', new[] { "lock", "price", "now", "done", "putUp", "date" }.Where(name => FindCard(visitor, folder).Find(name)!.Active))));
        Assert.Empty(visitor.Errors);

        static ContentsEventData Find(string folder) => DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder);
    }

    /// Two parts of one picture are missing.
    [Theory]
    [InlineData(399, null)]
    [InlineData(400, "<b>The cool cave</b>\nYour coins open the next part!")]
    [InlineData(800, "<b>The cool cave</b>\nYou can afford it now!")]
    public void The_greeting_says_what_the_players_coins_are_enough_for(int coins, string? words)
    {
        using var visitor = VisitAt(60, new(2027, 12, 28, 12, 0, 0));
        Visitor.ChangeRecord(record =>
        {
            record.rewardedUserAssetData.coin = 0;
            record.AddCoin_Rewarded(coins);
            OwnSmallThings(record);
            record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(static row => row.folder == "summer_grotto" && row.startYear == 2027), 1);
        });
        var progress = Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>().OfType<GalleryProgress>().Single();
        Assert.Equal(words, progress.FindGoal(Visitor.Player)?.Words);
    }

    /// Newcomers who get the pinwheel as a present tomorrow (`comesOvernight`) aren't told that they can buy it. The goodbye never names it.
    [Theory]
    [InlineData(150, false, "events/small_pinwheel/1")]
    [InlineData(149, false, null)]
    [InlineData(150, true, null)]
    public void The_greeting_and_the_coin_counter_show_what_the_player_can_afford(int coins, bool comesOvernight, string? picture)
    {
        using var visitor = VisitAt(20, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        if (comesOvernight) Visitor.ChangeRecord(static record => record.overnightPresentDays = [Calendar.Today]);
        Visitor.SetCoins(coins);
        visitor.Wait(0.1f);
        var counter = visitor.World.Root.Find<UILobbyCoin>()!.Node;
        Assert.Equal((picture, picture is null), (counter.Child("savedFor")!.Require<Image>().Picture?.Path, counter.Child("plus")!.Active));
        Assert.Equal(picture is not null, GoalAhead.FindNearest(Visitor.Player)!.Subject == "gallery");
        Assert.NotEqual("gallery", GoalAhead.FindForGoodbye(Visitor.Player)!.Subject);
        Assert.Empty(visitor.Errors);
    }

    /// Small things cost less, and are offered first.
    [Theory]
    [InlineData(399, false, "Pinwheel")]
    [InlineData(399, true, null)]
    [InlineData(400, true, "A picture of autumn")]
    public void A_past_picture_is_only_offered_once_the_coins_pay_for_a_part(int coins, bool hasSmallThings, string? offered)
    {
        using var visitor = VisitAt(23, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        Visitor.ChangeRecord(record =>
        {
            record.rewardedUserAssetData.coin = 0;
            record.AddCoin_Rewarded(coins);
            if (hasSmallThings) OwnSmallThings(record);
        });
        var season = ASeasonEvent.FindForSale(Visitor.Player);
        Assert.Equal(offered, season is null ? null : StringDataManager.I.GetString(season.EventData.mainPopupTitleStrID));
        Assert.Empty(visitor.Errors);
    }

    static void OwnSmallThings(PlayerRecord record)
    {
        foreach (var row in DataManager.I.GetAllContentEventDatas().Where(static row => row.IsSmall)) record.KeepInGallery(row, 1);
    }

    static Node FindSmallThing(Visitor visitor, string name) => visitor.World.Root.Find<FairDecoration>()!.Node.Parent!.Parent!.Find(name)!;

    static Node FindCard(Visitor visitor, string folder) => visitor.World.Root.FindAll<UIGalleryCard>()
        .First(card => ASeasonEvent.FindGallery()[card.DataIndex].EventData.folder == folder).Node;

    /// This works from the first day on, long before the player's first season.
    [Fact]
    public void A_small_thing_from_the_gallery_stands_at_the_fair_at_once()
    {
        using var visitor = VisitAt(8, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        var coins = Visitor.Player.GetCoin();
        UIGallery.Open();
        UIGalleryCard.Look(ASeasonEvent.FindGallery()[0]);
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("yes");
        // The gallery moves out of the way until the thing stands at the fair.
        visitor.Until(static () => Visitor.Popup == PopupID.FairView);
        visitor.Wait(1.5f);
        var place = FindSmallThing(visitor, "pinwheel");
        Assert.True(place.IsActive);
        Assert.Equal("Look how it spins! I’m quite dizzy.",
            visitor.World.Root.Find<UIFairView>()!.Node.Find("bubble")!.Child("text")!.Get<Text>()!.Value);
        Assert.False(visitor.World.Root.Find<UIGallery>()!.Node.Rect!.WorldBox.Contains(place.Rect!.WorldBox.Center));
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        Assert.True(visitor.World.Root.Find<UIGallery>()!.Node.Rect!.WorldBox.Contains(place.Rect.WorldBox.Center));
        visitor.Wait(3);
        Assert.Equal(PopupID.Gallery, Visitor.Popup);
        var card = visitor.World.Root.FindAll<UIGalleryCard>(false).Find(static card => card.Node.Find("name")!.Get<Text>()!.Value == "Pinwheel")!;
        Assert.True(card.Node.Find("done")!.Active);
        Assert.Equal(coins - 150, Visitor.Player.GetCoin());
        Assert.StartsWith("1 of ", visitor.World.Root.Find<UIGallery>()!.Node.Find("count")!.Get<Text>()!.Value);
        while (Visitor.Popup != PopupID.None)
        {
            visitor.Press(Key.Escape);
            visitor.Wait(1);
        }
        Assert.Equal("events/small_pinwheel/1", FindSmallThing(visitor, "pinwheel").Get<Image>()!.Picture!.Path);
        Assert.Empty(visitor.Errors);
    }

    /// Each small thing has a place of its own. Only the next two are for sale.
    [Fact]
    public void All_small_things_stand_at_the_fair_together()
    {
        using var visitor = VisitAt(8, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        Assert.Equal([150, 250], ASeasonEvent.FindGallery().Select(static season => season.EventData.coinPrice).Where(static price => price > 0));
        Visitor.ChangeRecord(OwnSmallThings);
        visitor.Wait(1);
        foreach (var folder in DataManager.I.GetAllContentEventDatas().Select(static row => row.folder).Where(static folder => folder.StartsWith("small_")))
        {
            var place = FindSmallThing(visitor, folder["small_".Length..]);
            Assert.True(place.IsActive, folder);
            Assert.Equal($"events/{folder}/1", (place.Child("building") ?? place).Get<Image>()!.Picture?.Path);
        }
        Assert.Empty(visitor.Errors);
    }

    /// The parts are sold one after the other. A part that hangs on another one is sold after that one.
    [Fact]
    public void Large_things_grow_at_the_fair_part_by_part()
    {
        using var visitor = VisitAt(8, new(2026, 12, 5, 12, 0, 0));
        visitor.LookAround();
        Visitor.SetCoins(100_000);
        var deck = DataManager.I.GetAllContentEventDatas().First(static row => row.folder == "great_deck");
        Assert.Equal(0, SeasonSales.CountForSale(Visitor.Player.Record, deck, GameTimeManager.UtcNow));
        List<string> bought = [];
        while (ASeasonEvent.FindGallery()[0] is { EventData: { IsSmall: true } row, IsCollected: false } next)
        {
            Buy(row);
            visitor.Wait(1);
            Assert.True(next.IsCollected, row.folder);
            bought.Add(row.folder);
            if (row.folder.StartsWith("great_"))
                Assert.Contains(visitor.World.Root.FindAll<Image>(false), image => image.Picture?.Path.StartsWith($"events/{row.folder}/") is true);
        }
        Assert.Equal(["great_gondolas", "great_deck", "great_crown"], bought[^3..]);
        Assert.Equal(13, bought.Count);
        Assert.Empty(visitor.Errors);

        static void Buy(ContentsEventData row) => ProtocolManager.I.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = row.ID, startTicks = row.GetStartTime().Ticks }, static _ => { }, static _ => { });
    }

    /// The fair shows where the thing lands, and then the shop is open again.
    [Fact]
    public void A_small_thing_from_the_shop_stands_at_the_fair_at_once()
    {
        using var visitor = VisitAt(42, new(2026, 12, 30, 19, 0, 0));
        visitor.LookAround();
        Visitor.SetCoins(1907);
        PopupManager.I.Push(PopupID.Shop);
        visitor.Until(static () => Visitor.Popup == PopupID.Shop && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("good1");
        visitor.Until(static () => Visitor.Popup == PopupID.GalleryQuestion && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap("yes");
        visitor.Until(static () => Visitor.Popup == PopupID.FairView);
        visitor.Wait(3);
        Assert.Equal(PopupID.FairView, Visitor.Popup);
        var place = FindSmallThing(visitor, "pinwheel");
        Assert.Equal("events/small_pinwheel/1", place.Get<Image>()!.Picture!.Path);
        var large = place.Rect!.WorldBox;
        Assert.True(large.Min.Y > visitor.World.Root.Find<UIFairView>()!.Node.Find("bubble")!.Rect!.WorldBox.Max.Y, "The host stands before it");
        Assert.DoesNotContain(visitor.World.Root.FindAll<AUILobbyIcon>(false), icon => icon.Node.Rect!.WorldBox.Contains(large.Center));
        // The thing has the same place in a window of another size.
        visitor.World.Screen.Size /= 2;
        Assert.Equal(large.Width / 2, place.Rect.WorldBox.Width, 0.5f);
        visitor.World.Screen.Size *= 2;
        // A touch anywhere closes the view of the fair.
        visitor.Tap(large.Center);
        visitor.Wait(1);
        Assert.Equal(PopupID.Shop, Visitor.Popup);
        Assert.InRange(large.Width / place.Rect.WorldBox.Width, 2, 3);
        Assert.Empty(visitor.Errors);
    }

    /// Parts that were won before are kept, and the last part brings the grand prize.
    [Fact]
    public void Coins_finish_a_decoration_of_the_gallery_and_it_stands_at_the_fair()
    {
        using var visitor = VisitAt(40);
        ComeBackWith(visitor, 3);
        visitor.TakeReward();
        visitor.LookAround();
        _calendar.Now = new(2027, 12, 28, 12, 0, 0);
        visitor.ComeIn();
        visitor.LookAround();
        Visitor.ChangeRecord(static record => record.AddCoin_Rewarded(1000));
        var coins = Visitor.Player.GetCoin();
        UIGallery.Open();
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Tap(FindCard(visitor, "winter_tree"));
        for (var part = 0; part < 2; part++)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1 && !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
            visitor.Tap("buy");
            visitor.Tap("yes");
            visitor.TakeReward();
        }
        visitor.Tap("claim");
        visitor.TakeReward();
        Assert.Equal((coins - 2 * 400 + 330, true), (Visitor.Player.GetCoin(), Visitor.Player.SeasonDataList[0].IsCompletedState()));
        visitor.Until(static () => Visitor.Popup == PopupID.Gallery && !UIManager.IsDimmerEnabled());
        visitor.Tap("close");
        visitor.Wait(2);
        Assert.Equal("events/winter_tree/5", visitor.World.Root.Find<FairDecoration>()!.Node.Child("leftMade")!.Get<Image>()!.Picture!.Path);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_part_that_was_won_can_still_be_unwrapped_when_the_picture_is_over()
    {
        using var visitor = VisitAt(30, new(2027, 7, 1, 12, 0, 0));
        _calendar.Now = new(2027, 7, 13, 12, 0, 0);
        ComeBackWith(visitor, 0, wins: 12);
        visitor.LookAround(PopupID.SeasonPackage);
        BuyParts(visitor, 2);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Equal([1, 2], Visitor.Player.SeasonDataList[0].frameOrderList.Order());
        // After that, the event that has begun meanwhile greets.
        ComeBackWith(visitor, 0);
        visitor.LookAround(PopupID.SeasonEvent1);
        visitor.LookAround();
        ComeBackWith(visitor, 0);
        visitor.Wait(1);
        Assert.Equal(PopupID.None, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    /// Another season has begun by then, and greets.
    [Fact]
    public void An_unpaid_grand_prize_comes_at_the_next_arrival_however_late()
    {
        using var visitor = VisitAt(40);
        _calendar.Now = _calendar.Now.AddDays(80);
        ComeBackWith(visitor, 5);
        visitor.LookAround();
        Assert.True(Visitor.Player.SeasonDataList[0].IsCompletedState());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_new_season_unloads_all_pictures_of_the_last_one()
    {
        using var visitor = VisitAt(20, new(2027, 11, 25, 12, 0, 0));
        Assert.Contains(PicturesIn(visitor.World), static path => path.StartsWith("ResourceTheme/4/"));
        _calendar.Now = new(2027, 12, 2, 12, 0, 0);
        visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
        visitor.Until(static () => Visitor.Page != PageID.NewLobby);
        visitor.LookAround();
        var pictures = PicturesIn(visitor.World);
        Assert.Contains(pictures, static path => path.StartsWith("ResourceTheme/5/"));
        Assert.DoesNotContain(pictures, static path => path.StartsWith("ResourceTheme/4/"));
        Assert.Empty(visitor.Errors);
    }

    /// The second touch comes while the first part is unwrapped, or when its present lies over the picture.
    [Theory]
    [InlineData(0.2f)]
    [InlineData(3)]
    public void Two_parts_touched_one_after_the_other_are_both_unwrapped(float seconds)
    {
        using var visitor = VisitAt(30, new(2027, 7, 1, 12, 0, 0));
        ComeBackWith(visitor, 0, wins: 12);
        visitor.LookAround(PopupID.SeasonPackage);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        var buttons = visitor.World.Root.FindAll<UISeasonPicturePart>(false).Select(static part => part.Node.Find("buy")!)
            .Where(static button => button.IsActive).Select(static button => button.Rect!.WorldBox.Center).Take(2).ToArray();
        visitor.Tap(buttons[0]);
        visitor.Wait(seconds);
        visitor.Tap(buttons[1]);
        for (var present = 0; present < 2; present++) visitor.TakeReward();
        Assert.Equal(2, Visitor.Player.SeasonDataList[0].frameOrderList.Count);
        Assert.Empty(visitor.Errors);
    }

    /// Buys or unwraps parts of the open picture, one after another.
    static void BuyParts(Visitor visitor, int count, bool forCoins = false)
    {
        for (var part = 0; part < count; part++)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            visitor.Tap("buy");
            if (forCoins) visitor.Tap("yes");
            visitor.TakeReward();
        }
    }

    /// Returns the paths of all pictures that any object holds, visible or not.
    static HashSet<string> PicturesIn(World world)
    {
        var pictures = new HashSet<string>();
        foreach (var component in world.Root.FindAll<Component>(true))
            for (var type = component.GetType(); type != typeof(object); type = type.BaseType!)
                foreach (var field in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                    if (typeof(Picture).IsAssignableFrom(field.FieldType) || typeof(IEnumerable<Picture>).IsAssignableFrom(field.FieldType))
                        pictures.UnionWith(field.GetValue(component) switch { Picture picture => [picture.Path], IEnumerable<Picture> all =>
                            all.Select(static picture => picture.Path), _ => [] });
        return pictures;
    }
}

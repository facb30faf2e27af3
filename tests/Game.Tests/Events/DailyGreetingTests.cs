using Fernwick;

namespace Game.Tests;

/// <summary>Words of the host to players who come on a new day, or are about to leave.</summary>
public sealed class DailyGreetingTests
{
    /// <summary>Each goal has its progress and a mark: `!` for a result, `$` for an offer, `$$` for an offer that the player has enough coins for.
    /// "2/0" means that two things can be taken.</summary>
    [Theory]
    [InlineData("chest 2/10, picture 5/8, wish 0/3", "picture")]
    [InlineData("chest 5/10, island 1/2", "island")]
    [InlineData("chest 0/10, wish 0/3", "wish")]
    [InlineData("picture 15/48, chest 0/10", "chest")]
    [InlineData("chest 0/5, gifts 2/0", "gifts")]
    [InlineData("chest 3/5, gifts 2/0", "chest")]
    [InlineData("gallery 9/10$, chest 0/10", "chest")]
    [InlineData("gallery 9/10$, chest 9/10, league 0/0!", "league")]
    [InlineData("fountain 0/1$$, chest 9/10", "fountain")]
    [InlineData("fountain 0/1$$, league 0/0!", "league")]
    public void The_greeting_prefers_results_then_affordable_offers_then_half_done_goals(string goals, string nearest) =>
        Assert.Equal(nearest, GoalAhead.NearestOf(goals.Split(", ").Select(static goal =>
        {
            var words = goal.Split(' ', '/');
            var state = new ALevelProgress.State(int.Parse(words[1]), int.Parse(words[2].TrimEnd('$', '!')), Picture.Get("ui/star"));
            var urgency = words[2].EndsWith("$$") ? Urgency.Affordable : words[2].EndsWith('$') ? Urgency.Offer
                : words[2].EndsWith('!') ? Urgency.Result : Urgency.Rest;
            return new GoalAhead(words[0], state with { IsWaiting = words[2] == "0", Urgency = urgency });
        }))!.TextID);

    /// <summary>Each goal has its progress, the days until its end (0 for none), and an exclamation mark if it is urgent.
    /// `told`: goals named lately.</summary>
    [Theory]
    [InlineData("season 80/100 21, league 6/10 0.4, race 7/10 0", "", "league")]
    [InlineData("season 80/100 21, league 1/10 0.4, race 7/10 0", "", "race")]
    [InlineData("season 80/100 21, parade 6/10 3, race 7/10 0", "race parade", "season")]
    [InlineData("season 80/100 21, parade 6/10 3, race 7/10 0", "season race parade", "season")]
    [InlineData("chest 1/10 0, parade 6/10 3", "parade", "chest")]
    [InlineData("league 9/10 3!, arena 1/5 0.01!, race 7/10 0.1", "arena", "arena")]
    public void Goals_that_end_soon_are_named_first_and_then_those_not_named_lately(string goals, string told, string nearest)
    {
        using var world = new RuleWorld();
        Assert.Equal(nearest, GoalAhead.NearestOf(goals.Split(", ").Select(static goal =>
        {
            var words = goal.Split(' ', '/');
            var days = double.Parse(words[3].TrimEnd('!'), System.Globalization.CultureInfo.InvariantCulture);
            var state = new ALevelProgress.State(int.Parse(words[1]), int.Parse(words[2]), Picture.Get("ui/star"));
            return new GoalAhead(words[0], state with { Urgency = words[3].EndsWith('!') ? Urgency.EndsToday : Urgency.Rest })
            {
                EndTicks = days == 0 ? 0 : GameTimeManager.UtcNow.AddDays(days).Ticks,
            };
        }), told.Split(' '))!.TextID);
    }

    [Fact]
    public void A_building_is_a_goal_once_the_player_has_brought_something()
    {
        using var world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 10 });
        var goal = Global.MergeHost.MergeChains.GetGoals(1)[0];
        var site = new MergeBaseElementData { UID = 1, ID = goal.lockedGoalElementID };
        site.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [.. goal.consumeElementIDs] });
        Assert.Null(Progress());
        site.SubtractConsumeElementID(goal.consumeElementIDs[0]);
        Assert.Equal((1, goal.consumeElementIDs.Length), Progress() is { } state ? (state.Value, state.Goal) : default);

        ALevelProgress.State? Progress()
        {
            var player = new PlayerView();
            player.SetInfo(new() { level = 10, mergeData = new() { currentEpisodeID = 1, mergeBaseElementDataList = [site] } });
            return new IslandProgress().Of(player);
        }
    }

    /// <summary>A thing of stage 8 is merged from 128 things of stage 1, and one of stage 7 from 64.
    /// `stageThere`: stage of a thing that lies on the board; 0 for none.</summary>
    [Theory]
    [InlineData(8, 0, false)]
    [InlineData(7, 6, true)]
    [InlineData(6, 0, true)]
    public void A_building_counts_as_near_when_a_day_of_play_brings_what_it_lacks(int stage, int stageThere, bool isNear)
    {
        using var world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 10 });
        MergeStages.OnCook(DataManager.I, StringDataManager.I, ConstDataManager.I);
        var goal = Global.MergeHost.MergeChains.GetGoals(1)[0];
        var site = new MergeBaseElementData { UID = 1, ID = goal.lockedGoalElementID };
        site.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [100001000 + stage] });
        List<MergeBaseElementData> things = stageThere == 0 ? [site] : [site, new() { UID = 2, ID = 100001000 + stageThere }];
        var player = new PlayerView();
        player.SetInfo(new() { level = 10, mergeData = new() { currentEpisodeID = 1, mergeBaseElementDataList = things },
            lastEnergyFillTicks = world.Now.Ticks });
        Assert.Equal(isNear, new IslandProgress().IsAhead(player));
    }

    [Theory]
    [InlineData(45, 0)]
    [InlineData(47, 50)]
    [InlineData(47, 0, true)]
    public void An_attraction_is_named_to_players_who_may_reach_it_today(int level, int named, bool isOpen = false)
    {
        var record = new PlayerRecord { userID = "guest2", level = level, lastObtainedDailyBonusID = 1 };
        if (isOpen) record.openContentsDataList.Add(new());
        using var world = new RuleWorld().WithPlayer(record).With(new ContentsOpenData { ID = 1, openLevel = 50, isAttraction = true });
        var player = new PlayerView();
        player.SetInfo(record);
        Global.SetPlayer(player);
        Assert.Equal(named, DailyGreeting.TakeAttraction()?.openLevel ?? 0);
    }

    [Fact]
    public void Two_days_in_a_row_name_different_goals()
    {
        var (clock, told) = (new MovedClock(new(2027, 2, 3, 12, 0, 0)), new List<string>());
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60);
        visitor.LookAround();
        for (var day = 0; day < 4; day++, clock.Now = clock.Now.AddDays(1)) told.Add(DailyGreeting.TakeGoal()!.TextID);
        Assert.All(told.Zip(told.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.Equal(DailyGreeting.TakeGoal()!.TextID, DailyGreeting.TakeGoal()!.TextID);
    }

    /// <summary>Gifts of the animals could be named every time: new ones come each day, and the player takes them.</summary>
    [Fact]
    public void Visits_and_evenings_in_a_row_name_different_goals()
    {
        var (clock, told) = (new MovedClock(new(2027, 2, 3, 8, 0, 0)), new List<string>());
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60);
        visitor.LookAround();
        for (var day = 1; day <= 4; day++, clock.Now = clock.Now.AddHours(12))
        {
            Visitor.ChangeRecord(static record => record.mergeData!.mergeElementRewardInventoryData.mergeElementRewardDataList = [new(), new()]);
            Global.ChangeNotes(notes => notes.unpackedIslandGiftDay = -day);
            told.Add(DailyGreeting.TakeGoal()?.ToldID ?? $"{clock.Now}");
            clock.Now = clock.Now.AddHours(12);
            told.Add(DailyGreeting.TakeGoal(isBack: true)?.ToldID ?? $"{clock.Now}");
        }
        Assert.Contains("ahead.gifts", told);
        for (var i = 2; i < told.Count; i++) Assert.DoesNotContain(told[i], told[(i - 2)..i]);
    }

    /// <summary>In `Greet`, the player wins `levels` and `bingos`, and comes back after `days`.</summary>
    [Fact]
    public void The_greeting_sums_up_the_last_day_but_not_twice_in_the_same_words()
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60);
        visitor.LookAround();
        DailyHello.Take();
        string Greet(int days, int levels, int bingos = 0)
        {
            Visitor.ChangeRecord(record =>
            {
                record.level += levels;
                record.contests.bingoClearCount += bingos;
            });
            clock.Now = clock.Now.AddDays(days);
            Assert.Equal(DailyHello.Take(), DailyHello.Take());
            return Global.Notes!.hello is "greeting.levels" or "greeting.away" or "greeting.bingo" ? DailyHello.Take() : "";
        }

        Assert.Equal(["Yesterday: 8 levels!", "", "Yesterday: 9 levels!", "Yesterday: bingo!", "", "", "Back after 4 days!"],
            [Greet(1, 8), Greet(1, 12), Greet(1, 9), Greet(1, 9, 1), Greet(1, 2), Greet(2, 20), Greet(4, 0)]);
    }

    /// <summary>On a holiday the greeting names no goal.</summary>
    [Theory]
    [InlineData("2026-12-31 09:00", "New Year’s Eve!", "Stay up with us tonight! Fireworks over the fair!")]
    [InlineData("2027-01-01 09:00", "Happy New Year!", null)]
    public void The_greeting_names_a_holiday(string day, string hello, string? story)
    {
        var morning = DateTime.Parse(day, System.Globalization.CultureInfo.InvariantCulture);
        Visitor.PlayTwice(new(morning.AddDays(-1)), TimeSpan.FromDays(1), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(40, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
            visitor.LookAround();
        }, visitor =>
        {
            visitor.Enter();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            var said = visitor.World.Root.Find("hello")!.FindAll<Text>(false).ConvertAll(static text => text.Value);
            Assert.Equal(story is null ? [hello, StringDataManager.I.GetString("daily_bonus.waits")] : [hello, story], said);
            Assert.Empty(visitor.Errors);
        });
    }

    /// <summary>A touch on the sky adds a rocket. In the morning the new year is greeted again.</summary>
    [Fact]
    public void The_new_year_is_greeted_at_midnight_before_the_daily_bonus_opens()
    {
        var clock = new MovedClock(new(2026, 12, 31, 23, 58, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        clock.Now = clock.Now.AddMinutes(2);
        var hello = visitor.World.Root.Find("hello")!;
        visitor.Until(() => hello.IsActive);
        Assert.Equal(["Happy New Year!"], Read(hello));
        var sky = visitor.World.Root.Find<NewYearFireworks>()!.Node;
        var place = sky.Rect!.WorldPoint(new(0.4f, 0.9f));
        visitor.Tap(place);
        Assert.Contains(sky.Children.ToArray(), rocket => rocket.Active && Vector2.Distance(rocket.WorldPosition, place) < 1);
        for (var second = 0; second < 8; second++, visitor.Wait(1)) Assert.Equal((PopupID.None, false), (Visitor.Popup, UIManager.IsDimmerEnabled()));
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        Assert.False(hello.IsActive);
        visitor.Tap("claim");
        visitor.LookAround();
        clock.Now = clock.Now.AddHours(9);
        visitor.ComeIn();
        visitor.Until(() => visitor.World.Root.Find("hello") is { IsActive: true });
        Assert.Equal("Happy New Year!", Read(visitor.World.Root.Find("hello")!)[0]);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_new_year_is_greeted_after_a_level_played_at_midnight()
    {
        var clock = new MovedClock(new(2026, 12, 31, 23, 58, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
        visitor.StartLevel();
        clock.Now = clock.Now.AddMinutes(4);
        visitor.WinLevel(0);
        visitor.LeaveResult(goesHome: true);
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Until(() => visitor.World.Root.Find("hello") is { IsActive: true });
        Assert.Equal(["Happy New Year!"], Read(visitor.World.Root.Find("hello")!));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The greeting leads to the letter in the inbox.</summary>
    [Theory]
    [InlineData(2, false)]
    [InlineData(4, true)]
    public void A_letter_says_that_the_player_was_missed_after_some_days(int days, bool isMissed) =>
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(days), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(14, ContentsOpenType.DailyBonus);
            visitor.LookAround();
            DailyHello.Take();
        }, visitor =>
        {
            visitor.Enter();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            Assert.Equal(isMissed ? 2 : 0, CountLetters(Visitor.Player.Record));
            Assert.Equal(isMissed, visitor.World.Root.Find<UIDailyGreeting>()!.Named?.Progress is LetterProgress);
            if (!isMissed) return;
            visitor.Tap("hello");
            visitor.Until(() => visitor.World.Root.Find<UINewLobby>()!.GetFocusedPanelID() == PanelID.LobbyInbox);
            Assert.Empty(visitor.Errors);
        });

    /// <summary>The player closes the game before the fair opens, so the last visit there stays the same.</summary>
    [Fact]
    public void Letters_to_a_player_who_was_missed_come_once_however_often_the_game_starts()
    {
        using var world = new RuleWorld().WithPlayer(new() { level = 40, surplusLifeDataList = [] });
        RuleWorld.Record.lastLobbyUpdateTicks = world.Now.AddDays(-5).Ticks;
        for (var start = 0; start < 2; start++) new MissedYouEvent().OnTimePassed(RuleWorld.Record, new(world.Now, 40));
        Assert.Equal(2, CountLetters(RuleWorld.Record));
    }

    static int CountLetters(PlayerRecord record) =>
        record.FareInLetters.Inbox(record)?.Count(static letter => letter.source!.StartsWith("missed_you", StringComparison.Ordinal)) ?? 0;

    /// <summary>Instead of the letter, the greeting then names the daily bonus, which isn't taken yet.</summary>
    [Fact]
    public void The_greeting_stops_naming_a_letter_that_is_gone() =>
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(4), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(14, ContentsOpenType.DailyBonus);
            visitor.LookAround();
            DailyHello.Take();
        }, static visitor =>
        {
            visitor.Enter();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            var hello = visitor.World.Root.Find("hello")!;
            Assert.DoesNotContain(Waits, Read(hello));
            Visitor.ChangeRecord(static record => record.FareInLetters.Inbox(record)!.Clear());
            visitor.Wait(0.2f);
            Assert.Null(visitor.World.Root.Find<UIDailyGreeting>()!.Named);
            Assert.Equal(2, Read(hello).Count);
            Assert.Contains(Waits, Read(hello));
            Assert.Empty(visitor.Errors);
        });

    static string Waits => StringDataManager.I.GetString("daily_bonus.waits");
    static List<string> Read(Node hello) => hello.FindAll<Text>(false).ConvertAll(static text => text.Value);

    /// <summary>The daily bonus is taken in the morning, at `hour`. `words`:
    /// how the lines of the greeting begin after `hoursAway`; empty for no greeting.</summary>
    [Theory]
    [InlineData(9, 2, 0, "")]
    [InlineData(9, 4, 20, "Good afternoon!|+20|Your stalls are rested: ")]
    [InlineData(9, 10, 38, "Good evening!|+38|Your stalls are rested: ")]
    [InlineData(6, 5, 38, "Good morning!|+38|Your stalls are rested: ")]
    [InlineData(9, 10, 0, "Good evening!|The animals left you something!")]
    public void A_later_visit_on_the_same_day_is_greeted_with_news_of_the_island(int hour, int hoursAway, int energy, string words)
    {
        var clock = new MovedClock(new(2027, 1, 5, hour, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(10, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        clock.Now = clock.Now.AddHours(hoursAway);
        Visitor.ChangeRecord(record =>
        {
            record.lastEnergyFillTicks = clock.Now.Ticks;
            record.mergeData.mergeElementRewardInventoryData.mergeElementRewardDataList.Clear();
        });
        Global.TemporaryInfoManager.energyBack = energy;
        visitor.ComeIn();
        visitor.Wait(2);
        var hello = visitor.World.Root.Find("hello")!;
        Assert.Equal(words != "", hello.IsActive);
        if (words == "") return;
        var said = hello.FindAll<Text>(false).ConvertAll(static text => text.Value);
        Assert.All(words.Split('|'), line => Assert.Contains(said, text => text.StartsWith(line, StringComparison.Ordinal)));
        visitor.Tap("hello");
        visitor.Until(() => visitor.World.Root.Find<UILobbyMainPanel>()!.IsMergeMode());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void No_goal_is_named_three_times_without_progress_or_again_at_the_goodbye()
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60);
        visitor.LookAround();
        List<string> told = [];
        for (var day = 0; day < 20; day++, clock.Now = clock.Now.AddDays(1))
        {
            if (DailyGreeting.TakeGoal() is not { } goal) continue;
            told.Add(goal.ProgressKey);
            Assert.NotEqual(goal.Subject, GoalAhead.FindForGoodbye(Visitor.Player, DailyGreeting.SubjectsOfToday)!.Subject);
        }
        Assert.All(told.CountBy(static stand => stand), static stand => Assert.InRange(stand.Value, 1, 2));
    }

    /// <summary>Other goals are not named on two days in a row.</summary>
    [Fact]
    public void Half_done_tasks_are_named_again_on_their_last_day()
    {
        var clock = new MovedClock(new(2027, 2, 2, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.BasicMission, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
        {
            var task = record.basicMissionData!.currentMissionData!;
            task.progress = task.GetRow()!.missionGoalCount * 4 / 5;
        });
        clock.Now = clock.Now.AddDays(1);
        Global.ChangeNotes(static notes => (notes.toldGoal, notes.toldGoalDay) = ("ahead.missions", Calendar.Today));
        clock.Now = clock.Now.AddHours(20);
        Assert.EndsWith("\nToday is the last day for this prize!", DailyGreeting.TakeGoal()!.Text);
    }

    /// <summary>The greeting names the building. If the greeting has done so yesterday, a bubble at "Build" names the building instead.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_building_that_was_begun_is_named_once_on_a_new_day(bool wasNamedYesterday)
    {
        var building = "";
        Visitor.PlayTwice(new(new(2027, 2, 3, 12, 0, 0)), TimeSpan.FromDays(1), visitor =>
        {
            visitor.Enter();
            visitor.GoTo(20, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
            visitor.LookAround();
            Visitor.SetCoins(0);
            var goal = Global.MergeHost.MergeChains.GetGoals(1)[0];
            building = MergeTitles.GetMergeElementTitle(1, Global.MergeHost.MergeChains.GetGoalElementID(goal.lockedGoalElementID));
            Visitor.ChangeRecord(record =>
            {
                var site = record.mergeData!.GetMergeBaseElementData(goal.lockedGoalElementID)!;
                foreach (var id in goal.consumeElementIDs.SkipLast(1)) site.SubtractConsumeElementID(id);
            });
            Global.ChangeNotes(notes => notes.toldGoal = wasNamedYesterday ? GoalAhead.FindNearest(GoalAhead.FindAll(Visitor.Player), [])!.ToldID : "");
        }, visitor =>
        {
            visitor.Enter();
            var bubble = visitor.World.Root.Find<UIEnterMergeModeIcon>()!.Node.Child("bubble")!;
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
            // Only one bubble is open at a time.
            Assert.Single(visitor.World.Root.FindAll<UIBubble>(false));
            visitor.Tap("bonus");
            visitor.Tap("claim");
            visitor.LookAround();
            visitor.Until(() => bubble.Active);
            Assert.Equal(!wasNamedYesterday, visitor.World.Root.Find<UIDailyGreeting>()!.Named!.Text.Contains(building));
            Assert.Equal(wasNamedYesterday, bubble.FindAll<Text>(false).Exists(text => text.Value.Contains(building)));
            Assert.Empty(visitor.Errors);
        });
    }

    [Fact]
    public void On_the_second_morning_the_greeting_leads_to_the_gifts_of_the_animals() =>
        Visitor.PlayTwice(new(new(2027, 1, 4, 12, 0, 0)), TimeSpan.FromDays(1), static visitor =>
        {
            visitor.Enter();
            Visitor.SetCoins(0);
            visitor.GoTo(10, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
            visitor.LookAround();
        }, static visitor =>
        {
            visitor.Enter();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            Assert.Equal("The animals left you something!", visitor.World.Root.Find<UIDailyGreeting>()!.Named?.Text);
            visitor.Tap("hello");
            visitor.Until(() => visitor.World.Root.Find<UILobbyMainPanel>()!.IsMergeMode());
            Assert.Empty(visitor.Errors);
        });

    [Fact]
    public void The_bubble_about_presents_leads_to_the_island() =>
        Visitor.PlayTwice(new(new(2026, 12, 30, 12, 0, 0)), TimeSpan.FromDays(1), static visitor =>
        {
            visitor.Enter();
            visitor.GoTo(10, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
            visitor.LookAround();
        }, visitor =>
        {
            visitor.Enter();
            visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
            visitor.Press(Key.Escape);
            var bubble = visitor.World.Root.Find<UIEnterMergeModeIcon>()!.Node.Child("bubble")!;
            visitor.Until(() => bubble.IsActive && !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
            visitor.Tap(bubble);
            visitor.Until(() => visitor.World.Root.Find<UILobbyMainPanel>()!.IsMergeMode());
            Assert.Empty(visitor.Errors);
        });

    /// <summary>The island's bubble comes after a night, but not after a short break.</summary>
    [Fact]
    public void The_island_says_once_a_day_what_a_night_has_brought()
    {
        var clock = new MovedClock(new(2027, 1, 5, 20, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(10, ContentsOpenType.Merge, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        // After the greeting, the island has a bubble because there is energy.
        visitor.Until(() => Bubble().Active);
        visitor.Tap(new Vector2(20, 20));
        Node Bubble() => visitor.World.Root.Find<UIEnterMergeModeIcon>()!.Node.Child("bubble")!;
        void SetEnergy() => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "setEnergy 4" });
        SetEnergy();
        visitor.Wait(1);
        clock.Now = clock.Now.AddHours(12);
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Press(Key.Escape);
        visitor.Until(() => Bubble().Active);
        Assert.Equal((true, "+30"), (Bubble().Child("gift")!.Active, Bubble().Child("more")!.Find<Text>()!.Value));
        visitor.Until(static () => !UIFlyingIcon.IsAnyUnderWay && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.1f);
        Assert.Equal("34", visitor.World.Root.Find<UIIslandEnergy>()!.Node.Child("value")!.Require<Text>().Value);
        visitor.Tap(new Vector2(20, 20));
        Assert.False(Bubble().Active);
        visitor.LookAround();

        SetEnergy();
        clock.Now = clock.Now.AddHours(8);
        visitor.ComeIn();
        visitor.Wait(3);
        Assert.False(Bubble().Active);
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(17, "Stay up with us tonight! Fireworks over the fair!")]
    [InlineData(21, "Touch the sky, and a rocket goes up!")]
    public void A_later_visit_on_new_years_eve_is_told_of_the_fireworks(int hour, string story)
    {
        var clock = new MovedClock(new(2027, 12, 31, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(45, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        clock.Now = clock.Now.AddHours(hour - 12);
        visitor.ComeIn();
        visitor.Wait(3);
        Assert.Equal(["New Year’s Eve!", story], Read(visitor.World.Root.Find("hello")!));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData("2027-12-31 17:59", false)]
    [InlineData("2027-12-31 18:00", true)]
    [InlineData("2028-01-01 23:59", true)]
    [InlineData("2028-01-02 00:00", false)]
    public void Fireworks_go_from_new_years_eve_to_the_end_of_new_years_day(string now, bool areThere) =>
        Assert.Equal(areThere, DailyHello.HasFireworks(DateTime.Parse(now, System.Globalization.CultureInfo.InvariantCulture)));
}

using Fernwick;

namespace Game.Tests;

/// <summary>The popups that open when the player comes into the fair, their order, and when the next level comes first.</summary>
public sealed class ArrivalVisitTests
{
    /// <summary>The popup offers the prize once its gauge is full, or at once after a touch.
    /// A prize that is not taken must not delay the next task.</summary>
    [Theory]
    [InlineData(ContentsOpenType.SingleQuest, PopupID.SingleQuest)]
    [InlineData(ContentsOpenType.BasicMission, PopupID.BasicMissionOnGoing)]
    public void A_prize_that_is_not_taken_comes_by_itself_at_the_next_arrival(ContentsOpenType contents, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, contents);
        visitor.LookAround();
        PlayerRecord.MissionData MissionOf(PlayerRecord of) => contents switch
        {
            ContentsOpenType.SingleQuest => of.wish!,
            _ => of.basicMissionData.currentMissionData!,
        };
        var done = MissionOf(Visitor.Player.Record).UID;
        Visitor.Fulfil(MissionOf);
        visitor.ComeIn();
        visitor.Until(() => Visitor.Popup == popup);
        bool IsOffered() => PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<UIButton>(false)
            .Exists(static button => button.Node.Name is "claim" or "button");
        visitor.Wait(0.2f);
        Assert.False(IsOffered());
        visitor.Tap(new Vector2(540, 100));
        visitor.Wait(0.05f);
        Assert.True(IsOffered());
        Assert.Equal(done, MissionOf(Visitor.Player.Record).UID);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.ComeIn();
        visitor.Until(() => Visitor.Popup == PopupID.Reward || visitor.World.Root.Find<UIGains>(false) is not null);
        // The box of the wish names its giver, who says thanks. A few coins or some energy need no box: they are listed behind an icon.
        Assert.Equal(contents == ContentsOpenType.SingleQuest, Visitor.Popup == PopupID.Reward);
        string Read(string text) => visitor.World.Root.Find<UIReward>()!.Node.Find(text)!.Require<Text>().Value;
        if (Visitor.Popup == PopupID.Reward)
        {
            Assert.NotEqual(StringDataManager.I.GetString("common.reward_title"), Read("boxTitle"));
            Assert.NotEqual("", Read("words"));
        }
        else
        {
            var line = visitor.World.Root.Find<UIGains>(false)!.Node.FindAll<UIRewardIcon>(false).ConvertAll(static icon => icon.Item);
            Assert.Equal(Picture.Get(DataManager.I.FindContentsOpenData(contents)!.icon), line[0].Icon);
            Assert.StartsWith("+", Assert.Single(line.Skip(1)).Amount);
        }
        visitor.LookAround();
        Assert.DoesNotContain(popup, opened);
        Assert.True(MissionOf(Visitor.Player.Record) is var next && (next.isRewarded || next.UID != done));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_chest_behind_a_level_holds_all_rewards_when_the_player_comes_home()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.BasicMission, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        visitor.StartLevel();
        visitor.WinLevel(0);
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        Visitor.Fulfil(static record => record.wish!);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap(new Vector2(20, 20));
        visitor.Wait(1);
        visitor.Tap("home");
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        string Read(string text) => visitor.World.Root.Find<UIReward>()!.Node.Find(text)!.Require<Text>().Value;
        Assert.Equal(StringDataManager.I.GetString("milestone_reward.desc", 60), Read("boxTitle"));
        Assert.Contains(" + ", Read("words"));
        visitor.LookAround();
        Assert.Equal([PopupID.Reward], opened);
        Assert.True(Visitor.Player.Record.wish!.isRewarded);
        Assert.False(Visitor.Player.Record.basicMissionData.currentMissionData!.IsAchieved());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Both events bring coins here, so the coins name no giver.</summary>
    [Fact]
    public void A_shared_box_names_the_giver_of_each_reward()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.LookAround();
        using var box = new SharedBox();
        box.Add("Wish", "", new() { gold = 500, energy = 10 }, RewardBoxType.Fix);
        box.Add("Parade", "", new() { gold = 50, ticket = 1 }, RewardBoxType.Fix);
        box.Show();
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        Assert.Equal([(RewardIconType.Coin, ""), (RewardIconType.Ticket, "Parade"), (RewardIconType.Energy, "Wish")],
            visitor.World.Root.Find<UIReward>()!.Node.FindAll<UIRewardIcon>(false).Select(static icon => (icon.Item.Type, icon.Item.Place)));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_fulfilled_wish_names_what_else_is_open_today()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(42, ContentsOpenType.BasicMission, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        Visitor.Fulfil(static record => record.wish!);
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.SingleQuest);
        static string ReadElse() => PopupManager.I.GetCurrPopupData()!.Popup!.Node.Find("else")!.Require<Text>().Value;
        var promise = StringDataManager.I.GetString("daily_quest.writes");
        Assert.Equal(promise, ReadElse());
        visitor.Until(() => ReadElse() != promise);
        Assert.Contains(Visitor.Player.Record.basicMissionData.currentMissionData!.GetRow()!.GetDescription(), ReadElse());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_new_bingo_board_not_seen_yet_is_the_only_popup_after_the_next_win()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(42, ContentsOpenType.BasicMission, ContentsOpenType.Bingo);
        visitor.LookAround();
        visitor.StartLevel();
        visitor.WinLevel(0);
        Global.ChangeNotes(static notes =>
        {
            notes.showRefreshBingoMissionUID = Visitor.Player.BingoMissionData!.UID;
            notes.toldContents.Remove(ContentsOpenType.Bingo);
        });
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission);
        // The coins of the finished task were shown without a popup before.
        Assert.Equal([PopupID.BingoMission], opened);
        Assert.False(Visitor.Player.Record.basicMissionData.currentMissionData!.IsAchieved());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The second tap hits the button that leads to the fair, where the player already is.</summary>
    [Fact]
    public void Rewards_of_finished_tasks_open_no_popup_before_the_next_level()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(42, ContentsOpenType.Bingo, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        // Note that the player was called to the island today, because there is only one call a day.
        IslandNewsStep.NoteCall();
        visitor.StartLevel();
        visitor.WinLevel(0);
        Visitor.Fulfil(static record => record.bingoMissionData!.GetPlayingMissionData()!);
        Visitor.Fulfil(static record => record.wish!);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Wait(2);
        visitor.Tap("powerUps");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby && UIManager.IsDimmerEnabled());
        visitor.Tap(visitor.Find("toFair")!);
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Equal([PopupID.PrePlay], opened);
        Assert.True(Visitor.Player.Record.wish!.isRewarded);
        Assert.Empty(Visitor.Player.BingoMissionData!.FindDoneCells());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Rewards of the season, the parade, the week and the wish need no choice.</summary>
    [Fact]
    public void The_chest_holds_all_rewards_of_a_win_and_the_next_level_follows_within_seconds()
    {
        const int HardLevel = 40;
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 12, 15, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(HardLevel, ContentsOpenType.SeasonEvent3, ContentsOpenType.NeverEndingParade, ContentsOpenType.BasicMission,
            ContentsOpenType.SingleQuest);
        visitor.LookAround();
        // The first reward of each kind on a day has a popup of its own.
        for (var i = 0; i < 3; i++)
        {
            FulfilAll();
            visitor.ComeIn();
            visitor.LookAround();
        }
        // After a popup, the next few arrivals lead straight to the level. Come in until popups can open again.
        for (var i = 0; i < 4; i++)
        {
            visitor.ComeIn();
            visitor.LookAround();
        }
        visitor.StartLevel();
        visitor.WinLevel(0);
        FulfilAll();
        Visitor.Fulfil(static record => record.wish!);
        visitor.Wait(2);
        visitor.Tap("powerUps");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        var start = visitor.World.Clock.Now;
        for (var frame = 0; Visitor.Popup != PopupID.PrePlay && frame < 1000; frame++)
        {
            if (frame % 24 == 0)
                visitor.Tap(Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled()
                    ? visitor.Find("play")!.Rect!.WorldBox.Center : visitor.World.Screen.Size / 2);
            visitor.Wait(1 / 60f);
        }
        Assert.Equal([PopupID.Reward, PopupID.PrePlay], opened);
        Assert.InRange(visitor.World.Clock.Now - start, 0, 5.5);
        Assert.False(ParadeRules.HasEarnedWagon(Visitor.Player));
        Assert.False(Visitor.Player.SeasonDataList[0].HasPrize());
        Assert.True(Visitor.Player.Record.wish!.isRewarded);
        Assert.Empty(visitor.Errors);

        static void FulfilAll()
        {
            Visitor.Fulfil(static record => record.paradeMission!);
            Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
            Visitor.Fulfil(static record => record.seasonDataList[0].GetCurrentMissionData()!);
        }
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
            Assert.InRange(seen.Intersect(news).Count(), 0, 1);
            told.UnionWith(seen);
        }
        Assert.Empty(news.Except(told));
        Assert.Empty(news.Intersect(crossed));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>After a week the league is over, all other events have begun anew, and a new season greets. Players of the last league join the next
    /// one with their first win. Between two levels, only reward boxes may open beside one other popup.</summary>
    [Fact]
    public void If_many_popups_are_due_each_one_opens_at_an_arrival_of_its_own()
    {
        const int Levels = 26, LevelsInHaste = 3;
        PopupID[] due = [PopupID.ForestLeagueResult, PopupID.DailyBonus, PopupID.SeasonEvent1,
            PopupID.PonyRacePlay, PopupID.AllStarArenaStart, PopupID.GrandCarnival, PopupID.BingoMission, PopupID.NeverEndingParade];
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 120);
        visitor.LookAround();
        Global.ChangeNotes(static notes => notes.hasSeenGrandCarnivalGuide = true);
        visitor.Open("league", PopupID.ForestLeagueStart);
        visitor.Tap("join");
        visitor.GiveName("Clover");
        visitor.LookAround();
        visitor.WinLevels(1);
        visitor.LookAround();
        visitor.StartLevel();
        visitor.Clock.Now += TimeSpan.FromDays(7);
        List<PopupID> opened = [], told = [];
        visitor.Opened += opened.Add;
        for (var level = 0; level < Levels; level++)
        {
            visitor.WinLevel(0);
            opened.Clear();
            visitor.Tap(new Vector2(20, 20));
            visitor.Wait(1);
            visitor.Tap(level < LevelsInHaste ? "next" : "home");
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            visitor.LookAround(PopupID.PrePlay);
            // A player who has closed a popup stays at the fair. Players who never take power-ups along are in the level already.
            if (Visitor.Popup == PopupID.None && !IsPlaying()) visitor.Tap("play");
            visitor.Until(() => Visitor.Popup == PopupID.PrePlay || IsPlaying());
            // Rewards, tips and the sale of last season's picture don't count.
            opened.RemoveAll(static popup => popup is PopupID.Reward or PopupID.RewardTooltip or PopupID.MsgModeless or PopupID.PrePlay
                or PopupID.SeasonPackage);
            Assert.True(opened.Count <= 1, string.Join(' ', opened));
            told.AddRange(opened);
            if (!IsPlaying()) visitor.Tap("play");
            visitor.Until(IsPlaying);
        }
        // The result of the league is shown first.
        Assert.Equal(due[0], told[0]);
        Assert.Empty(due.Except(told));
        Assert.Empty(visitor.Errors);

        bool IsPlaying() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play;
    }

    /// <summary>New wagons of a carnival that the player knows only open when the player returns to the fair by choice.</summary>
    [Fact]
    public void New_wagons_do_not_open_between_two_levels()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(61, ContentsOpenType.GrandCarnival);
        visitor.LookAround();
        Assert.Contains(ContentsOpenType.GrandCarnival, Global.Notes!.toldContents);
        visitor.StartLevel();
        Global.ChangeNotes(static notes => notes.showRefreshGrandCarnivalUID = Visitor.Player.GrandCarnivalPlayData!.UID);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        for (var level = 62; level < 67; level++)
        {
            visitor.WinLevel(0);
            visitor.Tap(new Vector2(20, 20));
            visitor.Tap("next");
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            visitor.LookAround(PopupID.PrePlay);
            if (Visitor.Popup == PopupID.PrePlay) visitor.Tap("play");
            visitor.Until(() => visitor.Level is { State: InGameState.Play, StartInfo: var start } && start.releaseLevel == level);
        }
        Assert.DoesNotContain(PopupID.GrandCarnival, opened);
        visitor.WinLevel(0);
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.LookAround(PopupID.GrandCarnival);
        Assert.Equal(PopupID.GrandCarnival, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>`isAtWagons`: true if the player comes out of a carnival level, so that its wagons open first.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void An_offer_opens_unless_the_player_has_just_closed_the_wagons(bool isAtWagons)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(61, ContentsOpenType.LobbyDealPackage, ContentsOpenType.GrandCarnival);
        visitor.LookAround(PopupID.GrandCarnival);
        visitor.LookAround();
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        Global.ChangeNotes(notes => notes.lastPlayedLevelCategoryID = isAtWagons ? LevelCategory.GrandCarnival : LevelCategory.Main);
        Global.TemporaryInfoManager.isBack = true;
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal((isAtWagons, !isAtWagons), (opened.Contains(PopupID.GrandCarnival), opened.Contains(PopupID.ShopItemPackageDetail)));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The invitation comes after one of the next wins. `isLost`:
    /// false if the player has gone to the fair, and was asked there whether to end the game.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_invitation_comes_after_a_lost_level_or_when_the_player_has_chosen_the_fair(bool isLost)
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
        for (var level = 0; level < 2; level++)
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.LeaveResult(goesHome: true);
        }
        Assert.Contains(PopupID.BingoMission, opened);
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(ContentsOpenType.SingleQuest)]
    [InlineData(ContentsOpenType.BasicMission)]
    [InlineData(ContentsOpenType.NeverEndingParade)]
    public void A_reward_comes_once_and_before_the_bingo_that_the_same_win_has_opened(ContentsOpenType contents)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.Bingo) - 1, ContentsOpenType.Bingo, contents);
        // After a popup, the next few arrivals lead straight to the level. Come in until popups can open again.
        for (var i = 0; i < 4; i++)
        {
            visitor.LookAround();
            visitor.ComeIn();
        }
        visitor.StartLevel();
        visitor.WinLevel(0);
        Visitor.Fulfil(record => contents switch
        {
            ContentsOpenType.SingleQuest => record.wish!,
            ContentsOpenType.BasicMission => record.basicMissionData.currentMissionData!,
            _ => record.paradeMission!,
        });
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission);
        // The reward was shown without a popup.
        Assert.Equal([PopupID.BingoMission], opened);
        visitor.LookAround();
        visitor.ComeIn();
        visitor.LookAround();
        Assert.DoesNotContain(PopupID.Reward, opened);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>After later wins, the next level begins without an invitation.</summary>
    [Fact]
    public void A_league_that_a_win_opens_invites_once_before_the_next_level()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.ForestLeague) - 1, ContentsOpenType.ForestLeague);
        // Mark the chest on the way as opened.
        Visitor.ChangeRecord(static record => record.lastRewardedLevelMilestone = 20);
        foreach (var isFirst in (bool[])[true, false, false])
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.Tap("next");
            TouchOnInHaste(visitor);
            Assert.Equal(isFirst, Visitor.Popup == PopupID.ForestLeagueStart);
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The tap isn't lost, and doesn't answer the popup either.</summary>
    [Fact]
    public void A_tap_on_the_level_while_a_popup_opens_leads_there_after_the_popup()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.Bingo);
        var play = visitor.Find("play")!;
        visitor.Until(static () => Visitor.Popup == PopupID.BingoMission);
        visitor.Tap(play);
        visitor.Wait(1);
        // Wait for the bubble that the popup opens by itself.
        visitor.Until(static () => Visitor.Popup == PopupID.RewardTooltip && !UIManager.IsDimmerEnabled());
        visitor.Wait(0.5f);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player taps when the icon of the contest or event has appeared, but its popup hasn't.</summary>
    [Theory]
    [InlineData(ContentsOpenType.ForestLeague, PopupID.ForestLeagueStart)]
    [InlineData(ContentsOpenType.PonyRace, PopupID.PonyRacePlay)]
    [InlineData(ContentsOpenType.GrandCarnival, PopupID.GrandCarnival)]
    [InlineData(ContentsOpenType.NeverEndingParade, PopupID.NeverEndingParade)]
    [InlineData(ContentsOpenType.SeasonEvent3, PopupID.SeasonEvent1)]
    public void An_invitation_waits_for_another_arrival_when_the_player_taps_the_level_first(ContentsOpenType contents, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 12, 16, 12, 0, 0)));
        visitor.Enter();
        List<PopupID> opened = [];
        visitor.GoTo(60, contents);
        visitor.Opened += opened.Add;
        visitor.Until(() => visitor.World.Root.FindAll<AUILobbyIcon>(false)
            .Exists(static icon => icon.Node.Find("swinging")?.Scale.X is > 0 and < 1 and not (UILobbySign.LargeSize or UILobbySign.SmallSize)));
        visitor.Tap(visitor.Find("play")!);
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.DoesNotContain(popup, opened);
        visitor.Press(Key.Escape);
        visitor.LookAround();
        visitor.ComeIn();
        visitor.Until(() => Visitor.Popup == popup);
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(ContentsOpenType.ForestLeague, PopupID.ForestLeagueStart)]
    [InlineData(ContentsOpenType.PonyRace, PopupID.PonyRacePlay)]
    [InlineData(ContentsOpenType.BasicMission, PopupID.BasicMissionPlay)]
    [InlineData(ContentsOpenType.SingleQuest, PopupID.SingleQuest)]
    public void An_invitation_stays_open_when_a_tap_misses_its_button(ContentsOpenType contents, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 12, 16, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(60, contents);
        visitor.Until(() => Visitor.Popup == popup);
        for (var i = 0; i < 3; i++)
        {
            visitor.Wait(0.5f);
            visitor.Tap(visitor.World.Screen.Size * new Vector2(0.5f, 0.46f));
        }
        visitor.Wait(0.5f);
        Assert.Equal(popup, Visitor.Popup);
        visitor.Tap(visitor.World.Screen.Size - new Vector2(20));
        visitor.Wait(0.5f);
        Assert.Equal(popup, Visitor.Popup);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A season may have begun on this day, and would greet the player without the tap.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(4)]
    public void A_tap_while_coins_are_counted_leads_to_the_next_level_without_a_popup(int month)
    {
        var clock = new MovedClock(new(2027, month, 5, 21, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(36, ContentsOpenType.DailyBonus, ContentsOpenType.SingleQuest, ContentsOpenType.SeasonPackage);
        Global.ChangeNotes(static notes => notes.toldContents.Add(ContentsOpenType.SeasonPackage));
        visitor.StartLevel();
        clock.Now = clock.Now.AddHours(4);
        visitor.WinLevel(0);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap("next");
        TouchOnInHaste(visitor);
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        Assert.Empty(opened);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Touches the screen while the fair lists what the level has brought.</summary>
    static void TouchOnInHaste(Visitor visitor)
    {
        visitor.Until(() => Visitor.Page == PageID.NewLobby && visitor.World.Root.Find<UIGains>(false) is not null);
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.Until(() => Visitor.Popup != PopupID.None || Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
    }
}

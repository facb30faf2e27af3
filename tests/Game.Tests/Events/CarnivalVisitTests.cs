using Fernwick;

namespace Game.Tests;

/// <summary>The carnival as a player meets it: wagon after wagon, and new ones on Monday.</summary>
public sealed class CarnivalVisitTests
{
    readonly MovedClock _calendar = new(new(2027, 4, 7, 12, 0, 0));

    Visitor VisitAt(int level)
    {
        var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        // Players past the last level have already read that there are no more levels.
        Global.ChangeNotes(notes => notes.endToldAtLevel = level);
        Visitor.ChangeRecord(HaveTime);
        visitor.GoTo(level, ContentsOpenType.GrandCarnival);
        ReadGuide(visitor);
        return visitor;
    }

    /// <summary>Sets many wins in the last days, which makes the wagons long.</summary>
    static void HaveTime(PlayerRecord record) => record.paradeWinCount = record.lastParadeWinCount = 45;

    static void ReadGuide(Visitor visitor)
    {
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalGuide);
        visitor.Tap("ok");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
    }

    static GrandCarnivalPlayData Run => Visitor.Player.GrandCarnivalPlayData!;

    static void Play(Visitor visitor, ResultID result)
    {
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        // After a win the player goes on to the next card.
        Global.TemporaryInfoManager.wayOn = result == ResultID.Clear ? WayOn.Card : WayOn.Stay;
        visitor.PlayThrough(result);
    }

    /// <summary>No popup opens between the levels. The wagons only open for the present at the end,
    /// and from there the next level begins without a card.</summary>
    [Fact]
    public void A_won_level_leads_straight_to_the_next_one_of_its_wagon()
    {
        using var visitor = VisitAt(60);
        visitor.Tap("levels");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        visitor.Tap("play");
        var levels = Run.stageDataList[0].levelDataList.Count;
        Assert.True(levels > 1);
        for (var level = 1; level <= levels; level++)
        {
            Begin(1, level);
            Win("next");
        }
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        visitor.Wait(3);
        visitor.Tap(visitor.World.Root.FindAll<UIGrandCarnivalStageListUnit>().First(static wagon => wagon.IsOpen).Node.Find("play")!);
        Begin(2, 1);
        Win("home");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        visitor.Wait(2);
        Assert.Equal((PopupID.GrandCarnival, 0), (Visitor.Popup, Visitor.Player.RemainObtainedCoin));
        Assert.Empty(visitor.Errors);

        void Begin(int stage, int level) => visitor.Until(() =>
        {
            Assert.True(level == 1 || Visitor.Popup == PopupID.None, $"{Visitor.Popup} stands before level {level}");
            return Visitor.Page == PageID.InGame && visitor.Level is { State: InGameState.Play, StartInfo: var info }
                && (info.categoryStage, info.categoryLevel) == (stage, level);
        });

        void Win(string button)
        {
            visitor.WinLevel(0);
            visitor.Tap(new Vector2(20, 20));
            visitor.Until(() => visitor.Find(button) is not null);
            visitor.Tap(button);
        }
    }

    [Fact]
    public void Without_a_ticket_for_the_next_level_the_wagons_open()
    {
        using var visitor = VisitAt(60);
        visitor.Tap("levels");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        Visitor.ChangeRecord(static record => (record.purchasedUserAssetData.ticket, record.rewardedUserAssetData.ticket) = (0, 0));
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        visitor.Wait(2);
        Assert.Equal((PopupID.GrandCarnival, 2), (Visitor.Popup, Run.currLevel));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_wagon_is_played_level_by_level_and_its_last_one_brings_a_present()
    {
        using var visitor = VisitAt(60);
        visitor.Press(Key.Return);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        Assert.False(PageManager.I.GetCurrPageData()!.Popups[0].IsHidden, "The level is offered in front of its wagons.");
        var card = visitor.World.Root.Find<UIGrandCarnivalPrePlay>()!.Node;
        foreach (var beside in (string[])["skill", "reward"])
            Assert.False(card.Find(beside)!.Rect!.WorldBox.Overlaps(card.Find("goals")!.Rect!.WorldBox), $"{beside} lies over the goals.");
        for (var left = Run.stageDataList[0].levelDataList.Count; left > 0; left--) Play(visitor, ResultID.Clear);
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        Assert.Equal((2, 1, 0), (Run.currStage, Run.currLevel, Run.remainObtainedStar));
        // The won wagon has left, and one of the carts behind the engine has a rider.
        visitor.Wait(2);
        Assert.Equal([2, 3, 4, 5], visitor.World.Root.FindAll<UIGrandCarnivalStageListUnit>().Select(static wagon => wagon.Stage));
        var carts = visitor.World.Root.Find<UIGrandCarnival>()!.Node.Find("carts")!.Children.ToArray();
        Assert.Equal(1, carts.Count(static cart => cart.Child("open")!.Active));
        Assert.Equal(5, Visitor.Player.GetTicket());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_counter_shows_all_tickets_even_above_the_limit()
    {
        using var visitor = VisitAt(60);
        Visitor.ChangeRecord(static record => (record.purchasedUserAssetData.ticket, record.rewardedUserAssetData.ticket) = (5, 3));
        visitor.Wait(0.1f);
        Assert.Equal(8, Visitor.Counted(CurrencyType.Ticket));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Unlimited_tickets_show_their_time_and_a_lost_level_costs_none()
    {
        using var visitor = VisitAt(60);
        Visitor.ChangeRecord(static record => record.AddTimeBasedItem(TimeBasedItemType.Ticket, 1800));
        visitor.Wait(0.1f);
        Assert.Contains("30m", TopBar.I.UITopBar!.GetItem(CurrencyType.Ticket)!.Node.FindAll<Text>(false).Select(static text => text.Value));
        visitor.Press(Key.Return);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Page == PageID.InGame && Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        visitor.Wait(3);
        visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalLevelFail);
        var kept = visitor.Find("keptLife")!;
        Assert.Equal(("rewards/unlimited_tickets", "lose.no_ticket"), (kept.Find<Image>()!.Picture!.Path, kept.Find<Text>()!.Key));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_prize_of_the_last_wagon_is_visible_from_the_beginning()
    {
        using var visitor = VisitAt(60);
        var prize = DataManager.I.GetRewardData(Run.stageDataList[^1].levelDataList[^1].rewardID)!;
        Assert.Equal(RewardItems.GetRewardIconResultList(prize),
            visitor.Find("prize")!.FindAll<UIRewardIcon>().Select(static icon => icon.Item));
    }

    [Fact]
    public void A_closed_wagon_shows_the_presents_of_its_levels()
    {
        using var visitor = VisitAt(60);
        var wagon = visitor.World.Root.FindAll<UIGrandCarnivalStageListUnit>().Last();
        var presents = Run.stageDataList[^1].levelDataList
            .Select(static level => DataManager.I.GetRewardData(level.rewardID)).OfType<GameRewardData>();
        Assert.Equal(presents.SelectMany(static present => RewardItems.GetRewardIconResultList(present)),
            wagon.Node.FindAll<UIRewardIcon>(false).Select(static icon => icon.Item));
    }

    /// <summary>`carrying`: the next level that has a present.</summary>
    [Theory]
    [InlineData(1, 4)]
    [InlineData(5, 8)]
    public void The_open_wagon_shows_the_content_of_its_next_present(int level, int carrying)
    {
        using var visitor = VisitAt(60);
        (Run.currStage, Run.currLevel) = (5, level);
        visitor.World.Root.Find<UIGrandCarnivalStageList>()!.SetInfo(Run, false);
        Assert.Equal(RewardItems.GetRewardIconResultList(DataManager.I.GetRewardData(Run.stageDataList[^1].levelDataList[carrying - 1].rewardID)!),
            visitor.World.Root.FindAll<UIGrandCarnivalStageListUnit>().First(static wagon => wagon.IsOpen).Node
                .FindAll<UIGrandCarnivalLevel>().SelectMany(static widget => widget.Node.FindAll<UIRewardIcon>()).Select(static icon => icon.Item));
    }

    [Fact]
    public void A_long_wagon_pays_halfway_once_and_goes_on_to_the_present_at_its_end()
    {
        using var visitor = VisitAt(60);
        Visitor.ChangeRecord(static record => (record.grandCarnivalPlayData!.currStage, record.grandCarnivalPlayData.currLevel) = (5, 3));
        var darts = Visitor.Player.GetBoosterCount(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        visitor.Tap("carnival");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        Assert.Equal([4, 8], Presents());
        visitor.Tap("levels");
        Play(visitor, ResultID.Clear);
        Play(visitor, ResultID.Clear);
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        Assert.Equal([8], Presents());
        Play(visitor, ResultID.Clear);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        Assert.Equal((6, darts + 2), (Run.currLevel, Visitor.Player.GetBoosterCount(1)));
        Assert.Empty(visitor.Errors);

        IEnumerable<int> Presents() => visitor.World.Root.FindAll<UIGrandCarnivalStageListUnit>().First(static wagon => wagon.IsOpen).Node
            .FindAll<UIGrandCarnivalLevel>().Where(static level => level.HasPresent).Select(static level => level.Level);
    }

    [Fact]
    public void The_skill_shown_at_a_wagon_works_in_its_levels()
    {
        using var visitor = VisitAt(60);
        Assert.Equal([2, 0, 0, 0, 0], visitor.World.Root.FindAll<UIGrandCarnivalStageListUnit>(false)
            .Select(static wagon => wagon.Node.FindAll<UISkillBox>(false).Count()));
        Run.currStage = 3;
        PrePlay.ShowGrandCarnivalPrePlay();
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay && !UIManager.IsDimmerEnabled());
        visitor.Tap("play");
        visitor.Until(() => visitor.World.Find<InGameManager>() is { State: InGameState.Play });
        Assert.Equal(2, visitor.Level.SkillManager.Skill!.SkillData.ID);
        // The skill strikes before the first move. Then the board fills up again.
        var moves = visitor.Level.GoalManager.MoveCount;
        visitor.Until(() => visitor.Level is { SkillManager.Skill: { SkillUsedElapsedMove: 0, CurrSkillPoint: 0 }, Logic.IsAtRest: true });
        Assert.Equal((moves, false), (visitor.Level.GoalManager.MoveCount, visitor.Level.Board.IsSpawnLockedBy(SpawnLockID.FirstLock)));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>There are few hard levels to choose from, as newcomers have won few.</summary>
    [Fact]
    public void Newcomers_find_a_hard_level_at_the_end_of_the_second_and_third_wagon()
    {
        using var visitor = VisitAt(50);
        Assert.All(Run.stageDataList[1..3], static stage =>
            Assert.Equal(2, DataManager.I.GetTryDifficultySequenceData(1, stage.levelDataList[^1].releaseLevel)!.targetTryCount));
    }

    [Fact]
    public void Hard_levels_of_the_carnival_are_not_called_hard()
    {
        using var visitor = VisitAt(60);
        (Run.currStage, Run.currLevel) = (3, 2);
        PrePlay.ShowGrandCarnivalPrePlay();
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay && !UIManager.IsDimmerEnabled());
        Assert.DoesNotContain(visitor.World.Root.Find<UIGrandCarnivalPrePlay>()!.Node.FindAll<Text>(false),
            static text => text.Key is "level.hard" or "level.very_hard");
    }

    /// <summary>The player has won a carnival on another computer, so the notes of this one don't say that the rules were shown.</summary>
    [Fact]
    public void The_rules_are_not_shown_after_a_won_carnival()
    {
        using var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        Visitor.ChangeRecord(static record => record.contests.grandCarnivalClearCount = 1);
        visitor.GoTo(60, ContentsOpenType.GrandCarnival);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        Assert.Equal(PopupID.GrandCarnival, Visitor.Popup);
    }

    /// <summary>Other popups open after the last level of the wagon.</summary>
    [Fact]
    public void No_other_popups_open_between_two_levels_of_a_wagon()
    {
        using var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        Visitor.ChangeRecord(HaveTime);
        // The daily bonus opens first, so the fair tasks are due at the next arrival.
        visitor.GoTo(60);
        visitor.LookAround();
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap("carnival");
        ReadGuide(visitor);
        visitor.Tap("levels");
        for (var left = Run.stageDataList[0].levelDataList.Count; left > 0; left--)
        {
            Assert.DoesNotContain(opened, IsOther);
            Global.ChangeNotes(static notes => notes.showRefreshWishUID = Visitor.Player.Wish!.UID);
            Play(visitor, ResultID.Clear);
        }
        visitor.LookAround();
        Assert.Contains(opened, IsOther);
        Assert.Empty(visitor.Errors);

        static bool IsOther(PopupID popup) =>
            popup is not (PopupID.GrandCarnival or PopupID.GrandCarnivalGuide or PopupID.GrandCarnivalPrePlay or PopupID.Reward);
    }

    /// <summary>Players who go on from wagon to wagon don't come into the fair. All prizes come in one popup.</summary>
    [Fact]
    public void Finished_tasks_are_paid_and_replaced_at_the_wagons()
    {
        using var visitor = new Visitor(clock: _calendar);
        visitor.Enter();
        Visitor.ChangeRecord(HaveTime);
        visitor.GoTo(60);
        visitor.LookAround();
        visitor.Tap("carnival");
        ReadGuide(visitor);
        var tasks = Visitor.Player.BasicMissionData;
        Visitor.ChangeRecord(static record => record.bingoMissionData!.playingMissionCoord = new(0, 0));
        Visitor.Fulfil(static record => record.bingoMissionData!.GetPlayingMissionData()!);
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        Visitor.Fulfil(static record => record.wish!);
        Assert.Equal(0, tasks.currentSequence);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap("levels");
        Play(visitor, ResultID.Clear);
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        Assert.Equal([PopupID.GrandCarnivalPrePlay, PopupID.GrandCarnival, PopupID.Reward, PopupID.GrandCarnivalPrePlay], opened);
        Assert.Equal((1, false), (Visitor.Player.BasicMissionData.currentSequence, Visitor.Player.BasicMissionData.currentMissionData!.IsAchieved()));
        Assert.True(Visitor.Player.Wish!.isRewarded);

        var bingo = Visitor.Player.BingoMissionData!;
        Assert.True(bingo.HasPlayingMission());
        Assert.True(bingo.GetMissionData(new(0, 0))!.isRewarded);
        // The board also pays squares that weren't chosen, and keeps the chosen one.
        var chosen = bingo.playingMissionCoord;
        var other = new Coord(3, chosen.y == 3 ? 2 : 3);
        Visitor.Fulfil(record => record.bingoMissionData!.GetMissionData(other)!);
        PopupManager.I.Pop(PopupID.GrandCarnivalPrePlay);
        visitor.Press(Key.Escape);
        visitor.LookAround();
        visitor.Tap("bingo");
        visitor.Until(() => Visitor.Player.BingoMissionData!.GetMissionData(other)!.isRewarded);
        Assert.Equal(chosen, Visitor.Player.BingoMissionData!.playingMissionCoord);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void After_the_last_level_new_wagons_follow_as_soon_as_all_are_won()
    {
        using var visitor = VisitAt(9999);
        Visitor.ChangeRecord(static record =>
        {
            var run = record.grandCarnivalPlayData!;
            run.currStage = run.stageDataList[^1].stage;
            run.currLevel = run.stageDataList[^1].levelDataList.Count;
        });
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        visitor.Tap("carnival");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        visitor.Tap("levels");
        Play(visitor, ResultID.Clear);
        visitor.TakeReward();
        visitor.Until(() => Visitor.Popup == PopupID.GrandCarnival && visitor.Find("ok") is not null);
        Assert.Equal((2u, 1, 1), (Run.UID, Run.currStage, Run.currLevel));
        visitor.Tap("ok");
        visitor.Until(static () => Visitor.Popup == PopupID.MsgModeless && !UIManager.IsDimmerEnabled());
        Assert.Equal(StringDataManager.I.GetString("carnival.leave_tonight"), visitor.World.Root.Find<UIMsgModeless>()!.Node.Find<Text>()!.Value);
        visitor.Tap("levels");
        Play(visitor, ResultID.Clear);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        Assert.True(Run.hasSmallPresents);

        // On the next day the wagons are replaced while the player looks at them.
        visitor.Press(Key.Escape);
        _calendar.Now = _calendar.Now.AddDays(1);
        visitor.Until(static () => Run.UID == 3 && Visitor.Popup == PopupID.MsgModeless && !UIManager.IsDimmerEnabled());
        Assert.Equal((false, 1, 1), (Run.hasSmallPresents, Run.currStage, Run.currLevel));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Coins_of_a_level_arrive_at_its_wagon()
    {
        using var visitor = VisitAt(60);
        visitor.Tap("levels");
        Play(visitor, ResultID.Clear);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival);
        Assert.True(Visitor.Player.RemainObtainedCoin > 0, "Nothing was handed over in the fair.");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        Assert.Equal((0, 2), (Visitor.Player.RemainObtainedCoin, Run.currLevel));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(PanelID.LobbyMain)]
    [InlineData(PanelID.LobbyMap)]
    public void After_the_last_level_the_play_button_offers_the_next_carnival_level(PanelID panel)
    {
        using var visitor = VisitAt(9999);
        visitor.Press(Key.Escape);
        visitor.LookAround();
        visitor.World.Root.Find<UINewLobby>()!.MovePanelWithFocus(panel);
        visitor.Wait(1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        visitor.Press(Key.Escape);
        visitor.Wait(1);
        Assert.Equal((PopupID.None, panel), (Visitor.Popup, visitor.World.Root.Find<UINewLobby>()!.GetFocusedPanelID()));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_lost_level_costs_a_ticket_and_leads_back_to_the_wagons()
    {
        using var visitor = VisitAt(60);
        visitor.Tap("levels");
        Play(visitor, ResultID.Fail);
        visitor.Until(static () =>
        {
            Assert.False(Visitor.Page == PageID.NewLobby && Visitor.Popup == PopupID.None, "The fair was seen on the way.");
            return Visitor.Popup == PopupID.GrandCarnival;
        });
        visitor.Wait(2);
        Assert.Equal((PopupID.GrandCarnival, 1, 4), (Visitor.Popup, Run.currLevel, Visitor.Player.GetTicket()));
        visitor.Press(Key.Escape);
        visitor.Wait(3);
        Assert.False(PopupManager.I.Contains(PopupID.GrandCarnival), "Closing the wagons leads to the fair.");
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Wagons_are_replaced_on_monday_even_while_the_player_looks_or_plays()
    {
        using var visitor = VisitAt(60);
        _calendar.Now = new(2027, 4, 12, 8, 0, 0);
        visitor.Until(static () => Run.UID == 2 && !UIManager.IsDimmerEnabled());

        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        _calendar.Now = _calendar.Now.AddDays(7);
        Play(visitor, ResultID.Clear);
        // The old wagons had prizes left, so the new ones go on at the same place. A bubble says so.
        visitor.Until(static () => Run.UID == 3 && Visitor.Popup == PopupID.MsgModeless && !UIManager.IsDimmerEnabled());
        Assert.Equal(StringDataManager.I.GetString("carnival.goes_on"), visitor.World.Root.Find<UIMsgModeless>()!.Node.Find<Text>()!.Value);
        Assert.Equal((1, 2, 0), (Run.currStage, Run.currLevel, Run.remainObtainedStar));
        Assert.True(Visitor.Player.GetCoin() > 0);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>While the list is open, only the ticket counter is shown, because tickets fly there.</summary>
    [Fact]
    public void The_ticket_counter_opens_the_list_of_tickets_without_room()
    {
        using var visitor = VisitAt(60);
        visitor.Tap("ticket");
        visitor.Until(static () => Visitor.Popup == PopupID.TicketsInbox);
        Assert.Equal((true, false), Counters());
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival);
        Assert.Equal((true, true), Counters());

        // While tickets are unlimited, a text in the list says so.
        Visitor.ChangeRecord(static record => record.AddTimeBasedItem(TimeBasedItemType.Ticket, 300));
        visitor.Tap("ticket");
        visitor.Until(static () => Visitor.Popup == PopupID.TicketsInbox);
        Assert.Contains(StringDataManager.I.GetString("inbox.tickets_free"),
            visitor.World.Root.Find<UITicketsInbox>()!.Node.FindAll<Text>(false).Select(static text => text.Value));
        Assert.Empty(visitor.Errors);

        static (bool Tickets, bool Coins) Counters() => (TopBar.I.UITopBar!.GetItem(CurrencyType.Ticket) is not null,
            TopBar.I.UITopBar.GetItem(CurrencyType.Coin) is not null);
    }

    [Fact]
    public void Without_tickets_a_refill_is_offered_and_leads_into_the_level()
    {
        using var visitor = VisitAt(60);
        for (var i = 0; i < 5; i++)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
            visitor.Tap("levels");
            Play(visitor, ResultID.Fail);
        }
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnival && !UIManager.IsDimmerEnabled());
        visitor.Tap("levels");
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.TicketsMore);
        visitor.Tap("refill");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.Equal((PageID.InGame, 0), (Visitor.Page, Visitor.Player.GetTicket()));
        Assert.Empty(visitor.Errors);
    }
}

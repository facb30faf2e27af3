using Fernwick;

namespace Game.Tests;

/// <summary>Leagues as a player meets them, from week to week.</summary>
public class LeagueVisitTests
{
    [Fact]
    public void Three_leagues_begin_go_on_and_end_in_the_fair()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        for (var league = 0; league < 3; league++)
        {
            // After the prize, the next league is joined through its icon.
            visitor.Open("league", PopupID.ForestLeagueStart);
            visitor.Tap("join");
            if (league == 0) visitor.GiveName("Clover");
            visitor.TakeReward();
            visitor.Meet(PopupID.ForestLeaguePlay);
            Assert.Equal(9, Contests.forestLeagueData.competitorList.Count);
            Assert.Contains(visitor.World.Root.FindAll<UIForestLeaguePlay>(false), static table => table.Node.Find<UIRankingBoard>()!.MyRank == 10);
            visitor.Tap("close");

            visitor.WinLevels(12 * league + 3);
            visitor.Meet(PopupID.ForestLeagueLeaderBoard);
            visitor.Tap("close");
            var points = Contests.forestLeagueData.GetTotalScore();
            Assert.True(points >= 12 * league + 3);

            visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
            if (league < 2) visitor.SleepUntil(visitor.Clock.Now.AddDays(7));
            else
            {
                // The last league ends while its standings are open.
                visitor.Open("league", PopupID.ForestLeagueLeaderBoard);
                visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
            }
            visitor.Meet(PopupID.ForestLeagueResult);
            var coins = Visitor.Player.GetCoin();
            visitor.Tap("claim");
            visitor.TakeReward();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            Assert.True(Visitor.Player.GetCoin() > coins);
            Assert.True(Contests.IsReadyToStartForestLeague());
        }
        Assert.Equal(3, Contests.forestLeagueData.attendedCount);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_next_level_opens_after_a_league_is_joined_on_the_way_to_it()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 26, ContentsOpenType.ForestLeague);
        visitor.Meet(PopupID.ForestLeagueStart);
        visitor.Tap("close");
        // Change the notes as if the league had not been introduced yet.
        Global.ChangeNotes(static notes =>
            (notes.forestLeagueLastExperiencedLeagueEndTicks, notes.toldContents, notes.hasSeenPowerUps) = (0, [], true));
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Tap("next");
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Rivals win stars overnight.</summary>
    [Fact]
    public void The_icon_of_the_league_shows_the_place_of_today()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        JoinFirst(visitor);
        visitor.WinLevels(3);
        visitor.Meet(PopupID.ForestLeagueLeaderBoard);
        visitor.Tap("close");
        var evening = Contests.CalculateForestLeagueRanking();
        for (var night = 0; night < 4 && Contests.CalculateForestLeagueRanking() == evening; night++)
        {
            visitor.SleepUntil(visitor.Clock.Now.AddDays(1));
            visitor.Wait(5);
        }
        // The icon changes once the results of the rivals have arrived.
        visitor.Until(() => visitor.Find("league")!.FindAll<Text>(false)
            .Exists(static text => text.Value == $"{Contests.CalculateForestLeagueRanking()}"));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The host's greeting names the rival. If the greeting is about a half-finished building instead, or was about a lost place yesterday,
    /// a bubble beside the league's icon names the rival. The loss of the first place comes before any building.</summary>
    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    [InlineData(true, false, true)]
    [InlineData(true, true, true)]
    public void In_the_morning_the_player_reads_which_rival_has_passed(bool isBuilding, bool wasToldYesterday, bool wasFirst)
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague, ContentsOpenType.DailyBonus);
        JoinLater(visitor);
        visitor.LookAround();
        visitor.WinLevels(3);
        visitor.LookAround();
        // Wait for the results of the rivals, which may come late on a busy machine. Otherwise the changes below would count as news of this evening.
        visitor.Until(static () => Global.Notes!.forestLeagueLastServerSyncTicks >= Contests.forestLeagueData.lastUpdateTicks);
        var mine = Contests.forestLeagueData.GetTotalScore();
        Visitor.ChangeRecord(record =>
        {
            var (rival, leader) = (record.contests.forestLeagueData.competitorList[0], record.contests.forestLeagueData.competitorList[1]);
            rival.currentScore = rival.startScore + mine + 20;
            if (!wasFirst) leader.currentScore = leader.startScore + mine + 40;
            var goal = Global.MergeHost.MergeChains.GetGoals(1)[0];
            if (isBuilding) record.mergeData!.GetMergeBaseElementData(goal.lockedGoalElementID)!.SubtractConsumeElementID(goal.consumeElementIDs[0]);
        });
        var morning = visitor.Clock.Now.AddHours(20);
        List<string?> order = wasFirst ? [Visitor.Player.UserUID] : [Contests.forestLeagueData.competitorList[1].GetID(), Visitor.Player.UserUID];
        Global.ChangeNotes(notes => (notes.forestLeagueOrder, notes.forestLeagueLastServerSyncTicks) = (order, morning.Ticks));
        if (wasToldYesterday) Global.ChangeNotes(static notes => notes.toldGoal = "ahead.league_passed");
        visitor.SleepUntil(morning);
        visitor.ComeIn();
        visitor.Until(() => visitor.World.Root.Find("hello")!.IsActive);
        var greeting = visitor.World.Root.Find<UIDailyGreeting>()!.Named!.Text;
        var words = ForestLeagueProgress.FindLoss(Visitor.Player)!.Value.Words;
        var isBeside = wasToldYesterday || isBuilding && !wasFirst;
        Assert.Equal(isBeside, greeting != words);
        Assert.NotEqual(words, GoalAhead.FindForGoodbye(Visitor.Player)?.Text);
        // The button leads to the next level. On a new day the daily bonus comes before that.
        visitor.Tap(isBeside ? "bonus" : "catchUp");
        visitor.Tap("claim");
        if (!isBeside)
        {
            visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
            visitor.Tap("close");
        }
        visitor.LookAround();
        // The bubble waits until the greeting is read.
        visitor.Until(() => !visitor.World.Root.Find<UIDailyGreeting>()!.IsOn);
        visitor.Wait(1);
        Assert.Equal(isBeside, visitor.Find("league")!.FindAll<Text>(false).Exists(text => text.Value == words));
        if (isBeside)
        {
            visitor.Tap("catchUp");
            visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_daily_bonus_comes_before_the_result_of_a_league_that_ends_while_the_fair_is_open()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague, ContentsOpenType.DailyBonus);
        JoinLater(visitor);
        visitor.LookAround();
        visitor.WinLevels(3);
        visitor.LookAround();
        visitor.Clock.Now = visitor.Clock.Now.AddDays(8);
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal(PopupID.DailyBonus, Visitor.Popup);
    }

    [Fact]
    public void The_first_greeting_after_a_league_names_its_result()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague, ContentsOpenType.DailyBonus);
        JoinLater(visitor);
        visitor.LookAround();
        visitor.WinLevels(12);
        visitor.LookAround();
        visitor.SleepUntil(visitor.Clock.Now.AddDays(8));
        // On a busy machine the results of the rivals may come later than the greeting.
        Global.ContestManager.ForestLeague.Fetch(FetchData.InTheFair);
        visitor.Await(static () => Global.Notes!.afterForestLeagueEndedFetch);
        Assert.Matches("^<b>Forest League</b>\n.+! Your prize is here\\.$", DailyGreeting.TakeGoal()?.Text);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>`place`: the player's place last evening. `leads`: stars by which the best rivals are ahead of the player this morning.</summary>
    [Theory]
    [InlineData(1, "-3", "ahead.league_leads")]
    [InlineData(1, "2", "ahead.league_close")]
    [InlineData(1, "20", "ahead.league_passed")]
    [InlineData(1, "9 2", "ahead.league_passed", "2 others passed you! 3 stars to place 2.")]
    [InlineData(2, "500", "ahead.league_kept")]
    [InlineData(4, "20 9 2", null)]
    public void Good_news_of_the_night_come_before_bad_ones(int place, string leads, string? news, string words = "")
    {
        using var player = new Contestant(new(2027, 3, 1, 19, 0, 0, DateTimeKind.Utc), 5, 20, new(1));
        player.EnterLeague();
        player.WinLevels(6);
        var league = Contests.forestLeagueData;
        var ahead = leads.Split(' ');
        foreach (var (i, rival) in league.competitorList.Index())
            (rival.currentScore, rival.gainToCome) =
                (rival.startScore + league.GetTotalScore() + (i < ahead.Length ? int.Parse(ahead[i]) : -5), 0);
        player.Now = player.Now.AddHours(12);
        Global.ChangeNotes(notes => (notes.forestLeagueOrder, notes.forestLeagueLastServerSyncTicks) =
            ([.. league.competitorList.Take(place - 1).Select(static rival => rival.GetID()), Visitor.Player.UserUID], player.Now.Ticks));
        var told = new ForestLeagueProgress().FindGoal(Visitor.Player);
        Assert.Equal(news, told?.News);
        Assert.StartsWith(words, told?.Words ?? "");
        Assert.Equal(news is not null, Array.Exists(GoalAhead.FindAll(Visitor.Player), static goal => goal.IsNews));
    }

    /// <summary>The results appear in the fair, in the standings and beside the track, without opening these again.</summary>
    [Fact]
    public void Results_of_rivals_appear_while_the_player_waits()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 48, ContentsOpenType.ForestLeague, ContentsOpenType.PonyRace);
        JoinLater(visitor);
        visitor.LookAround();
        visitor.Open("race", PopupID.PonyRacePlay);
        visitor.Tap("join");
        visitor.LookAround();
        visitor.WinLevels(3);
        visitor.LookAround();

        visitor.Open("league", PopupID.ForestLeagueLeaderBoard);
        var list = visitor.World.Root.Find<UIForestLeagueLeaderBoard>()!.Node.Find<UIScrollRankingList>()!;
        WaitFor(() => string.Join(' ', Enumerable.Range(0, list.GetDataCount()).Select(i => list.GetData(i).Score)),
            static () => string.Join(' ', ForestLeagueStandings.GetForestLeagueStandings(Visitor.Player).Skip(3).Select(static row => row.Score)));
        visitor.Press(Key.Escape);
        // After an hour the results are too old to be shown: come in again to ask for new ones.
        visitor.ComeIn();
        visitor.LookAround();
        visitor.Until(() => visitor.Find("league")!.FindAll<Text>(false)
            .Exists(static text => text.Value == $"{Contests.CalculateForestLeagueRanking()}"));

        visitor.SkipLevel();
        visitor.ComeIn();
        visitor.LookAround();
        visitor.Open("race", PopupID.PonyRace);
        WaitFor(() => string.Join(' ', visitor.World.Root.FindAll<UIPonyRaceRail>(false).Select(static rail => (int)rail.Steps).OrderDescending()),
            static () => string.Join(' ', PonyRaceStandings.GetPonyRacers(Visitor.Player).Select(static racer => racer.Steps)));
        Assert.Empty(visitor.Errors);

        void WaitFor(Func<string> shown, Func<string> real)
        {
            var first = shown();
            // Even on a quiet day some rival plays before the next evening.
            for (var moment = 0; moment < 10 || moment < 180 && shown() == first; moment++)
            {
                visitor.Clock.Now = visitor.Clock.Now.AddMinutes(10);
                visitor.Wait(6);
                // The cloud answers late on a busy machine.
                visitor.Until(() => shown() == real());
            }
            Assert.NotEqual(first, shown());
        }
    }

    /// <summary>The league sends lives to the inbox.</summary>
    [Fact]
    public void The_empty_inbox_leads_to_the_league()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        visitor.Meet(PopupID.ForestLeagueStart);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        visitor.Tap("inbox");
        visitor.Wait(1);
        visitor.Tap("sender");
        JoinFirst(visitor);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Single(Visitor.Player.SurplusLifeDataList);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The next league doesn't ask whether the player joins.
    /// The first win counts already, even if the cloud answers late (`isCloudLate`).</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_the_first_league_a_win_joins_the_next_one(bool isCloudLate)
    {
        using var visitor = JoinLeague();

        // A league without a win has no result.
        visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
        visitor.ComeIn();
        visitor.Until(static () => Contests.IsReadyToStartForestLeague() && !UIManager.IsDimmerEnabled());
        if (isCloudLate) visitor.SetCloudAway(true);
        visitor.WinLevels(1);
        if (isCloudLate)
        {
            visitor.Until(static () => ContestManager.IsOffline);
            visitor.LookAround();
            Assert.Equal(1, Contests.forestLeagueData.attendedCount);
            visitor.SetCloudAway(false);
            visitor.ComeIn();
            visitor.Until(static () => !ContestManager.IsOffline);
            visitor.ComeIn();
            visitor.Until(static () => Contests.forestLeagueData.attendedCount == 2);
            visitor.Open("league", PopupID.ForestLeagueLeaderBoard);
        }
        visitor.Meet(PopupID.ForestLeagueLeaderBoard);
        Assert.Equal((2, 1),
            (Contests.forestLeagueData.attendedCount, Contests.forestLeagueData.currentLevel - Contests.forestLeagueData.startLevel));
        Assert.True(Contests.forestLeagueData.GetTotalScore() > 0);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Nobody_is_asked_for_a_name_while_the_cloud_is_away()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        visitor.Meet(PopupID.ForestLeagueStart);
        visitor.SetCloudAway(true);
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.Tap("join");
        visitor.Until(() => opened.Count > 0);
        Assert.Equal([PopupID.General], opened);
        visitor.SetCloudAway(false);
        visitor.Tap("ok");
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.Until(static () => Contests.IsPlayingForestLeague());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Without the cloud, nobody knows whether the rivals have won something meanwhile.</summary>
    [Fact]
    public void The_standings_do_not_open_by_themselves_while_the_cloud_is_away()
    {
        using var visitor = JoinLeague();
        Assert.Null(ForestLeagueStandings.GetForestLeagueStandings(Visitor.Player).Find(static row => row.IsMe)!.Prize);
        visitor.SetCloudAway(true);
        visitor.Clock.Now = visitor.Clock.Now.AddMinutes(10);
        visitor.ComeIn();
        visitor.Until(static () => ContestManager.IsOffline);
        visitor.WinLevels(2);
        visitor.LookAround();
        Assert.True(Global.Notes!.forestLeagueLastPopupShownRanking < 1);
        visitor.SetCloudAway(false);
        visitor.ComeIn();
        visitor.Until(static () => !ContestManager.IsOffline);
        visitor.ComeIn();
        visitor.Meet(PopupID.ForestLeagueLeaderBoard);
        Assert.NotNull(ForestLeagueStandings.GetForestLeagueStandings(Visitor.Player).Find(static row => row.IsMe)!.Prize);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The cloud was away when the player came back from the first win, so the league could not be joined then.</summary>
    [Fact]
    public void A_league_joined_by_its_icon_counts_the_wins_before()
    {
        using var visitor = JoinLeague();
        visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
        visitor.ComeIn();
        visitor.Until(static () => Contests.IsReadyToStartForestLeague() && !UIManager.IsDimmerEnabled());
        visitor.SetCloudAway(true);
        visitor.WinLevels(1);
        visitor.Until(static () => ContestManager.IsOffline);
        visitor.LookAround();
        visitor.SetCloudAway(false);
        visitor.Until(static () => !ContestManager.IsOffline);
        visitor.Open("league", PopupID.ForestLeagueStart);
        visitor.Tap("join");
        visitor.Until(static () => Contests.IsPlayingForestLeague());
        Assert.True(Contests.forestLeagueData.GetTotalScore() > 0);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player closes the game at the result of the level, before joining.</summary>
    [Fact]
    public void The_first_win_counts_for_the_league_even_if_the_game_is_closed_after_it()
    {
        using var visitor = JoinLeague();
        visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
        visitor.ComeIn();
        visitor.Until(static () => Contests.IsReadyToStartForestLeague() && !UIManager.IsDimmerEnabled());
        visitor.SkipLevel();
        visitor.World.Set<ContestManager>(null);
        visitor.ComeIn();
        visitor.Until(static () => Contests.forestLeagueData.attendedCount == 2);
        Assert.True(Contests.forestLeagueData.GetTotalScore() > 0);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_result_of_a_level_says_if_the_league_ended_during_the_level()
    {
        using var visitor = JoinLeague();
        visitor.StartLevel();
        visitor.WinLevel(0);
        var news = visitor.World.Root.Find<UIContestNews>()!.Node;
        var over = StringDataManager.I.GetString("league.over");
        Assert.NotEqual(over, news.Find<Text>()!.Value);
        visitor.LeaveResult();
        visitor.StartLevel();
        visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
        visitor.WinLevel(0);
        news = visitor.World.Root.Find<UIContestNews>()!.Node;
        Assert.Equal((true, over), (news.IsActive, news.Find<Text>()!.Value));
    }

    [Fact]
    public void Only_every_second_win_names_the_rival_close_behind()
    {
        using var visitor = JoinLeague();
        var told = new List<bool>();
        for (var win = 0; win < 3; win++)
        {
            // One rival has as many stars as the player, but got them later. The others have none, and nobody plays on.
            Visitor.ChangeRecord(static record =>
            {
                var league = record.contests.forestLeagueData;
                foreach (var (i, rival) in league.competitorList.Index())
                    (rival.lockUpdate, rival.currentScore, rival.lastUpdateTicks) =
                        (true, rival.startScore + (i == 0 ? league.GetTotalScore() : 0), league.lastUpdateTicks + 1);
            });
            visitor.StartLevel();
            visitor.WinLevel(0);
            var follower = Contests.forestLeagueData.competitorList.MaxBy(static rival => rival.GetLeagueStars())!.nickName!;
            told.Add(visitor.World.Root.Find<UIContestNews>()!.Node.Find<Text>()!.Value.StartsWith($"{follower} is ", StringComparison.Ordinal));
            visitor.LeaveResult();
        }
        Assert.Equal([true, false, true], told);
    }

    /// <summary>Later wins of the rivals only change the standings.</summary>
    [Fact]
    public void The_result_of_a_level_shows_the_place_at_the_moment_of_the_win()
    {
        using var visitor = JoinLeague();
        Visitor.ChangeRecord(static record => record.contests.forestLeagueData.competitorList.ForEach(static rival =>
            (rival.lockUpdate, rival.currentScore) = (true, rival.startScore)));
        visitor.StartLevel();
        visitor.WinLevel(0);
        var place = Contests.CalculateForestLeagueRanking();
        Visitor.ChangeRecord(static record => record.contests.forestLeagueData.competitorList.ForEach(static rival => rival.currentScore += 99));
        Assert.NotEqual(place, Contests.CalculateForestLeagueRanking());
        visitor.Until(() => visitor.World.Root.Find<UIResult>()!.Node.FindAll<Text>(false).Exists(text => text.Value == $"Place {place}"));
    }

    /// <summary>The result shows the ranking even to players who were never in a league.</summary>
    [Fact]
    public void The_result_of_a_level_tells_who_was_passed_in_the_ranking()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 30, ContentsOpenType.DailyBonus);
        Global.ChangeNotes(static notes => notes.worldRankingLastShownRanking = 90);
        var passed = StringDataManager.I.GetString("contest.passed", "");
        var isTold = false;
        for (var wins = 0; !isTold && wins < 4; wins++)
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            var news = visitor.World.Root.Find<UIContestNews>()!.Node;
            isTold = news.IsActive && news.Find<Text>()!.Value.StartsWith(passed[..4], StringComparison.Ordinal);
            visitor.LeaveResult();
        }
        Assert.True(isTold);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Closing_the_nickname_popup_leads_back_to_the_invitation()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        foreach (var leave in new Action[] { () => visitor.Tap("close"), () => visitor.Press(Key.Escape) })
        {
            visitor.Meet(PopupID.ForestLeagueStart);
            visitor.Tap("join");
            visitor.Meet(PopupID.NickName);
            leave();
        }
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.TakeReward();
        visitor.Meet(PopupID.ForestLeaguePlay);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Wide_letters_become_usual_ones_while_a_name_is_typed()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        visitor.Meet(PopupID.ForestLeagueStart);
        visitor.Tap("join");
        visitor.GiveName("Ｃｌｏｖｅｒ");
        Assert.Equal("Clover", Visitor.Player.Contests.nickName);
    }

    /// <summary>The second tap lands beside the name badge.</summary>
    [Fact]
    public void A_double_tap_on_join_does_not_close_the_nickname_popup()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        visitor.Meet(PopupID.ForestLeagueStart);
        var join = visitor.Find("join")!.WorldPosition;
        visitor.Tap("join");
        visitor.Meet(PopupID.NickName);
        visitor.Tap(join);
        visitor.Tap("ok");
        visitor.TakeReward();
        visitor.Meet(PopupID.ForestLeaguePlay);
        Assert.True(Contests.HasNickName());
    }

    /// <summary>Instead of the invitation, a message then says when the next league begins.</summary>
    [Fact]
    public void The_icon_of_a_league_not_joined_disappears_shortly_before_its_end()
    {
        var saturday = new DateTime(2027, 3, 6, 20, 0, 0, DateTimeKind.Utc);
        using var visitor = new ContestVisitor(saturday, 48, ContentsOpenType.ForestLeague);
        visitor.Meet(PopupID.ForestLeagueStart);
        visitor.Tap("close");
        visitor.LookAround();
        Assert.NotNull(visitor.Find("league"));
        visitor.Clock.Now = saturday.AddHours(4.5);
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Null(visitor.Find("league"));
        visitor.World.Root.Find<ForestLeagueStep>()!.OnBtn();
        visitor.Meet(PopupID.General);
        Assert.Contains("23h 30m", visitor.Find("description")!.Find<Text>()!.Value);
    }

    [Fact]
    public void The_result_of_the_league_opens_before_new_fair_tasks()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague, ContentsOpenType.BasicMission);
        JoinLater(visitor);
        visitor.WinLevels(1);
        visitor.LookAround();
        var heard = new List<PopupID>();
        visitor.Opened += heard.Add;
        visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
        for (var arrival = 0; arrival < 2; arrival++)
        {
            visitor.ComeIn();
            visitor.LookAround();
        }
        Assert.Equal([PopupID.ForestLeagueResult, PopupID.BasicMissionPlay],
            heard.Where(static popup => popup is PopupID.ForestLeagueResult or PopupID.BasicMissionPlay));
    }

    [Fact]
    public void The_league_invites_after_some_levels_even_if_the_player_never_pauses()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 10, ContentsOpenType.ForestLeague);
        var first = DataManager.I.GetContentsOpenLevel(ContentsOpenType.ForestLeague);
        visitor.GoTo(first - 1);
        visitor.LookAround();
        for (var level = first; ; level++)
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.Tap("next");
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            visitor.Wait(0.2f);
            visitor.Tap(visitor.World.Screen.Size / 2);
            visitor.LookAround(PopupID.ForestLeagueStart);
            if (Visitor.Popup == PopupID.ForestLeagueStart) break;
            Assert.InRange(level, first, first + 5);
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>After each level, the player touches the icon at a later moment of the arrival.</summary>
    [Fact]
    public void A_touch_on_the_league_icon_during_an_arrival_opens_the_standings()
    {
        const int Touches = 12;
        const float Between = 0.2f;
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.TakeReward();
        visitor.WinLevels(1);
        visitor.LookAround();
        for (var level = 0; level < Touches; level++)
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            visitor.Tap(new Vector2(20, 20));
            visitor.Wait(1);
            visitor.Tap("home");
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            visitor.Wait(0.1f + level * Between);
            if (Visitor.Popup == PopupID.Reward) visitor.TakeReward();
            visitor.Tap(visitor.Find("league")!);
            visitor.Meet(PopupID.ForestLeagueLeaderBoard);
            visitor.Press(Key.Escape);
            visitor.LookAround();
        }
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(6, 20, PopupID.ForestLeagueStart, ContentsOpenType.ForestLeague, false)]
    [InlineData(6, 20, PopupID.ForestLeagueStart, ContentsOpenType.ForestLeague, true)]
    [InlineData(7, 23, PopupID.PonyRacePlay, ContentsOpenType.PonyRace, false)]
    [InlineData(7, 23, PopupID.PonyRacePlay, ContentsOpenType.PonyRace, true)]
    public void An_invitation_closes_when_its_contest_ends_even_while_the_player_joins(int day, int hour, PopupID invitation,
        ContentsOpenType contest, bool isJoining)
    {
        using var visitor = new ContestVisitor(new(2027, 3, day, hour, 0, 0), 48, contest);
        visitor.Meet(invitation);
        if (isJoining)
        {
            visitor.Tap("join");
            visitor.Meet(PopupID.NickName);
        }
        visitor.Clock.Now = visitor.Clock.Now.AddHours(18);
        if (isJoining) visitor.GiveName("Clover");
        visitor.Meet(PopupID.General);
        Assert.True(Contests.IsReadyToStartForestLeague() && Contests.IsReadyToStartPonyRace());
        visitor.Tap("ok");
        visitor.LookAround();
        Assert.Empty(visitor.Errors);
    }

    static PlayerRecord.ContestData Contests => Visitor.Player.Contests;

    /// <summary>Joins through the icon, after everything that the fair shows first.</summary>
    static void JoinLater(ContestVisitor visitor)
    {
        visitor.LookAround();
        visitor.Open("league", PopupID.ForestLeagueStart);
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.TakeReward();
    }

    /// <summary>The table shows its first prize by itself a moment after it has opened.</summary>
    [Fact]
    public void The_first_prize_does_not_cover_another_one_that_the_player_looks_at()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 48, ContentsOpenType.ForestLeague);
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.Until(static () => PopupManager.I.GetCurrPopupData()?.Popup is UIForestLeaguePlay { TakesTouches: true });
        visitor.Tap(visitor.Find("second")!.Find("laurel")!);
        for (var i = 0; i < 20; i++)
        {
            visitor.Wait(0.1f);
            Assert.False(Assert.Single(visitor.World.Root.FindAll<UIRewardTooltip>(false)).IsGlance);
        }
    }

    static void JoinFirst(ContestVisitor visitor)
    {
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.TakeReward();
        visitor.Meet(PopupID.ForestLeaguePlay);
        visitor.Tap("close");
    }

    /// <summary>Returns a player in the fair who has joined the league and won nothing yet.</summary>
    static ContestVisitor JoinLeague()
    {
        var visitor = new ContestVisitor(new(2027, 3, 1, 9, 0, 0), 50, ContentsOpenType.ForestLeague);
        visitor.JoinFirst(PopupID.ForestLeagueStart);
        visitor.TakeReward();
        visitor.Meet(PopupID.ForestLeaguePlay);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        return visitor;
    }
}

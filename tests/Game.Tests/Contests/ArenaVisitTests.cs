using Fernwick;

namespace Game.Tests;

/// <summary>The arena as a player meets it: one every other day, with five rounds.</summary>
public class ArenaVisitTests
{
    static PlayerRecord.AllStarArenaData Arena => Visitor.Player.Contests.allStarData;
    static AllStarArenaStage Stage => AllStarArenaStandings.GetAllStarArenaStage(Visitor.Player);

    static bool IsInside(Visitor visitor) => visitor.World.Root.FindAll<UILobbyMainPanel>()[0].Mode == UILobbyMainPanel.LobbyMode.AllStarArena;

    /// <summary>Returns a player who has joined the first arena and taken the gift for joining.</summary>
    static ContestVisitor ComeInside(params ContentsOpenType[] others)
    {
        var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 68, [ContentsOpenType.AllStarArena, .. others]);
        visitor.WinLevels(2);
        visitor.JoinFirst(PopupID.AllStarArenaStart);
        visitor.TakeReward();
        return visitor;
    }

    /// <summary>Waits until nothing opens any more, then plays a round. The card of the round may or may not open first.</summary>
    static void Play(ContestVisitor visitor, ResultID result)
    {
        visitor.LookAround();
        Assert.True(IsInside(visitor));
        Assert.True(visitor.World.Sounds.IsPlaying("bgm_lobby_allStarArena"));
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Page == PageID.InGame || Visitor.Popup == PopupID.AllStarArenaPrePlay && !UIManager.IsDimmerEnabled());
        if (Visitor.Page == PageID.InGame) visitor.EndLevel(result);
        else visitor.PlayThrough(result);
    }

    /// <summary>The game was killed while the player joined.</summary>
    [Fact]
    public void The_fair_opens_if_rivals_were_found_for_an_arena_that_was_never_entered()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 68, ContentsOpenType.AllStarArena);
        Visitor.ChangeRecord(static record =>
            record.contests.allStarData.competitorList = [.. Enumerable.Range(1, 20).Select(static i => new Competitor { userUID = $"crowd_{i}" })]);
        visitor.ComeIn();
        visitor.Wait(1);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Some hints open by themselves and may still be open when the level ends.</summary>
    [Fact]
    public void A_hint_beside_the_board_closes_when_the_level_ends()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        UIMsgModeless.Show("", visitor.Find("options")!, DirectionFlag.Bottom, "");
        Assert.Equal(PopupID.MsgModeless, Visitor.Popup);
        visitor.Level.Result(ResultID.Clear, InGameFailType.None);
        visitor.Wait(0.1f);
        Assert.Equal((PageID.InGame, PopupID.None), (Visitor.Page, Visitor.Popup));
    }

    [Fact]
    public void A_hint_that_opens_by_itself_closes_once_it_could_be_read()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        UIMsgModeless.Tell("Firecrackers!", visitor.Find("options")!, DirectionFlag.Top, "");
        visitor.Wait(1);
        Assert.Equal(PopupID.MsgModeless, Visitor.Popup);
        visitor.Wait(2);
        Assert.Equal((PopupID.None, InGameState.Play), (Visitor.Popup, visitor.Level.State));
    }

    /// <summary>A touch on the hint only closes it. A touch beside it also makes a move.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_touch_beside_a_hint_over_the_board_makes_a_move(bool isTouched, int moves)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        var (level, lines) = (visitor.Level, string.Concat(Enumerable.Repeat("Firecrackers!\n", 12)));
        UIMsgModeless.Show(lines, visitor.Find("options")!, DirectionFlag.Top, "");
        visitor.Wait(0.5f);
        var hint = visitor.World.Root.Find<UIMsgModeless>()!.Node.Rect!.WorldBox;
        visitor.Tap(level.Board.CellsInView.Where(cell => level.Logic.IsValidInputTouch(cell.Coord))
            .Select(cell => level.CameraManager.Camera_Board.ToScreen(cell.BaseElement!.Node.WorldPosition))
            .First(place => hint.Contains(place) == isTouched));
        visitor.Wait(0.5f);
        Assert.Equal((PopupID.None, moves), (Visitor.Popup, level.GoalManager.ElapsedMoveCount));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void A_round_offers_its_skill_only_if_the_player_has_won_it(bool hasWon, int skillID)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var record = Visitor.Player.Record;
        record.allStarArenaPlayData = new()
        {
            currRound = 1, currStage = 1, currLevel = 1,
            stageDataList = [new() { stage = 1, levelDataList = [new() { stageLevel = 1, releaseLevel = 3, skillID = 1 }] }],
        };
        if (hasWon) record.UnlockSkill(1);
        PrePlay.ShowAllStarArenaPrePlay();
        Assert.Equal(skillID, ((PrePlayParam)PopupManager.I.GetPopupData(PopupID.AllStarArenaPrePlay)!.Param!).skillID);
    }

    [Fact]
    public void Two_arenas_in_a_row_open_and_pay_their_prizes_in_the_fair()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 68, ContentsOpenType.AllStarArena);
        for (var arena = 0; arena < 2; arena++)
        {
            // The invitation doesn't open by itself while the arena is locked.
            if (arena == 0)
            {
                var shown = new List<PopupID>();
                visitor.Opened += shown.Add;
                visitor.LookAround();
                Assert.DoesNotContain(PopupID.AllStarArenaStart, shown);
                Assert.False(visitor.Find("arena")!.Find("alert")!.IsActive);
            }
            visitor.Open("arena", PopupID.AllStarArenaStart);
            Assert.Equal(AllStarArenaStage.Locked, Stage);
            visitor.Tap("close");
            visitor.WinLevels(2);
            visitor.Meet(PopupID.AllStarArenaStart);
            visitor.Tap("join");
            if (arena == 0) visitor.GiveName("Clover");
            visitor.TakeReward();
            visitor.Meet(PopupID.AllStarArenaLeaderBoard);
            Assert.InRange(Arena.competitorList.Count, 9, 13);

            // A lost try makes the round worth less.
            Play(visitor, ResultID.Fail);
            for (var round = 0; round < 5; round++) Play(visitor, ResultID.Clear);
            visitor.LookAround();
            Assert.Equal(3 + 4 * 5, Arena.currentTrophy);
            Assert.NotNull(visitor.Find("allClear"));
            visitor.Tap("leave");
            visitor.Until(() => !IsInside(visitor));

            visitor.Clock.Now = visitor.Clock.Now.AddDays(7);
            visitor.ComeIn();
            visitor.Open("arena", PopupID.AllStarArenaLeaderBoard);
            var inventory = Visitor.Player.GetCoin() + Visitor.Player.GetEnergy();
            visitor.Tap("claim");
            visitor.TakeReward();
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            Assert.True(Visitor.Player.GetCoin() + Visitor.Player.GetEnergy() > inventory);
            Assert.Equal((AllStarArenaSequence.None, 0, 23), (Arena.sequence, Arena.currentTrophy, Arena.prevTrophy));
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Tasks are usually replaced in the fair, but a player who goes from round to round doesn't come there.</summary>
    [Fact]
    public void A_finished_fair_task_is_replaced_inside_the_arena()
    {
        using var visitor = ComeInside(ContentsOpenType.BasicMission);
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        var task = Visitor.Player.BasicMissionData.currentMissionData!;
        Play(visitor, ResultID.Clear);
        visitor.LookAround();
        Assert.True(IsInside(visitor));
        Assert.NotEqual(task.UID, Visitor.Player.BasicMissionData.currentMissionData!.UID);
        Assert.False(Visitor.Player.BasicMissionData.currentMissionData.IsAchieved());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Inside the arena, prizes are paid in the middle of an arrival step.</summary>
    [Fact]
    public void A_chest_can_be_closed_inside_the_arena()
    {
        using var visitor = ComeInside(ContentsOpenType.BasicMission);
        var last = BasicMissionChain.Missions[^1];
        Visitor.ChangeRecord(record => (record.basicMissionData.currentSequence, record.basicMissionData.currentMissionData) =
            (BasicMissionChain.Missions.Count - 1, new() { UID = 99, ID = last.ID, progress = last.missionGoalCount, isAchieved = true }));
        var opened = new List<PopupID>();
        visitor.Opened += opened.Add;
        Play(visitor, ResultID.Clear);
        visitor.LookAround();
        Assert.Contains(PopupID.Reward, opened);
        Assert.Equal((true, PopupID.None), (IsInside(visitor), Visitor.Popup));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The standings only open after the last round.</summary>
    [Fact]
    public void A_won_round_leads_straight_to_the_next_one()
    {
        using var visitor = ComeInside();
        visitor.LookAround();
        // Begin with round 3: the arena would be over at once if all five rounds were won at the first try.
        Visitor.ChangeRecord(static record => record.allStarArenaPlayData!.currRound = 3);
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        visitor.Tap("play");
        for (var round = 3; round <= 5; round++)
        {
            visitor.Until(() =>
            {
                Assert.True(round == 3 || Visitor.Popup == PopupID.None, $"{Visitor.Popup} stands before round {round}");
                return Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play && visitor.Level.StartInfo.allStarArenaRound == round;
            });
            visitor.WinLevel(0);
            visitor.Tap(new Vector2(20, 20));
            visitor.Tap("next");
        }
        visitor.Until(static () => Visitor.Popup == PopupID.AllStarArenaLeaderBoard);
        Assert.Equal(15, Arena.currentTrophy);
        Assert.StartsWith("The arena ends in", GoalAhead.FindForGoodbye(Visitor.Player)?.Text);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void No_round_begins_by_itself_after_the_end_of_the_arena()
    {
        using var visitor = ComeInside();
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.WinLevel(0);
        visitor.Tap(new Vector2(20, 20));
        visitor.Tap("next");
        var fair = visitor.World.Root.Find<UINewLobby>(true)!;
        visitor.Until(() => fair.IsRunningProcessUpdateInfo);
        visitor.Until(() => !fair.IsRunningProcessUpdateInfo);
        visitor.Clock.Now = new DateTime(Arena.arenaEndTicks).AddSeconds(1);
        visitor.Until(static () => Visitor.Page == PageID.InGame || Visitor.Popup != PopupID.None);
        Assert.Equal((PageID.NewLobby, PopupID.AllStarArenaLeaderBoard), (Visitor.Page, Visitor.Popup));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>`isLost`: true if the arena ends while the popup of a lost round is open,
    /// false if it ends while the card before the round is open.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_round_offered_before_the_end_of_the_arena_costs_no_life_after_it(bool isLost)
    {
        using var visitor = ComeInside();
        Play(visitor, ResultID.Clear);
        Global.ChangeNotes(static notes => notes.arenaCardPassedDay = 0);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        if (isLost)
        {
            visitor.Tap("play");
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
            visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
            visitor.Until(static () => Visitor.Popup == PopupID.AllStarArenaLevelFail);
        }
        visitor.Clock.Now = new DateTime(Arena.arenaEndTicks).AddSeconds(1);
        var lives = Visitor.Player.GetLife();
        visitor.Tap(isLost ? "retry" : "play");
        visitor.Meet(PopupID.AllStarArenaLeaderBoard);
        Assert.True(Visitor.Player.GetLife() >= lives);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The card of a round only opens for players who use it (`readsCards`).</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Trophies_count_even_if_the_next_round_is_started_at_once(bool readsCards)
    {
        using var visitor = ComeInside();
        Play(visitor, ResultID.Clear);
        if (readsCards) Global.ChangeNotes(static notes => notes.arenaCardPassedDay = 0);
        visitor.Until(() => visitor.World.Root.Find<UINewLobby>()!.IsRunningProcessUpdateInfo);
        visitor.Tap(visitor.Find("play")!.WorldPosition);
        if (readsCards) visitor.Meet(PopupID.AllStarArenaPrePlay);
        else visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.StartInfo.allStarArenaRound == 2);
        Assert.Equal(5, Arena.currentTrophy);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void An_arena_that_ends_while_its_standings_are_open_shows_its_result()
    {
        using var visitor = ComeInside();
        Play(visitor, ResultID.Clear);
        visitor.Open("standings", PopupID.AllStarArenaLeaderBoard);
        visitor.Clock.Now = visitor.Clock.Now.AddDays(5);
        visitor.Until(() => visitor.Find("claim") is { IsActive: true } && !UIManager.IsDimmerEnabled());
        var rank = AllStarArenaStandings.GetAllStarArenaStandings(Visitor.Player).Find(static row => row.IsMe)!.Rank;
        Assert.Equal(rank, Visitor.Player.CalculateAllStarArenaRanking());
        visitor.Tap("claim");
        visitor.Until(static () => Arena.sequence == AllStarArenaSequence.None);
        visitor.LookAround();
        Assert.False(IsInside(visitor));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_result_opens_by_itself_at_the_end_after_all_rounds_are_won()
    {
        using var visitor = ComeInside();
        Play(visitor, ResultID.Fail);
        for (var round = 0; round < 5; round++) Play(visitor, ResultID.Clear);
        visitor.LookAround();
        Assert.True(IsInside(visitor));
        visitor.Clock.Now = new DateTime(Arena.arenaEndTicks).AddSeconds(1);
        visitor.Meet(PopupID.AllStarArenaLeaderBoard);
        visitor.Tap("claim");
        visitor.TakeReward();
        visitor.LookAround();
        Assert.False(IsInside(visitor));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Players_without_a_trophy_get_the_prize_that_their_row_has_shown()
    {
        using var visitor = ComeInside();
        visitor.LookAround();
        visitor.Clock.Now = new DateTime(Arena.arenaEndTicks).AddSeconds(1);
        visitor.Meet(PopupID.AllStarArenaLeaderBoard);
        var (energy, me) = (Visitor.Player.GetEnergy(), AllStarArenaStandings.GetAllStarArenaStandings(Visitor.Player).Find(static row => row.IsMe)!);
        visitor.Tap("claim");
        visitor.TakeReward();
        Assert.Equal(energy + me.Reward!.energy, Visitor.Player.GetEnergy());
        visitor.LookAround();
        Assert.False(IsInside(visitor));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The trophies count in the ranking until the end time. Then the next arena begins.</summary>
    [Fact]
    public void An_arena_is_won_at_once_when_nobody_can_pass_the_player()
    {
        using var visitor = ComeInside();
        var end = new DateTime(Arena.arenaEndTicks);
        for (var round = 0; round < 5; round++) Play(visitor, ResultID.Clear);
        visitor.Until(() =>
        {
            Assert.True(Visitor.Popup != PopupID.None || visitor.Find("allClear") is null, "There is nothing to come back for");
            return Visitor.Popup == PopupID.AllStarArenaLeaderBoard;
        });
        visitor.Meet(PopupID.AllStarArenaLeaderBoard);
        // The player's portrait has turned to gold, and stays on the stage.
        Assert.True(visitor.World.Root.Find<UIAllStarArenaResult>()!.Node.Find("statue")!.IsActive);
        visitor.Tap("claim");
        visitor.TakeReward();
        visitor.LookAround();
        Assert.False(IsInside(visitor));
        Assert.Equal((AllStarArenaStage.Closed, 1, 25), (Stage, Arena.arenaWinCount, Arena.currentTrophy));

        visitor.Clock.Now = end.AddHours(1);
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal((AllStarArenaStage.Locked, 0, 25), (Stage, Arena.currentTrophy, Arena.prevTrophy));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A hard round brings no extra trophies, and its card doesn't name the difficulty either.</summary>
    [Fact]
    public void Rounds_of_the_arena_are_never_called_hard()
    {
        using var visitor = ComeInside();
        visitor.LookAround();
        Visitor.ChangeRecord(static record => record.allStarArenaPlayData!.GetCurrLevelData()!.releaseLevel = 20);
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        var info = visitor.Level.StartInfo;
        Assert.Equal((DisplayDifficultyType.VeryHard, DisplayDifficultyType.Normal),
            (LevelStarts.GetDisplayDifficulty(info.fileLevelGroupID, info.fileLevelID), visitor.Level.DisplayDifficulty));
    }

    /// <summary>In the last hour the host doesn't name the remaining rounds either, because the player would come too late.</summary>
    [Fact]
    public void The_host_names_the_remaining_rounds_on_the_last_day_but_not_at_two_greetings_running()
    {
        using var visitor = ComeInside(ContentsOpenType.BasicMission);
        visitor.LookAround();
        foreach (var (minutesLeft, isNamed) in new[] { (26 * 60, false), (24 * 60 + 14, true), (59, false) })
        {
            visitor.Clock.Now = new DateTime(Arena.arenaEndTicks).AddMinutes(-minutesLeft);
            Assert.Equal(isNamed, Array.Exists(GoalAhead.FindAll(Visitor.Player), static goal => goal.TextID == "ahead.arena"));
            Assert.NotEqual("ahead.arena", GoalAhead.FindNearest(GoalAhead.FindAll(Visitor.Player), ["ahead.arena"])?.TextID);
        }
    }

    [Theory]
    [InlineData(5 * 60, false)]
    [InlineData(24, true)]
    [InlineData(1, false)]
    public void The_greeting_names_an_arena_not_entered_shortly_before_it_closes(int minutesLeft, bool isNamed)
    {
        using var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 68, ContentsOpenType.AllStarArena);
        visitor.WinLevels(2);
        Assert.Equal(AllStarArenaStage.Open, AllStarArenaStandings.GetAllStarArenaStage(Visitor.Player));
        visitor.Clock.Now = new DateTime(AllStarArenaStandings.GetAllStarArenaEndGameTicks(Visitor.Player)).AddMinutes(-minutesLeft);
        var named = DailyGreeting.TakeGoal(isBack: true);
        Assert.Equal(isNamed, named?.Text == $"The arena closes in {minutesLeft}m: 5 rounds left!");
    }

    [Fact]
    public void A_round_left_in_the_middle_leads_back_into_the_arena()
    {
        var folder = Directory.CreateTempSubdirectory("arena").FullName;
        var now = new DateTime(2027, 3, 3, 12, 0, 0);
        using (var visitor = new ContestVisitor(now, 68, ContentsOpenType.AllStarArena, folder: folder))
        {
            visitor.WinLevels(2);
            visitor.JoinFirst(PopupID.AllStarArenaStart);
            // The gift for joining is paid even if the player never saw it.
            visitor.Until(static () => Stage == AllStarArenaStage.Running);
            visitor.LookAround();
            visitor.Tap("play");
            visitor.Meet(PopupID.AllStarArenaPrePlay);
            visitor.Tap("play");
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        }
        using (var again = new Visitor(folder, clock: new MovedClock(now.AddHours(1))))
        {
            again.Enter();
            Assert.Equal(LevelCategory.AllStarArena, again.Level.StartInfo.levelCategoryID);
            again.Level.ExitInGame();
            again.Until(static () => Visitor.Page == PageID.NewLobby);
            Assert.True(IsInside(again));
            Assert.Equal(1, Visitor.Player.AllStarArenaPlayData!.currRound);

            // New levels after an update are shown in the fair, outside the arena.
            Global.TemporaryInfoManager.changedMaxLevel = true;
            again.ComeIn();
            again.Until(() => !IsInside(again));
        }
        Patience.Delete(folder);
    }

    /// <summary>A new day always starts in the fair, where the daily bonus opens.
    /// `leaves`: true if the player has left the arena before closing the game.</summary>
    [Theory]
    [InlineData(1, false, true)]
    [InlineData(1, true, false)]
    [InlineData(24, false, false)]
    public void A_restart_on_the_same_day_leads_back_to_the_arena(int hours, bool leaves, bool isInside)
    {
        var folder = Directory.CreateTempSubdirectory("arena").FullName;
        var now = new DateTime(2027, 3, 3, 12, 0, 0);
        using (var visitor = new ContestVisitor(now, 68, ContentsOpenType.AllStarArena, folder: folder))
        {
            visitor.WinLevels(2);
            visitor.JoinFirst(PopupID.AllStarArenaStart);
            visitor.TakeReward();
            Play(visitor, ResultID.Clear);
            visitor.LookAround();
            if (leaves) visitor.Press(Key.Escape);
            visitor.Until(() => IsInside(visitor) != leaves);
            visitor.LookAround();
        }
        using (var again = new Visitor(folder, clock: new MovedClock(now.AddHours(hours))))
        {
            again.Enter();
            Assert.Equal(isInside, IsInside(again));
            Assert.Equal(5, Arena.currentTrophy);
            Assert.Empty(again.Errors);
        }
        Patience.Delete(folder);
    }

    /// <summary>The game starts again to load the pictures of the season.</summary>
    [Fact]
    public void Leaving_the_arena_leads_to_the_fair_even_if_a_season_has_begun()
    {
        using var visitor = new ContestVisitor(new(2027, 11, 30, 12, 0, 0), 68, ContentsOpenType.AllStarArena);
        visitor.WinLevels(2);
        visitor.JoinFirst(PopupID.AllStarArenaStart);
        visitor.TakeReward();
        Play(visitor, ResultID.Clear);
        visitor.LookAround();
        Assert.True(IsInside(visitor));
        visitor.Clock.Now = visitor.Clock.Now.AddDays(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Page == PageID.Intro);
        visitor.Enter();
        Assert.Equal(AllStarArenaStage.Running, Stage);
        Assert.False(IsInside(visitor));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(0, 7, 1, "3 trophies to place 1")]
    [InlineData(0, 4, 1, "In the lead!")]
    [InlineData(0, 25, 5, null)]
    [InlineData(0, 4, 5, "In the lead!\nOthers play on for 1d 19h")]
    [InlineData(20, 4, 5, "Nobody can pass you!")]
    public void The_result_of_a_round_has_a_line_about_the_standings(int trophies, int trophiesOfOthers, int round, string? news)
    {
        using var visitor = ComeInside();
        visitor.LookAround();
        Visitor.ChangeRecord(record =>
        {
            (record.allStarArenaPlayData!.currRound, record.contests.allStarData.currentTrophy) = (round, trophies);
            foreach (var rival in record.contests.allStarData.competitorList) (rival.currentTrophy, rival.lockUpdate) = (trophiesOfOthers, true);
        });
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.WinLevel(0);
        var line = visitor.World.Root.Find<UIContestNews>()!.Node;
        Assert.Equal(news, line.IsActive ? line.Find<Text>()!.Value : null);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A player with as many trophies as a rival stays behind, because the rival had them first.</summary>
    [Theory]
    [InlineData(5, 0)]
    [InlineData(4, 1)]
    public void A_round_is_cheered_only_if_it_wins_a_place(int trophiesOfOthers, int flags)
    {
        using var visitor = ComeInside();
        visitor.LookAround();
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!;
        foreach (var rival in record.contests.allStarData.competitorList) (rival.currentTrophy, rival.lockUpdate) = (trophiesOfOthers, true);
        RecordKeeper.I.SaveRecord(key, record);
        Global.UpdatePlayer(record);
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.WinLevel(0);
        var icon = visitor.World.Root.FindAll<AllStarArenaProgress>(false).Single().Node;
        HashSet<Node> seen = [];
        visitor.Until(() => icon.Require<UILevelIcon>().IsPlaying);
        visitor.Until(() =>
        {
            if (icon.Child("change") is { } flag) seen.Add(flag);
            return !icon.Require<UILevelIcon>().IsPlaying;
        });
        Assert.Equal(flags, seen.Count);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void After_a_lost_round_the_trophies_do_not_cover_the_boosters()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 68, ContentsOpenType.AllStarArena);
        visitor.WinLevels(2);
        visitor.JoinFirst(PopupID.AllStarArenaStart);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Meet(PopupID.AllStarArenaPrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
        visitor.Meet(PopupID.AllStarArenaLevelFail);
        Assert.False(visitor.Find("trophies")!.Rect!.WorldBox.Overlaps(visitor.Find("boosters")!.Rect!.WorldBox));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_first_arena_is_open_at_once()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 58, ContentsOpenType.AllStarArena);
        visitor.Meet(PopupID.AllStarArenaStart);
        Assert.Equal(AllStarArenaStage.Open, Stage);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_invitation_closes_when_the_arena_ends_and_the_next_one_is_locked()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 1, 7, 40, 0), 68, ContentsOpenType.AllStarArena);
        visitor.WinLevels(2);
        visitor.Meet(PopupID.AllStarArenaStart);
        var run = Visitor.Player.AllStarArenaPlayData!.UID;
        visitor.Clock.Now = visitor.Clock.Now.AddMinutes(30);
        visitor.Meet(PopupID.General);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal((run + 1, AllStarArenaStage.Locked, 0), (Visitor.Player.AllStarArenaPlayData!.UID, Stage, Arena.competitorList.Count));
    }

    [Fact]
    public void The_arena_does_not_open_over_the_ranking_and_can_be_left_by_escape()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 3, 12, 0, 0), 68, ContentsOpenType.AllStarArena);
        visitor.LookAround();
        visitor.Tap("toRanking");
        visitor.Wait(1);
        for (var i = 0; i < 2; i++) visitor.SkipLevel();
        visitor.SleepUntil(visitor.Clock.Now.AddDays(1));
        visitor.Wait(3);
        Assert.Equal(PopupID.None, Visitor.Popup);
        visitor.Tap("toFair");
        visitor.JoinFirst(PopupID.AllStarArenaStart);
        visitor.LookAround();
        Assert.True(IsInside(visitor));
        visitor.Drag(new(800, 1000), new(-500, 0), 10);
        visitor.Wait(1);
        Assert.Equal(PanelID.LobbyMain, visitor.World.Root.Find<UINewLobby>()!.GetFocusedPanelID());
        visitor.Press(Key.Escape);
        visitor.LookAround();
        Assert.False(IsInside(visitor));
        Assert.Empty(visitor.Errors);
    }
}

using Fernwick;

namespace Game.Tests;

/// <summary>Progress that a level adds to wishes, tasks and events, and the progress that goes with a lost level.</summary>
public class LevelProgressTests
{
    [Theory]
    [InlineData(0, 5, 3, 5, true)]
    [InlineData(3, 5, 6, 5, false)]
    [InlineData(3, 5, 6, 4, true)]
    [InlineData(3, 5, 6, 6, false)]
    public void The_first_stars_in_a_league_count_as_a_won_place(int stars, int place, int newStars, int newPlace, bool expected) =>
        Assert.Equal(expected, new ForestLeagueProgress().IsPlaceWon(new(stars, 0, null!, Rank: place), new(newStars, 0, null!, Rank: newPlace)));

    static Visitor PlayForTheWish()
    {
        var visitor = new Visitor();
        visitor.Enter();
        // Level 12 has no chest behind it.
        visitor.GoTo(12, ContentsOpenType.SingleQuest);
        // The wish opens by itself, and leads into the level.
        visitor.Until(static () => Visitor.Popup == PopupID.SingleQuest);
        visitor.Tap("play");
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        return visitor;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_result_shows_the_progress_of_the_wish_and_a_touch_hurries_it(bool isHurried)
    {
        using var visitor = PlayForTheWish();
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Until(() => visitor.World.Root.FindAll<UIResult>(false).Count > 0);

        visitor.Until(() => visitor.World.Root.FindAll<UILevelGain>(false).Count > 0);
        var started = visitor.World.Clock.Now;
        if (isHurried) visitor.Tap(new Vector2(20, 20));
        visitor.Until(() => !visitor.World.Root.FindAll<UILevelIcon>(false).Exists(static icon => icon.IsPlaying));
        Assert.InRange(visitor.World.Clock.Now - started, 0, isHurried ? 0.2f : 5);
        Assert.Empty(visitor.World.Root.FindAll<UILevelGain>(false));
        var wish = Visitor.Player.Wish!;
        var goal = wish.GetRow()!.missionGoalCount;
        Assert.True(wish.progress > 0);
        Assert.Contains($"{wish.progress} / {goal}",
            visitor.World.Root.Find<UIResult>()!.Node.FindAll<UILevelIcon>(false).Select(static icon => icon.Node.Find<Text>()!.Value));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A hard level counts three times for the wish, but once for the chest.</summary>
    [Fact]
    public void The_result_of_a_hard_level_shows_each_gain_alone_with_its_factor()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(20, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        visitor.StartLevel();
        Assert.True(visitor.Level.DisplayDifficulty > DisplayDifficultyType.Normal);
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        List<string> told = [];
        visitor.Until(() =>
        {
            var words = string.Join(" ", visitor.World.Root.FindAll<UILevelGain>(false)
                .SelectMany(static gain => gain.Node.FindAll<Text>(false)).Select(static text => text.Value));
            if (words != "" && (told.Count == 0 || told[^1] != words)) told.Add(words);
            return told.Count > 0 && !visitor.World.Root.FindAll<UILevelIcon>(false).Exists(static icon => icon.IsPlaying);
        });
        Assert.Equal(["+1", "+3 ×3"], told);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>`wish`: ID of the wish, which lacks a single piece. The level has pieces for wish 1, but none for wish 4. New events are shown even
    /// if their goal is far, but not before they were introduced.</summary>
    [Theory]
    [InlineData(1, 3, "chest wish parade", "wish missions")]
    [InlineData(4, 3, "chest missions parade", "missions parade")]
    [InlineData(1, 0, "wish parade decoration", "wish decoration")]
    [InlineData(1, 0, "chest", "chest", false)]
    public void The_card_shows_the_nearest_goals_and_the_result_those_that_have_moved(int wish, int winsForDecoration,
        string ahead, string moved, bool areIntroduced = true)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 12, 14, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(61);
        visitor.LookAround();
        Visitor.ChangeRecord(record =>
        {
            (record.wish!.ID, record.wish.size, record.wish.progress) = (wish, 0, DataManager.I.GetMissionData(wish)!.missionGoalCount - 1);
            foreach (var season in record.seasonDataList) season.currentObjectiveCount = winsForDecoration;
            // The parade wants three levels.
            (record.paradeMission!.ID, record.paradeMission.size, record.paradeMission.progress) = (8, 0, 0);
            // Any clover brings the task past its half, however the pieces fall.
            record.basicMissionData.ID = 11;
            (record.basicMissionData.currentMissionData!.ID, record.basicMissionData.currentMissionData.progress) = (411, 19);
        });
        if (areIntroduced) Introduce();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Equal(ahead, NamesIn(visitor.Find("levelIcons")!));

        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.WinLevel(0);
        Assert.Equal(moved, NamesIn(visitor.Find("levelIcons")!));
        Assert.Empty(visitor.Errors);

        static void Introduce()
        {
            Visitor.Player.Wish!.NoteIntroduced();
            BasicMissionChain.NoteIntroduced();
            Global.ChangeNotes(static notes => notes.lastOpenedParadeTicks = GameTimeManager.UtcNow.Ticks);
            Global.SeasonManager.FindRunning<SeasonDecoration>()!.TakeFirstLook();
        }

        static string NamesIn(Node icons) => string.Join(" ", icons.FindAll<UILevelIcon>(false).Select(static icon => icon.Node.Name));
    }

    [Fact]
    public void Goals_on_the_card_are_sorted_by_their_distance_with_the_race_first()
    {
        var icon = Picture.Get("ui/star");
        ALevelProgress.State race = new(9, 10, icon, Rank: 2), chest = new(9, 10, icon), parade = new(98, 100, icon),
            league = new(120, 0, icon, Rank: 1) { ToNextPlace = 1 };
        Assert.Equal([race, chest, league, parade], new[] { parade, league, chest, race }.OrderBy(static state => state.Distance));
    }

    [Fact]
    public void The_energy_of_a_level_is_counted_when_it_arrives_at_the_island_button()
    {
        using var visitor = PlayForTheWish();
        var before = Visitor.Player.GetEnergy();
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Until(() => visitor.World.Root.Find<UIResult>()?.Node.Child("home")!.Active == true);
        visitor.Tap("home");
        Text Counter() => visitor.World.Root.Find<UIIslandEnergy>()!.Node.Child("value")!.Require<Text>();
        visitor.Until(() => Visitor.Page == PageID.NewLobby && UIFlyingIcon.IsAnyUnderWay);
        Assert.True(Visitor.Player.GetEnergy() > before);
        Assert.Equal($"{before}", Counter().Value);
        visitor.Until(static () => !UIFlyingIcon.IsAnyUnderWay);
        visitor.Wait(0.1f);
        Assert.Equal($"{Visitor.Player.GetEnergy()}", Counter().Value);
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_loading_screen_only_comforts_players_who_have_lost(bool isLost)
    {
        using var visitor = PlayForTheWish();
        if (isLost) visitor.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
        else
        {
            visitor.Level.ResultEvaluator.ForceClear = true;
            visitor.PlayToTheEnd();
        }
        visitor.Until(() => visitor.Level.State == InGameState.End);
        Assert.Equal(isLost ? ResultID.Fail : ResultID.Clear, visitor.Level.ResultID);
        visitor.Level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.LoadingOutGame);
        var tip = visitor.World.Root.Find<UILoadingOutGame>()!.Node.FindAll<Text>(false).Single(static text => text.Value != "").Value;
        Assert.Equal(isLost, tip == StringDataManager.I.GetString("tip.easier"));
    }

    /// <summary>`won`: levels won since the last chest; null after the last one. `opened`: level of the last opened chest.
    /// Until the next one is opened, the count stays full.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(5, 4)]
    [InlineData(6, 5)]
    [InlineData(6, 0, 5)]
    [InlineData(14, 3)]
    [InlineData(20, 4)]
    [InlineData(28, 7)]
    [InlineData(9999, null)]
    public void Each_win_counts_towards_the_next_chest(int level, int? won, int opened = 0)
    {
        using var world = new RuleWorld().WithPlayer(null);
        var player = new PlayerView();
        player.SetInfo(new() { level = level, lastRewardedLevelMilestone = opened });
        Assert.Equal(won, new MilestoneProgress().Of(player)?.Value);
    }

    /// <summary>The wish of this test counts won levels.</summary>
    [Fact]
    public void Leaving_a_level_names_no_loss_for_goals_that_only_count_wins()
    {
        using var visitor = PlayForTheWish();
        PopupManager.I.Push(PopupID.InGameQuitConfirm, new UIInGameQuitConfirm.Param(false));
        Assert.Empty(visitor.World.Root.Find<UIInGameQuitConfirm>()!.Node.FindAll<UILevelIcon>(false));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>At this moment the player also decides whether to buy more moves.</summary>
    [Fact]
    public void Leaving_a_level_first_names_the_chest_that_it_could_win()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(MilestoneProgress.FindFrom(30), ContentsOpenType.BasicMission);
        visitor.StartLevel();
        for (var moves = 0; moves < 6; moves++) visitor.TapBoard();
        visitor.Until(() => !visitor.Level.Logic.IsStrictPlayingOrWaiting());
        PopupManager.I.Push(PopupID.InGameQuitConfirm, new UIInGameQuitConfirm.Param(false));
        var first = visitor.World.Root.Find<UIInGameQuitConfirm>()!.Node.FindAll<UILevelIcon>(false)[0];
        Assert.Equal(("chest", true), (first.Node.Name, first.IsDone));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_result_that_fails_to_open_still_leads_on()
    {
        using var visitor = PlayForTheWish();
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Until(() => visitor.World.Root.FindAll<UIResult>(false).Count > 0);
        visitor.World.Root.Find<UIResult>()!.Show(new(null, null, null!));
        visitor.Until(() => visitor.World.Root.Find<UIResult>()!.Node.Child("next")!.Active);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.NotEmpty(visitor.Errors);
    }

    /// <summary>`task`: ID of a fair task that asks for toadstools, and of one that asks for blockers.</summary>
    [Theory]
    [InlineData(4101), InlineData(4421)]
    public void What_flies_to_the_fair_task_matches_its_count_and_is_lost_with_the_level(int task)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.BasicMission), ContentsOpenType.BasicMission);
        visitor.LookAround();
        Visitor.ChangeRecord(record => record.basicMissionData.currentMissionData!.ID = task);
        visitor.Tap("play");
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        var (shown, rising) = (0, visitor.Level.MissionManager.OnShowBasicMissionEffectOnPlay);
        visitor.Level.MissionManager.OnShowBasicMissionEffectOnPlay = (mission, count, place) =>
        {
            shown += count;
            rising!(mission, count, place);
        };
        Assert.Empty(LookAtPause(visitor));
        for (var moves = 0; moves < 6; moves++) visitor.TapBoard();
        visitor.Until(() => !visitor.Level.Logic.IsStrictPlayingOrWaiting());

        var mission = DataManager.I.GetMissionData(Visitor.Player.BasicMissionData.currentMissionData!.ID)!;
        Assert.True(shown > 0);
        Assert.Equal(visitor.Level.MissionManager.GetElementMissionCount(mission.GetMissionTypeData()!), shown);

        // The pause shows the progress after a win. The question before leaving shows what is lost.
        var lost = Math.Min(shown * BasicMissionChain.Row.missionCountWeight, mission.missionGoalCount);
        Assert.Contains($"{lost} / {mission.missionGoalCount}", LookAtPause(visitor));
        visitor.Press(Key.Escape);
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Popup == PopupID.InGameQuitConfirm);
        Assert.Equal($"+{lost}", visitor.World.Root.Find<UIInGameQuitConfirm>()!.Node.FindAll<UILevelIcon>(false).Single().Node.Find<Text>()!.Value);
        Assert.Equal(0, Visitor.Player.BasicMissionData.currentMissionData!.progress);
        Assert.Empty(visitor.Errors);
    }

    static List<string> LookAtPause(Visitor visitor)
    {
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        var shown = visitor.World.Root.Find<UIInGameOption>()!.Node.FindAll<UILevelIcon>(false)
            .ConvertAll(static icon => icon.Node.Find<Text>()!.Value);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        return shown;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(6)]
    public void With_unlimited_lives_leaving_only_asks_if_progress_is_lost(int moves)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.BasicMission), ContentsOpenType.BasicMission);
        visitor.LookAround();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "settimebaseditem Heart 30" });
        visitor.StartLevel();
        for (var move = 0; move < moves; move++) visitor.TapBoard();
        visitor.Until(() => !visitor.Level.Logic.IsStrictPlayingOrWaiting());

        visitor.Press(Key.Escape);
        visitor.Tap("leave");
        if (moves > 0) visitor.Tap("quit");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Empty(visitor.Errors);
    }
}

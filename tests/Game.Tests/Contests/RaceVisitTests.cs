using Fernwick;

namespace Game.Tests;

/// <summary>Races in the running game, several on each weekend.</summary>
public class RaceVisitTests
{
    static ContestVisitor RunToTheLastStep()
    {
        var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        for (var i = 0; i < Goal - 1; i++) visitor.SkipLevel();
        return visitor;
    }

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;
    static PlayerRecord.ContestData Contests => Visitor.Player.Contests;

    [Fact]
    public void A_race_can_begin_after_a_restart_during_the_search_for_rivals()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Until(static () => ProgressDimmer.I.IsEnabled());
        Global.I.RestartApplication();
        visitor.Wait(0.1f);
        visitor.Enter();
        visitor.LookAround();
        visitor.Open("race", PopupID.PonyRacePlay);
        visitor.Tap("join");
        visitor.LookAround(PopupID.PonyRace);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_race_that_ends_while_the_track_is_open_is_paid_when_it_opens_again()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        for (var i = 0; i < Goal; i++) visitor.SkipLevel();
        Assert.True(Contests.IsEndedPonyRace());
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Open("race", PopupID.PonyRace);
        visitor.Tap("claim");
        visitor.Until(static () => Contests.IsReadyToStartPonyRace());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The podium even opens if the player has touched the screen to go on to the next level.</summary>
    [Fact]
    public void The_podium_is_shown_at_the_first_return_to_the_fair()
    {
        using var visitor = RunToTheLastStep();
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var record = RecordKeeper.I.LoadRecord(key)!;
        foreach (var (i, racer) in record.contests.ponyRaceData.competitorList!.Index())
            (racer.currentLevel, racer.lockUpdate, racer.lastUpdateTicks) = (racer.startLevel + (i < 2 ? Goal : 0), i < 2, visitor.Clock.Now.Ticks);
        RecordKeeper.I.SaveRecord(key, record);
        Global.UpdatePlayer(record);
        visitor.Clock.Now = visitor.Clock.Now.AddMinutes(4);

        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Wait(0.2f);
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal((PopupID.PonyRace, 3), (Visitor.Popup, Contests.CalculatePonyRaceRanking()));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The numbers are the levels that each of the four rivals and the player have won. The text names only places with a prize.</summary>
    [Theory]
    [InlineData(new[] { 0, 0, 0, 0 }, 0, "Win levels to run ahead of the others!")]
    [InlineData(new[] { 6, 6, 0, 0 }, 0, "{0} has won.\n1 level to place 3")]
    [InlineData(new[] { 3, 2, 1, 0 }, 4, "In the lead!\n2 levels to the finish!")]
    [InlineData(new[] { 5, 4, 3, 2 }, 1, "3 levels to place 3")]
    [InlineData(new[] { 5, 3, 1, 0 }, 2, "2 levels to place 2")]
    [InlineData(new[] { 6, 3, 2, 2 }, 4, "{0} has won.\n2 levels to place 2")]
    [InlineData(new[] { 6, 6, 1, 0 }, 2, "{0} has won.\n4 levels to place 3")]
    public void The_track_names_the_levels_to_the_next_place(int[] others, int mine, string text)
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        Visitor.ChangeRecord(record =>
        {
            var race = record.contests.ponyRaceData;
            (race.currentLevel, race.winnersStreak) = (race.startLevel + mine, 1);
            foreach (var (i, racer) in race.competitorList.Index()) (racer.currentLevel, racer.gainToCome) = (racer.startLevel + others[i], 0);
        });
        PopupManager.I.Push(PopupID.PonyRace);
        visitor.Wait(0.1f);
        // Wait until the ponies have run.
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var first = PonyRaceStandings.GetPonyRacers(Visitor.Player)[0].NickName;
        Assert.Equal(string.Format(text, first), visitor.Find("description")!.Find<Text>()!.Value);
        Assert.Equal(others.Contains(Goal) ? "pony_race.streak_over" : "pony_race.streak_desc",
            visitor.Find("streakOfTrack")!.Find("hint")!.Find<Text>()!.Key);
        Assert.False(visitor.Find("streakOfTrack")!.Rect!.WorldBox.Overlaps(visitor.Find("play")!.Rect!.WorldBox));
        Assert.Equal(others.Count(steps => steps >= mine), PonyRaceStandings.GetPonyRacers(Visitor.Player).FindIndex(static racer => racer.IsMe));
    }

    [Fact]
    public void Ponies_reach_the_goal_in_the_order_of_their_places()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        var record = Visitor.Player.ToRecord();
        var (race, now) = (record.contests.ponyRaceData, visitor.Clock.Now.Ticks);
        (race.currentLevel, race.lastUpdateTicks) = (race.startLevel + Goal, now);
        var rival = race.competitorList[0];
        (rival.currentLevel, rival.lockUpdate, rival.lastUpdateTicks) = (rival.startLevel + Goal, true, now - 1);
        Global.UpdatePlayer(record);
        var racers = PonyRaceStandings.GetPonyRacers(Visitor.Player);
        Assert.Equal([1, 0], racers.Take(2).Select(static racer => racer.Lane));
        Global.ChangeNotes(notes => notes.ponyRaceRecordList = racers.ConvertAll(static racer =>
            new PlayerNotes.RaceLastRecord { deviceID = racer.ID ?? "", lastLevel = racer.IsMe ? Goal - 1 : Math.Min(racer.Steps, 3) }));
        PopupManager.I.Push(PopupID.PonyRace);
        UIPonyRaceRail[] Arrived() => [.. visitor.World.Root.FindAll<UIPonyRaceRail>(false).Where(static rail => rail.Steps >= Goal)];
        visitor.Until(() => Arrived().Length > 0);
        var first = Assert.Single(Arrived());
        Assert.Equal(racers[0].NickName, first.Node.FindAll<Text>(false).Select(static text => text.Value).First(text => text == racers[0].NickName));
        visitor.Until(() => Arrived().Length == 2);
    }

    [Fact]
    public void Places_are_shown_before_the_ponies_run()
    {
        using var visitor = RunToTheLastStep();
        visitor.Tap("race");
        visitor.Until(static () => Visitor.Popup == PopupID.PonyRace);
        var rails = visitor.World.Root.FindAll<UIPonyRaceRail>(false);
        Assert.All(rails, static rail => Assert.Equal(0, rail.Steps));
        Assert.Equal(PonyRaceStandings.GetPonyRacers(Visitor.Player).OrderBy(static racer => racer.Lane).Select(static racer => $"{racer.Rank}"),
            new[] { 3, 0, 1, 2, 4 }.Select(lane => rails[lane].Node.Find("place")!.FindAll<Text>(false).Single().Value));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_touch_skips_the_run()
    {
        using var visitor = RunToTheLastStep();
        visitor.Tap("race");
        visitor.Until(() => visitor.World.Root.FindAll<UIPonyRaceRail>(false).Exists(static rail => rail.IsRunning));
        visitor.Tap(new Vector2(540, 1000));
        visitor.Wait(0.1f);
        Assert.Equal((PopupID.PonyRace, false), (Visitor.Popup, UIManager.IsDimmerEnabled()));
        Assert.Contains(visitor.World.Root.FindAll<UIPonyRaceRail>(false), static rail => rail.Steps == Goal - 1);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_track_can_be_closed_during_the_run()
    {
        using var visitor = RunToTheLastStep();
        visitor.Tap("race");
        visitor.Until(() => visitor.World.Root.FindAll<UIPonyRaceRail>(false).Exists(static rail => rail.IsRunning));
        visitor.Tap(visitor.Find("close")!.Rect!.WorldBox.Center);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player has plenty of the things in both parts of the prize, so coins replace them.</summary>
    [Fact]
    public void The_first_prize_is_what_the_invitation_has_shown()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        Visitor.ChangeRecord(static record =>
        {
            for (var id = BoosterIDs.Dart; id < BoosterIDs.Dart + 4; id++) record.rewardedUserAssetData.AddBoosterCount(id, 5);
            record.contests.ponyRaceData.winnersStreak = 5;
            record.LayOutPrizes(DataManager.I.GetDatas<PonyRaceRewardData>().Select(static row => row.rewardID));
        });
        PopupManager.I.Push(PopupID.PonyRacePlay, new UIPonyRacePlay.Param(IsOnlyInfo: true));
        visitor.Wait(0.1f);
        var shown = visitor.World.Root.Find<UIPonyRacePlay>()!.Node.Find<UIRewardRow>()!.Node.FindAll<UIRewardIcon>()
            .ConvertAll(static icon => icon.Item);
        List<RewardItem> paid = [];
        ProtocolManager.I.Ask<Protocol_PonyRaceGetReward.ResponseParam>(ProtocolID.PonyRaceGetReward,
            new Protocol_PonyRaceGetReward.RequestParam { rank = 1 },
            response => paid = RewardItems.ItemsIn(GameRewardData.SumOf([response.baseReward, response.additionalReward])));
        visitor.Until(() => paid.Count > 0);
        Assert.Equal(paid, shown);
    }

    [Fact]
    public void A_race_is_offered_while_enough_levels_are_left()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        var last = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)!.maxLevel;
        int[] levels = [last - Goal + 1, last - Goal + 2, last + 1];
        Assert.Equal([PonyRaceStage.Open, PonyRaceStage.Closed, PonyRaceStage.Closed], levels.Select(level =>
        {
            var record = Visitor.Player.ToRecord();
            record.level = level;
            Global.UpdatePlayer(record);
            return PonyRaceStandings.GetPonyRaceStage(Visitor.Player);
        }));
    }

    [Fact]
    public void The_result_of_a_level_tells_how_the_race_has_changed()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        visitor.Tap("close");
        // Lock the rivals, so that they win nothing more.
        Visitor.ChangeRecord(static record => record.contests.ponyRaceData.competitorList
            .ForEach(static racer => (racer.currentLevel, racer.gainToCome, racer.lockUpdate) = (racer.startLevel, 0, true)));
        Assert.Equal(StringDataManager.I.GetString("pony_race.lead", 1), NewsOfWin());
        Visitor.ChangeRecord(static record => record.contests.ponyRaceData.competitorList[0].currentLevel += 3);
        var name = PonyRaceStandings.GetPonyRacers(Visitor.Player)[0].NickName;
        foreach (var text in new[] { "chased", "beside", "passed" })
        {
            visitor.LeaveResult();
            Assert.Equal(StringDataManager.I.GetString($"pony_race.{text}", name), NewsOfWin());
            // The rival in the text also runs beside the player.
            Assert.Equal(PonyRaceStandings.GetPonyRacers(Visitor.Player).Find(racer => racer.NickName == name)!.Portrait,
                visitor.World.Root.Find<UIPonyRaceView>()!.Node.Find("rival")!.Require<Image>().Picture);
        }

        string NewsOfWin()
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            return visitor.World.Root.Find<UIContestNews>()!.Node.Find<Text>()!.Value;
        }
    }

    /// <summary>The line names the next racer only if no leader is far ahead, or if a rival has won already.</summary>
    [Theory]
    [InlineData(1, new[] { 5, 2, 2, 1 }, "Race: Ann leads with 5 of 6!")]
    [InlineData(1, new[] { 4, 3, 2, 2 }, "Race: Ann leads with 4 of 6!")]
    [InlineData(4, new[] { 5, 3, 2, 1 }, "Race: Ann leads with 5 of 6!")]
    [InlineData(5, new[] { 5, 3, 2, 1 }, "Race: neck and neck with Ann!")]
    [InlineData(1, new[] { 3, 2, 0, 0 }, "Race: Ben is 1 level ahead")]
    [InlineData(5, new[] { 3, 2, 1, 0 }, "Race: you lead by 2 levels")]
    [InlineData(5, new[] { 6, 3, 1, 0 }, "Race: Ann got there first!")]
    [InlineData(1, new[] { 6, 5, 3, 0 }, "Race: Cleo is 2 levels ahead")]
    public void The_line_about_the_race_names_the_rival_to_watch(int steps, int[] others, string text)
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        var record = Visitor.Player.ToRecord();
        var race = record.contests.ponyRaceData;
        race.currentLevel = race.startLevel + steps;
        foreach (var (i, racer) in race.competitorList!.Index())
            (racer.currentLevel, racer.nickName, racer.gainToCome) = (racer.startLevel + others[i], new[] { "Ann", "Ben", "Cleo", "Dora" }[i], 0);
        Global.UpdatePlayer(record);
        Assert.Equal(text, PonyRaceStandings.DescribeNext(Visitor.Player)!.Value.Text);
    }

    /// <summary>`seconds`: how long the player reads the result before opening the track.
    /// One rival wins a level one to three minutes after each win.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(15)]
    [InlineData(100)]
    [InlineData(300)]
    public void The_track_first_shows_the_standings_of_the_last_win(int seconds)
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        visitor.Tap("close");
        for (var win = 1; win < 4; win++)
        {
            visitor.SkipLevel();
            var told = Steps();
            visitor.Clock.Now = visitor.Clock.Now.AddSeconds(seconds);
            Assert.Equal(told, Steps());
            visitor.Open("race", PopupID.PonyRace);
            visitor.Until(() => Shown().SequenceEqual(told));
            visitor.Clock.Now = visitor.Clock.Now.AddMinutes(4);
            visitor.Until(() => Shown().Sum() > told.Sum());
            Assert.Contains(win, Shown());
            visitor.Tap("close");
            visitor.Until(static () => Visitor.Popup == PopupID.None);
        }
        Assert.Empty(visitor.Errors);

        // Returns the steps of all racers, the largest number first.
        static int[] Steps() => [.. PonyRaceStandings.GetPonyRacers(Visitor.Player).Select(static racer => racer.Steps).OrderDescending()];
        int[] Shown() => [.. visitor.World.Root.FindAll<UIPonyRaceRail>(false).Select(static rail => (int)rail.Steps).OrderDescending()];
    }

    [Fact]
    public void Ten_races_are_run_and_paid_in_the_fair()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        for (var race = 0; race < 10; race++)
        {
            if (race > 0 && race % ConstDataManager.I.Data.ponyRaceParticipationCap == 0)
            {
                // No race is left until the next weekend.
                Assert.Equal(PonyRaceStage.Closed, PonyRaceStandings.GetPonyRaceStage(Visitor.Player));
                visitor.Clock.Now = visitor.Clock.Now.Date.AddDays(7);
                visitor.ComeIn();
            }
            // The next race is offered right after the last one.
            visitor.Open("race", PopupID.PonyRacePlay);
            visitor.Tap("join");
            if (race == 0) visitor.GiveName("Clover");
            visitor.Open("race", PopupID.PonyRace);
            Assert.Equal(4, Contests.ponyRaceData.competitorList.Count);
            visitor.Tap("close");
            visitor.Until(static () => Visitor.Popup == PopupID.None);

            visitor.WinLevels(3);
            visitor.Open("race", PopupID.PonyRace);
            visitor.Tap("close");
            visitor.Until(static () => Visitor.Popup == PopupID.None);
            visitor.WinLevels(Goal - 3);
            visitor.Meet(PopupID.PonyRace);
            var (rank, streak) = (Contests.CalculatePonyRaceRanking(), Contests.ponyRaceData.winnersStreak);
            visitor.Tap("claim");
            if (rank <= 3) visitor.TakeReward();
            visitor.Until(static () => Contests.IsReadyToStartPonyRace());
            Assert.Equal(rank == 1 ? streak + 1 : 0, Contests.ponyRaceData.winnersStreak);
        }
        Assert.Equal(10, Contests.ponyRaceData.accumulatedAttendedCount);
        Assert.Empty(visitor.Errors);
    }
}

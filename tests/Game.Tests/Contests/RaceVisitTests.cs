using Fernwick;

namespace Game.Tests;

/// Races as a player meets them: four on each weekend.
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
    public void Who_begins_the_game_again_during_the_search_finds_others_the_next_time()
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
    public void A_race_that_ends_before_the_players_eyes_keeps_nobody()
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

    /// At once, also before those who touch on towards the next level.
    [Fact]
    public void The_third_place_is_celebrated_at_the_first_arrival()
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

    /// Four others, the player last. Places without a prize are nothing to run for, and no victory is promised once somebody has arrived.
    [Theory]
    [InlineData(new[] { 0, 0, 0, 0 }, 0, "Win levels to run ahead of the others!")]
    [InlineData(new[] { 6, 6, 0, 0 }, 0, "{0} has won.\n1 level to place 3")]
    [InlineData(new[] { 3, 2, 1, 0 }, 4, "In the lead!\n2 levels to the finish!")]
    [InlineData(new[] { 5, 4, 3, 2 }, 1, "3 levels to place 3")]
    [InlineData(new[] { 5, 3, 1, 0 }, 2, "2 levels to place 2")]
    [InlineData(new[] { 6, 3, 2, 2 }, 4, "{0} has won.\n2 levels to place 2")]
    [InlineData(new[] { 6, 6, 1, 0 }, 2, "{0} has won.\n4 levels to place 3")]
    public void The_track_says_what_the_next_wins_bring(int[] others, int mine, string text)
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
        // First they run there.
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var first = PonyRaceStandings.GetPonyRacers(Visitor.Player)[0].NickName;
        Assert.Equal(string.Format(text, first), visitor.Find("description")!.Find<Text>()!.Value);
        Assert.Equal(others.Contains(Goal) ? "pony_race.streak_over" : "pony_race.streak_desc",
            visitor.Find("streakOfTrack")!.Find("hint")!.Find<Text>()!.Key);
        Assert.False(visitor.Find("streakOfTrack")!.Rect!.WorldBox.Overlaps(visitor.Find("play")!.Rect!.WorldBox));
        Assert.Equal(others.Count(steps => steps >= mine), PonyRaceStandings.GetPonyRacers(Visitor.Player).FindIndex(static racer => racer.IsMe));
    }

    [Fact]
    public void Who_has_arrived_before_the_player_is_seen_to()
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
        UIPonyRail[] Arrived() => [.. visitor.World.Root.FindAll<UIPonyRail>(false).Where(static rail => rail.Steps >= Goal)];
        visitor.Until(() => Arrived().Length > 0);
        var first = Assert.Single(Arrived());
        Assert.Equal(racers[0].NickName, first.Node.FindAll<Text>(false).Select(static text => text.Value).First(text => text == racers[0].NickName));
        visitor.Until(() => Arrived().Length == 2);
    }

    [Fact]
    public void All_places_are_told_before_the_ponies_run_there()
    {
        using var visitor = RunToTheLastStep();
        visitor.Tap("race");
        visitor.Until(static () => Visitor.Popup == PopupID.PonyRace);
        var rails = visitor.World.Root.FindAll<UIPonyRail>(false);
        Assert.All(rails, static rail => Assert.Equal(0, rail.Steps));
        Assert.Equal(PonyRaceStandings.GetPonyRacers(Visitor.Player).OrderBy(static racer => racer.Lane).Select(static racer => $"{racer.Rank}"),
            new[] { 3, 0, 1, 2, 4 }.Select(lane => rails[lane].Node.Find("place")!.FindAll<Text>(false).Single().Value));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_touch_brings_the_ponies_to_where_they_are()
    {
        using var visitor = RunToTheLastStep();
        visitor.Tap("race");
        visitor.Until(() => visitor.World.Root.FindAll<UIPonyRail>(false).Exists(static rail => rail.IsRunning));
        visitor.Tap(new Vector2(540, 1000));
        visitor.Wait(0.1f);
        Assert.Equal((PopupID.PonyRace, false), (Visitor.Popup, UIManager.IsDimmerEnabled()));
        Assert.Contains(visitor.World.Root.FindAll<UIPonyRail>(false), static rail => rail.Steps == Goal - 1);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Who_wants_to_leave_while_they_run_is_let_go()
    {
        using var visitor = RunToTheLastStep();
        visitor.Tap("race");
        visitor.Until(() => visitor.World.Root.FindAll<UIPonyRail>(false).Exists(static rail => rail.IsRunning));
        visitor.Tap(visitor.Find("close")!.Rect!.WorldBox.Center);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Empty(visitor.Errors);
    }

    /// The player has plenty of what both of its parts hold, so that comes as coins.
    [Fact]
    public void The_golden_chest_holds_what_the_invitation_has_shown()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        Visitor.ChangeRecord(static record =>
        {
            for (var id = BoosterIDs.DART; id < BoosterIDs.DART + 4; id++) record.rewardedUserAssetData.AddBoosterCount(id, 5);
            record.contests.ponyRaceData.winnersStreak = 5;
            record.LayOutPrizes(DataManager.I.GetDatas<PonyRaceRewardData>(DataManager.Key.PonyRaceRewardData).Select(static row => row.rewardID));
        });
        PopupManager.I.Push(PopupID.PonyRacePlay, new UIPonyRacePlay.Param(IsOnlyInfo: true));
        visitor.Wait(0.1f);
        var shown = visitor.World.Root.Find<UIPonyRacePlay>()!.Node.Find<UIRewardRow>()!.Node.FindAll<UIRewardIcon>().ConvertAll(static icon => icon.Item);
        List<RewardItem> paid = [];
        ProtocolManager.I.Ask<Protocol_PonyRaceGetReward.ResponseParam>(ProtocolID.PonyRaceGetReward,
            new Protocol_PonyRaceGetReward.RequestParam { rank = 1 },
            response => paid = RewardItems.ItemsIn(GameRewardData.SumOf([response.baseReward, response.additionalReward])));
        visitor.Until(() => paid.Count > 0);
        Assert.Equal(paid, shown);
    }

    [Fact]
    public void A_race_is_offered_as_long_as_all_its_levels_lie_ahead()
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
    public void The_result_of_a_level_tells_what_it_has_changed()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        visitor.JoinFirst(PopupID.PonyRacePlay);
        visitor.Meet(PopupID.PonyRace);
        visitor.Tap("close");
        // They stay where they are.
        Visitor.ChangeRecord(static record => record.contests.ponyRaceData.competitorList
            .ForEach(static racer => (racer.currentLevel, racer.gainToCome, racer.lockUpdate) = (racer.startLevel, 0, true)));
        Assert.Equal(StringDataManager.I.GetString("pony_race.lead", 1), NewsOfWin());
        Visitor.ChangeRecord(static record => record.contests.ponyRaceData.competitorList[0].currentLevel += 3);
        var name = PonyRaceStandings.GetPonyRacers(Visitor.Player)[0].NickName;
        foreach (var text in new[] { "chased", "beside", "passed" })
        {
            visitor.LeaveResult();
            Assert.Equal(StringDataManager.I.GetString($"pony_race.{text}", name), NewsOfWin());
            // Who is named runs beside the player.
            Assert.Equal(PonyRaceStandings.GetPonyRacers(Visitor.Player).Find(racer => racer.NickName == name)!.Portrait,
                visitor.World.Root.Find<UIRaceView>()!.Node.Find("rival")!.Require<Image>().Picture);
        }

        string NewsOfWin()
        {
            visitor.StartLevel();
            visitor.WinLevel(0);
            return visitor.World.Root.Find<UILeagueNews>()!.Node.Find<Text>()!.Value;
        }
    }

    /// A neighbour is only named where nobody gets away.
    [Theory]
    [InlineData(1, new[] { 5, 2, 2, 1 }, "Race: Ann leads with 5 of 6!")]
    [InlineData(1, new[] { 4, 3, 2, 2 }, "Race: Ann leads with 4 of 6!")]
    [InlineData(4, new[] { 5, 3, 2, 1 }, "Race: Ann leads with 5 of 6!")]
    [InlineData(5, new[] { 5, 3, 2, 1 }, "Race: neck and neck with Ann!")]
    [InlineData(1, new[] { 3, 2, 0, 0 }, "Race: Ben is 1 level ahead")]
    [InlineData(5, new[] { 3, 2, 1, 0 }, "Race: you lead by 2 levels")]
    public void The_line_of_the_race_names_who_gets_away(int steps, int[] others, string text)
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

    /// However long the player has read that. The first rival gets on within seconds of each win, and the others in the minutes after it.
    [Theory]
    [InlineData(0)]
    [InlineData(15)]
    [InlineData(100)]
    [InlineData(300)]
    public void The_track_shows_what_the_result_has_told_before_anybody_gets_on(int seconds)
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

        // The furthest first.
        static int[] Steps() => [.. PonyRaceStandings.GetPonyRacers(Visitor.Player).Select(static racer => racer.Steps).OrderDescending()];
        int[] Shown() => [.. visitor.World.Root.FindAll<UIPonyRail>(false).Select(static rail => (int)rail.Steps).OrderDescending()];
    }

    [Fact]
    public void Ten_races_are_run_and_paid_in_the_fair()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 5, 9, 0, 0), 44, ContentsOpenType.PonyRace);
        for (var race = 0; race < 10; race++)
        {
            if (race > 0 && race % ConstDataManager.I.Data.ponyRaceParticipationCap == 0)
            {
                // No more until the next weekend.
                Assert.Equal(PonyRaceStage.Closed, PonyRaceStandings.GetPonyRaceStage(Visitor.Player));
                visitor.Clock.Now = visitor.Clock.Now.Date.AddDays(7);
                visitor.ComeIn();
            }
            // Others follow at once, before a level is played that would not count. At the start of a visit they wait behind their sign.
            visitor.Open("race", PopupID.PonyRacePlay);
            visitor.Tap("join");
            if (race == 0) visitor.GiveName("Clover");
            visitor.Meet(PopupID.PonyRace);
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

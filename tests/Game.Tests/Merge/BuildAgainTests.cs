using Fernwick;

namespace Game.Tests;

/// <summary>Players who have built all islands can build any of them again.</summary>
public sealed class BuildAgainTests : IDisposable
{
    readonly HeadlessMerge _player = new(1) { BuildsAgain = true };

    static int Last => Episodes.GetLastEpisodeID();
    PlayerRecord Record => _player.Record;

    public BuildAgainTests() => StandOnTheLastIsland();

    public void Dispose() => _player.Dispose();

    void StandOnTheLastIsland()
    {
        EpisodeRules.RefreshEpisode(Record, 1, Last, true);
        FinishIsland();
    }

    void FinishIsland()
    {
        foreach (var site in Record.mergeData.mergeBaseElementDataList.Where(static element => MergeIDs.IsSite(element.ID)))
            site.ID = Global.MergeHost.MergeChains.GetGoalElementID(site.ID);
    }

    static void SetLastIsland(int episodeID) =>
        DataManager.I.SetTable(DataManager.Key.VersionData, [new VersionData { ID = GameBuild.ApplicationVersion, maxEpisodeID = episodeID }]);

    PlayerView View()
    {
        var view = new PlayerView();
        view.SetInfo(Record);
        return view;
    }

    /// <summary>The islands are built one after the other, each with its own spawners. The promised reward is paid.
    /// Each island gets a star, and three at most.</summary>
    [Fact]
    public void Every_island_can_be_built_once_more()
    {
        using var errors = new Errors();
        Record.islandsBuiltAgain = [2, 3, 3, 3];
        for (var island = 1; island <= Last; island++)
        {
            var (energy, coins, spent, hasPaid) = (0, Record.GetCoin(), 0, false);
            var promised = EpisodeRules.GetRewardForBuildingAgain(Record, island).gold;
            Assert.Equal(MergeDeed.Sail, _player.Play());
            Assert.Equal((island, Last, true), (Record.mergeData.currentEpisodeID, Record.FarthestEpisodeID, Record.HasIslandToBuild));
            // The board has nothing from the last island, and only things that buildings want.
            Assert.Empty(Global.MergeHost.MergeRules.FindLeftovers(Record.mergeData));
            for (var moves = 0; Record.HasIslandToBuild; moves++)
            {
                Assert.InRange(moves, 0, 10_000);
                energy = Record.GetEnergy();
                var things = CountThings();
                if (_player.Play() == MergeDeed.Nothing)
                {
                    _player.Now += TimeSpan.FromHours(8);
                    Record.AddEnergy_Rewarded(20);
                }
                else spent += energy - Record.GetEnergy();
                hasPaid = CountThings() > things;
            }
            Assert.True(hasPaid);
            Assert.InRange(Record.GetCoin() - coins, promised, spent);
        }
        Assert.Equal([1, 2, 3, 1], Enumerable.Range(1, 4).Select(Record.CountIslandStars));
        Assert.Empty(errors.Messages);

        // The first islands bring power-ups, the others a part of a picture.
        int CountThings() => Record.GetPrePlayBoosterCount(PrePlayBoosterType.Line)
            + Record.seasonCollectionDataList.Sum(static kept => kept.frameOrderList.Count);
    }

    /// <summary>The new light is there from the beginning on, and stays when the island is finished.
    /// Further rounds after the last star keep the same light.</summary>
    [Fact]
    public void An_island_has_another_light_each_time_it_is_built_again()
    {
        var seen = new List<string>();
        for (var time = 0; time < 4; time++)
        {
            var promised = IslandLight.OfNext(Record, 2);
            Assert.True(EpisodeRules.BuildAgain(Record, 2));
            Assert.Equal(promised, IslandLight.Of(Record, 2));
            FinishIsland();
            if (time < PlayerRecord.MostIslandStars) Record.islandsBuiltAgain.Add(2);
            Assert.Equal(promised, IslandLight.Of(Record, 2));
            seen.Add(promised.Name);
        }
        Assert.Equal(["night", "autumn", "snow", "snow"], seen);
        Assert.Equal("", IslandLight.Of(Record, 3).Name);
    }

    /// <summary>The player can use the energy to build an island again.</summary>
    [Fact]
    public void Energy_left_on_the_board_of_the_last_island_is_paid_as_energy()
    {
        const int Bolt = 400001003;
        var reward = DataManager.I.GetRewardData(DataManager.I.GetMergeElementData(Bolt)!.rewardID)!;
        MergeRules.SetElementOnBoard(Record.mergeData, Bolt, Record.mergeData.mergeBoardData.FindEmptyCellData()!.coord);
        var energy = Record.GetEnergy();
        Assert.True(EpisodeRules.TidyLastIsland(Record));
        Assert.True(Record.GetEnergy() >= energy + reward.energy);
    }

    [Fact]
    public void Building_an_island_again_keeps_finished_islands_puzzles_and_pages()
    {
        Record.AddCoin_Rewarded(100);
        var bag = Record.mergeData.mergeElementInventoryData;
        bag.AddSlot();
        var (coins, slots) = (Record.GetCoin(), bag.GetListCount());
        var stored = MergeRules.SetElementOnBoard(Record.mergeData, 100001004, Record.mergeData.mergeBoardData.FindEmptyCellData()!.coord)!;
        bag.AddMergeElementDataUIDList(stored.UID);
        MergeRules.TakeOffBoard(Record.mergeData, stored);
        Assert.True(EpisodeRules.BuildAgain(Record, 2));

        // Things in the bag are paid for, and the bag keeps its slots.
        Assert.True(Record.GetCoin() > coins);
        Assert.Equal(slots, Record.mergeData.mergeElementInventoryData.GetListCount());
        EpisodeRules.RefreshMergeBoard(Record);
        var view = View();
        Assert.All(Enumerable.Range(1, Last),
            id => Assert.True(view.IsIslandClear(id) && view.IsPuzzleOpen(id) && view.IsPuzzlePieceAllCollected(id)));
        Assert.False(view.HasBuiltAllIslands);
        Assert.Equal(Record.episodePuzzleDataList.Count, Record.episodePuzzleDataList.DistinctBy(static puzzle => puzzle.episodeID).Count());
        var (episode, known) = (DataManager.I.GetEpisodeData(2)!, Record.mergeData.mergeCollectionData);
        Assert.All(episode.elementGroupIDs.Zip(episode.elementMaxStages), group => Assert.All(
            EpisodeData.GetMergeElementIDListUntilStage(DataManager.I, group.First, group.Second), id => Assert.True(known.IsUnlockedElementID(id))));
    }

    /// <summary>The record with more progress is kept if another computer has stayed on the last island.</summary>
    [Fact]
    public void Building_an_old_island_again_counts_as_progress()
    {
        var before = Record.Clone();
        EpisodeRules.BuildAgain(Record, 1);
        Record.deeds++;
        Assert.True(Record.HowFar.CompareTo(before.HowFar) > 0);
        Assert.Equal(Record.HowFar, Record.Clone().HowFar);
    }

    /// <summary>The player is building an old island again, or has just finished it.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_new_island_can_be_begun_as_soon_as_it_is_there(bool isFinished)
    {
        var last = Last;
        SetLastIsland(last - 1);
        StandOnTheLastIsland();
        Assert.True(EpisodeRules.BuildAgain(Record, 3));
        if (isFinished) FinishIsland();
        Assert.False(EpisodeRules.StartNextEpisode(Record));

        SetLastIsland(last);
        EpisodeRules.RefreshMergeBoard(Record);
        Assert.Equal((3, true), (Record.mergeData.currentEpisodeID, Record.HasIslandToBuild));
        Assert.False(EpisodeRules.BuildAgain(Record, 4));
        Assert.True(EpisodeRules.StartNextEpisode(Record));
        Assert.Equal((last, last, false), (Record.mergeData.currentEpisodeID, Record.FarthestEpisodeID, Record.IsBuildingAgain));
        Assert.Equal(0, Record.GetEpisodePuzzleData(last)!.GetPuzzlePieceCount());
        Assert.Equal((false, true), (View().IsIslandClear(last), View().IsIslandClear(last - 1)));
        Assert.Empty(Record.mergeData.spawnerUserDataList.Select(static spawner => spawner.GroupID)
            .Except(DataManager.I.GetEpisodeData(last - 1)!.spawnerGroupIDs));
    }

    /// <summary>An older version on another computer doesn't know the newest island, or that it was built.</summary>
    [Fact]
    public void An_older_version_keeps_the_progress_on_an_island_that_it_does_not_know()
    {
        Assert.True(EpisodeRules.BuildAgain(Record, 3));
        (Record.builtEpisodeID, Record.currentVersion) = (Last + 1, "99.0.0");
        EpisodeRules.RefreshMergeBoard(Record);
        FinishIsland();
        Assert.True(EpisodeRules.BuildAgain(Record, 4));
        Assert.Equal((4, Last + 1), (Record.mergeData.currentEpisodeID, Record.FarthestEpisodeID));

        // With the unknown island on the board, this version can't tell whether it is finished.
        Record.mergeData.currentEpisodeID = Last + 1;
        Assert.False(EpisodeRules.BuildAgain(Record, 1));
    }

    [Fact]
    public void No_island_can_be_built_again_while_another_one_is_unfinished()
    {
        using var world = new RuleWorld().WithPlayer(Record);
        Assert.Equal([false, false, true, false], new[] { 0, Last + 1, 1, 2 }.Select(Ask));
        Assert.Equal(1, RuleWorld.Record.mergeData.currentEpisodeID);

        bool Ask(int episodeID) => world.Ask<AResponseParam>(ProtocolID.BuildIslandAgain,
            new Protocol_BuildIslandAgain.RequestParam { episodeID = episodeID }).errorCode == ProtocolErrorCode.Success;
    }

    [Fact]
    public void Going_back_to_an_island_by_a_cheat_also_resets_the_progress()
    {
        EpisodeRules.BuildAgain(Record, 3);
        EpisodeRules.RefreshEpisode(Record, Record.FarthestEpisodeID, 5, true);
        Assert.Equal((5, false, false), (Record.FarthestEpisodeID, View().IsIslandClear(5), View().IsPuzzleOpen(6)));
    }
}

using Fernwick;
using static Game.Tests.IslandVisitor;

namespace Game.Tests;

/// <summary>Finished buildings and islands: their rewards, and the way to the next island.</summary>
public sealed class FinishedIslandVisitTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("merge").FullName;

    public void Dispose() => Patience.Delete(_folder);

    /// <summary>The coins only count from the moment in which the reward is taken.</summary>
    [Fact]
    public void Some_buildings_bring_a_reward_of_their_own()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        var row = DataManager.I.GetDatas<MergeGoalRewardData>()
            .First(static row => row.randomRewardIDs.Length > 0);
        EpisodeRules.RefreshEpisode(OwnRecord, 1, row.episodeID, true);
        var site = DataManager.I.GetEpisodeMergeGoalData(row.episodeID, row.lockedGoalElementID)!;
        var coins = visitor.Bring(site.consumeElementIDs);
        visitor.Until(() =>
        {
            Assert.Equal(coins, Visitor.Counted(CurrencyType.Coin));
            return Visitor.Popup == PopupID.Reward;
        });
        Assert.Equal(coins + DataManager.I.GetRewardData(row.randomRewardIDs[0])!.gold, OwnRecord.GetCoin());
        visitor.Wait(1);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup != PopupID.Reward && Visitor.Counted(CurrencyType.Coin) == OwnRecord.GetCoin());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_ship_takes_a_player_to_the_next_island()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        FinishIsland();
        visitor.Tap("ready");
        visitor.Tap("go");
        visitor.Until(static () => !UIManager.IsDimmerEnabled() && Island.currentEpisodeID == 2);
        visitor.Wait(3);
        Assert.Equal("", Global.MergePlay.MatchRecord());

        // The spawners begin at their first stage again, but the book still marks the higher stages as seen.
        PopupManager.I.Push(PopupID.MergeCollection, new UIMergeCollection.Param(Island.spawnerUserDataList[0].ID, true));
        visitor.Wait(0.5f);
        Assert.Equal([UIMergeCollectionUnit.State.Made, UIMergeCollectionUnit.State.Seen, UIMergeCollectionUnit.State.Seen],
            visitor.World.Root.Find<UIMergeCollectionSection>()!.Node.FindAll<UIMergeCollectionUnit>().Select(static unit => unit.Shown.state));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player can go to a level while the last building is still cheered.</summary>
    [Fact]
    public void The_ship_is_ready_even_if_the_player_left_the_last_building_for_a_level()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        var site = Island.mergeBaseElementDataList.First(static element => MergeIDs.IsSite(element.ID)).ID;
        foreach (var element in OwnRecord.mergeData.mergeBaseElementDataList.Where(element => MergeIDs.IsSite(element.ID) && element.ID != site))
            element.ID = Global.MergeHost.MergeChains.GetGoalElementID(element.ID);
        visitor.Bring(DataManager.I.GetEpisodeMergeGoalData(1, site)!.consumeElementIDs);
        Assert.True(Episodes.CheckComplete(Island));
        visitor.Tap(TopBar.I.UITopBar!.GetItem(CurrencyType.Energy)!.Node.WorldPosition);
        visitor.Until(static () => Visitor.Popup == PopupID.NotEnoughEnergy);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.PlayThrough(ResultID.Fail);
        visitor.LookAround();
        visitor.GoToBoard();
        Assert.True(visitor.Find("ready")?.IsActive);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player is paid for the things on the board, in the bag and beside the board.</summary>
    [Fact]
    public void The_counters_never_fall_while_the_leftovers_of_an_island_are_paid()
    {
        const int Energy = 400001003, Dipper = 100001004;
        using var visitor = IslandVisitor.AtBoard(21);
        var board = OwnRecord.mergeData;
        for (var i = 0; i < 2; i++)
        {
            var stored = MergeRules.SetElementOnBoard(board, Dipper, board.mergeBoardData.FindEmptyCellData()!.coord)!;
            board.mergeElementInventoryData.AddMergeElementDataUIDList(stored.UID);
            MergeRules.TakeOffBoard(board, stored);
            MergeRules.SetElementOnBoard(board, Energy, board.mergeBoardData.FindEmptyCellData()!.coord);
            board.mergeElementRewardInventoryData.AddMergeElementRewardData(Energy);
        }
        FinishIsland();
        visitor.Wait(0.5f);
        var (first, last, mostThings) = (Read(), Read(), 0);
        visitor.Tap("ready");
        visitor.Tap("go");
        while (Island.currentEpisodeID == 1 || UIManager.IsDimmerEnabled())
        {
            visitor.Wait(0.02f);
            if (!MergeManager.I!.MergeAnimationManager.HasThingsLeft)
                mostThings = Math.Max(mostThings,
                    MergeManager.I.Board.Cells.Count(static cell => cell.MergeBaseElement is { UID: 0, ID: Dipper or Energy }));
            var now = Read();
            Assert.True(now[0] >= last[0] && now[1] >= last[1], $"{string.Join(" ", last)} became {string.Join(" ", now)}");
            last = now;
        }
        Assert.Equal(4, mostThings);
        Assert.Equal([Visitor.Player.GetCoin(), Visitor.Player.GetEnergy()], last);
        Assert.True(last[0] > first[0] && last[1] > first[1]);
        Assert.Empty(visitor.Errors);

        static int[] Read() => [Visitor.Counted(CurrencyType.Coin), Visitor.Counted(CurrencyType.Energy)];
    }

    [Fact]
    public void The_cloud_is_told_of_a_new_island_at_once()
    {
        using var visitor = IslandVisitor.AtBoard(45);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Clover" });
        FinishIsland();
        visitor.Tap("ready");
        visitor.Tap("go");
        visitor.Wait(1);
        List<Fields>? told = null;
        CloudLink.I.Cloud.Read(CloudNames.LeagueCollectionID, [Visitor.Player.UserUID!])
            .HandleTask("Test.ReadDoc", (_, documents) => told = documents);
        visitor.Until(() => told is not null);
        Assert.Equal([2], PlayerDocument.ReadAll(told!).Select(static document => document.currentEpisode));
    }

    /// <summary>The next island didn't exist yet when the player finished this one.
    /// The finished island is cleared when the player comes back to it.</summary>
    [Fact]
    public void Players_who_wait_on_the_last_island_go_on_when_an_update_adds_one()
    {
        int last;
        using (var visitor = new IslandVisitor(_folder))
        {
            last = Episodes.GetLastEpisodeID();
            DataManager.I.SetTable(DataManager.Key.VersionData, [new VersionData { ID = GameBuild.ApplicationVersion, maxEpisodeID = last - 1 }]);
            EpisodeRules.RefreshEpisode(OwnRecord, 1, last - 1, true);
            visitor.GoTo(DataManager.I.GetEpisodeData(last)!.releaseLevel);
            visitor.LookAround();
            visitor.GoToBoard();
            FinishIsland();
            visitor.Wait(1);
            Assert.Null(visitor.Find("ready"));
            Assert.Contains(Island.mergeBaseElementDataList, static element => !MergeIDs.IsLandmark(element.ID));
            visitor.Tap("home");
            visitor.Until(static () => LobbyState.I.Mode == LobbyState.Main);
            visitor.LookAround();
            visitor.Tap("build");
            visitor.Until(static () => Island.mergeBaseElementDataList.TrueForAll(static element => MergeIDs.IsLandmark(element.ID)));
            visitor.Until(static () => !UIManager.IsDimmerEnabled());
            Assert.Equal("", Global.MergePlay.MatchRecord());
            visitor.SkipLevel();
        }
        using (var visitor = new IslandVisitor(_folder))
        {
            visitor.LookAround();
            Assert.True(visitor.Find("build")!.Find<UIAlertBadge>()!.Node.Child("mark")!.Active);
            visitor.Tap("build");
            visitor.Tap("ready");
            visitor.Tap("go");
            visitor.Until(() => !UIManager.IsDimmerEnabled() && Island.currentEpisodeID == last);
            Assert.Empty(Island.spawnerUserDataList.Select(static spawner => spawner.GroupID)
                .Except(DataManager.I.GetEpisodeData(last)!.spawnerGroupIDs));
            Assert.Empty(visitor.Errors);
        }
    }

    /// <summary>The game is killed in the middle of each deed. The player finds again what was on the disk then.</summary>
    [Theory, InlineData("drag"), InlineData("merge"), InlineData("sail")]
    public void A_killed_game_loses_nothing_on_the_island_and_pays_nothing_twice(string deed)
    {
        string belongings, remains;
        using (var visitor = IslandVisitor.AtBoard(21, _folder))
        {
            if (deed == "sail")
            {
                FinishIsland();
                visitor.Tap("ready");
                visitor.Tap("go");
                visitor.Wait(1.5f);
            }
            else
            {
                visitor.World.Input.PressPointer(On(3, 1));
                visitor.Wait(0.05f);
                visitor.World.Input.MovePointer(On(3, 2));
                visitor.Wait(0.05f);
                if (deed == "merge") visitor.World.Input.ReleasePointer(On(3, 2));
                visitor.Wait(0.05f);
            }
            belongings = Belongings;
            Assert.Equal(deed == "sail" ? 2 : 1, Island.currentEpisodeID);
            Assert.Equal(deed == "merge", Island.GetMergeBaseElementData(new Coord(3, 2))?.ID == 100001002);
            remains = Visitor.CopySave(_folder, Directory.CreateTempSubdirectory("merge").FullName);
        }
        using (var visitor = new IslandVisitor(remains))
        {
            Assert.Equal(belongings, Belongings);
            Assert.Empty(visitor.Errors);
        }
        Patience.Delete(remains);
    }

    /// <summary>Everything that the player could lose or get twice.</summary>
    static string Belongings =>
        $"{Json.ObjectToJson(OwnRecord.mergeData)} {Json.ObjectToJson(OwnRecord.episodePuzzleDataList)} "
            + $"{OwnRecord.GetCoin()} {OwnRecord.GetEnergy()}";
}

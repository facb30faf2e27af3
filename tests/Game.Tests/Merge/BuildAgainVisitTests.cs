using Fernwick;
using static Game.Tests.IslandVisitor;

namespace Game.Tests;

/// <summary>The choice of islands for players who have built all of them.</summary>
public sealed class BuildAgainVisitTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("merge").FullName;

    public void Dispose() => Patience.Delete(_folder);

    [Fact]
    public void After_the_last_island_the_player_can_look_at_all_of_them()
    {
        using var visitor = IslandVisitor.AtBoard(300);
        EpisodeRules.RefreshEpisode(OwnRecord, 1, Episodes.GetLastEpisodeID(), true);
        FinishIsland();
        visitor.Wait(0.5f);
        Assert.True(TopBar.I.UITopBar!.GetItem(CurrencyType.Energy)!.Node.IsActive);
        Assert.False(visitor.World.Root.Find<UIMergeSpawnerInfo>(true)!.Node.Active);
        visitor.Tap("away");
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
        // The arrow back from the first island leads to the last one.
        visitor.Tap("previous");
        Assert.Equal("Rainbow Heights", visitor.Find("ribbon")!.Find<Text>()!.Value);
        visitor.Tap("offer2");
        Assert.Equal("Toy Harbour", visitor.Find("ribbon")!.Find<Text>()!.Value);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Tap(visitor.World.Root.Find<UIBuiltIsland>()!.Node.WorldPosition);
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void An_island_can_be_built_again_from_the_map()
    {
        using var visitor = IslandVisitor.AtBoard(300);
        EpisodeRules.RefreshEpisode(OwnRecord, 1, Episodes.GetLastEpisodeID(), true);
        FinishIsland();
        visitor.Wait(0.5f);
        visitor.Tap("home");
        visitor.GoToMap();
        visitor.World.Root.Find<UILobbyMapPanel>()!.LookAt(1);
        visitor.Wait(0.5f);
        visitor.Tap(visitor.World.Root.FindAll<UIMapIsland>(false)[0].Node);
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
        visitor.Tap("again");
        visitor.Until(static () => LobbyState.I.Mode == LobbyState.Merge && !UIManager.IsDimmerEnabled() && Island.currentEpisodeID == 1);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player closes the game after beginning the island again.</summary>
    [Fact]
    public void Players_who_have_built_all_islands_can_build_one_again()
    {
        using (var visitor = IslandVisitor.AtBoard(300, _folder))
        {
            EpisodeRules.RefreshEpisode(OwnRecord, 1, Episodes.GetLastEpisodeID(), true);
            FinishIsland();
            visitor.Wait(0.5f);
            visitor.Tap(visitor.World.Root.Find<UIBuiltIsland>()!.Node.WorldPosition);
            visitor.Until(static () => Visitor.Popup == PopupID.EpisodeIslandView);
            visitor.Tap("again");
            visitor.Until(static () => !UIManager.IsDimmerEnabled() && Island.currentEpisodeID == 1);
            Assert.Equal("", Global.MergePlay.MatchRecord());
            Assert.True(TopBar.I.UITopBar!.GetItem(CurrencyType.Energy)!.Node.IsActive);
        }
        using (var visitor = new IslandVisitor(_folder))
        {
            visitor.LookAround();
            visitor.GoToBoard();
            var site = Island.mergeBaseElementDataList.First(static element => MergeIDs.IsSite(element.ID)).ID;
            var wish = DataManager.I.GetEpisodeMergeGoalData(1, site)!.consumeElementIDs;
            foreach (var element in OwnRecord.mergeData.mergeBaseElementDataList.Where(element => MergeIDs.IsSite(element.ID) && element.ID != site))
                element.ID = Global.MergeHost.MergeChains.GetGoalElementID(element.ID);
            var coins = visitor.Bring(wish);
            // First the building's own present, then the island's.
            visitor.Until(static () => Visitor.Popup == PopupID.Reward);
            visitor.Wait(1);
            visitor.Tap("claim");
            visitor.Until(static () => Visitor.Popup == PopupID.NoneReward);
            var present = DataManager.I.GetRewardData(DataManager.I.GetMergeGoalRewardData(1, site)!.randomRewardIDs[0])!;
            Assert.Equal(coins + present.gold, Visitor.Counted(CurrencyType.Coin));
            visitor.Tap("ok");
            visitor.Until(static () => Visitor.Popup == PopupID.Reward);
            visitor.Wait(2);
            visitor.Tap("claim");
            visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled()
                && Visitor.Counted(CurrencyType.Coin) == OwnRecord.GetCoin());
            Assert.True(visitor.World.Root.Find<UIBuiltIslands>()!.Node.IsActive);
            Assert.Empty(visitor.Errors);
        }
    }
}

using Fernwick;

namespace Game.Tests;

/// The ranking beside the fair, and names that others have sent.
public class RankingVisitTests
{
    [Fact]
    public void The_player_stands_among_the_best()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 2, 9, 0, 0), 44, ContentsOpenType.ForestLeague);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Clover" });
        visitor.LookAround();
        visitor.Tap("toRanking");
        var list = visitor.World.Root.Find<UILobbyGlobalRankingPanel>()!.Node.Find<UIScrollRankingList>()!;
        visitor.Until(() => list.GetDataCount() > 90);
        var rows = Enumerable.Range(0, list.GetDataCount()).Select(list.GetData).ToArray();
        Assert.Equal("Clover", Assert.Single(rows, static row => row.IsMe).NickName);
        Assert.Equal(rows.Select(static row => row.Score).OrderDescending(), rows.Select(static row => row.Score));
        visitor.Wait(3);
        Assert.Empty(visitor.Errors);
    }

    /// They find the player by this document, as it was after the last level.
    [Fact]
    public async Task Others_hear_how_far_the_player_is()
    {
        using var visitor = new ContestVisitor(new(2027, 3, 2, 9, 0, 0), 50, ContentsOpenType.ForestLeague);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Clover" });
        visitor.WinLevels(2);
        visitor.LookAround();
        var (cloud, id) = (FirebaseManager.I.Cloud, Visitor.Player.UserUID!);
        var read = cloud.Read("league", [id]);
        visitor.Until(() => read.IsCompleted);
        var document = Assert.Single(await read);
        Assert.Equal((id, 52L, "Clover"), (document["999"], document["3"], document["7"]));
        Assert.False(document.ContainsKey("99"));
    }

    [Theory]
    [InlineData("<size=900>Big</size>", "size900Bigsi")]
    [InlineData("  \n<br>", "br")]
    [InlineData("Ann 2", "Ann 2")]
    [InlineData(null, "?")]
    [InlineData("\u202Eolleh\0", "olleh")]
    public void A_name_from_outside_is_shown_as_plain_text(string? sent, string shown)
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        Fields strange = new() { ["999"] = "b", ["0"] = "b", ["3"] = "many" };
        var read = LeagueCollectionFieldData.ReadAll([new() { ["999"] = "a", ["0"] = "a", ["7"] = sent }, strange, []]);
        Assert.Equal(shown, Assert.Single(read).nickName);
    }
}

using Fernwick;
using TakeOut = Fernwick.Protocol_MergeSystem_OutFromRewardElementInventory;

namespace Game.Tests;

/// What a new day brings to the island. DayTests hold it against clocks.
public sealed class IslandGiftTests : IDisposable
{
    const int Piece = 529010001, Present = 510001003, Energy = 400001003;

    readonly RuleWorld world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 5, surplusLifeDataList = [],
        currentVersion = GameBuild.ApplicationVersion });

    public IslandGiftTests() => EpisodeRules.RefreshMergeBoard(Record);
    public void Dispose() => world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;
    static MergeData Board => Record.mergeData;
    static int[] Waiting => [.. Board.mergeElementRewardInventoryData.mergeElementRewardDataList.Select(static reward => reward.ID)];

    int[] Come(int days)
    {
        world.Now = world.Now.AddDays(days);
        IslandGift.CheckBring(Record, world.Now);
        return Waiting;
    }

    TakeOut.ResponseParam Take() => world.Ask<TakeOut.ResponseParam>(ProtocolID.MergeSystem_OutFromRewardElementInventory, new TakeOut.RequestParam());

    [Fact]
    public void One_comes_on_each_day_after_the_island_has_opened_and_waits_alone()
    {
        Assert.Empty(Come(0));
        Record.level = 6;
        Assert.Empty(Come(0));
        Assert.Equal([Piece, Energy], Come(1));
        Assert.Equal([Piece, Energy], Come(9));
        Take();
        Assert.Equal([Energy], Come(1));
        Take();
        Assert.Empty(Come(0));
        Assert.Equal([Piece, Energy], Come(5));

        Take();
        Take();
        Board.mergeBaseElementDataList.RemoveAll(static element => MergeIDs.IsSite(element.ID));
        Assert.Empty(Come(1));      // nothing is left to build
    }

    /// Taken on that evening or left there: the morning brings what is still to come.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_may_come_on_the_evening_before_and_then_there_are_no_more_in_all(bool isTaken)
    {
        Record.level = 6;
        Come(1);
        Assert.Equal(ProtocolErrorCode.Fail, BringEarly());
        Take();
        Take();
        Assert.Equal(ProtocolErrorCode.Success, BringEarly());
        Assert.Equal([Piece], Waiting);
        if (isTaken) Take();
        Assert.Equal(ProtocolErrorCode.Fail, BringEarly());
        Assert.Equal(isTaken ? [Energy] : [Piece, Energy], Come(1));

        ProtocolErrorCode BringEarly() =>
            world.Ask<AResponseParam>(ProtocolID.BringIslandGift, new Protocol_BringIslandGift.RequestParam()).errorCode;
    }

    [Fact]
    public void What_needs_no_place_comes_to_a_full_board_too()
    {
        Record.level = 6;
        Come(1);
        var last = Coord.none;
        while (Board.mergeBoardData.FindEmptyCellData() is { } cell) MergeRules.SetElementOnBoard(Board, 100001001, last = cell.coord);
        Assert.True(Take().isFullBoard);
        Assert.Equal([Piece, Energy], Waiting);
        MergeRules.SetElementOnBoard(Board, 0, last);
        var taken = Take().UID;
        Assert.Equal(Piece, Board.GetMergeBaseElementData(taken)!.ID);
        Assert.Equal([Energy], Waiting);

        // Pieces go to the album anyway, and energy to the player. A present waits.
        Board.mergeElementRewardInventoryData.AddMergeElementRewardData(Piece);
        Board.mergeElementRewardInventoryData.AddMergeElementRewardData(Present);
        var (energy, pieces) = (Record.GetEnergy(), CountPieces());
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.Success, ProtocolErrorCode.Fail], new[] { Use(), Use(), Use() });
        Assert.Equal((true, pieces + 1), (Record.GetEnergy() > energy, CountPieces()));
        Assert.Equal([Present], Waiting);

        ProtocolErrorCode Use() => world.Ask<AResponseParam>(ProtocolID.TakeIslandGift, new Protocol_TakeIslandGift.RequestParam()).errorCode;
        static int CountPieces() => Record.GetEpisodePuzzleData(1)!.GetPuzzlePieceCount();
    }

    /// The last one counts while it waits, and while it lies on the board.
    [Fact]
    public void Who_lacks_no_piece_gets_a_present()
    {
        Record.level = 6;
        for (var i = 0; i < 15; i++) Assert.True(PuzzleRules.WinEpisodePuzzlePiece(Record));
        Come(1);
        Assert.Equal(0, MergeRules.CountMissingPieces(Record));
        Take();
        Take();
        Assert.Equal([Present, Energy], Come(1));
    }
}

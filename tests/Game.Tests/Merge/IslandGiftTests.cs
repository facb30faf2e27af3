using Fernwick;
using TakeOut = Fernwick.Protocol_MergeSystem_OutFromRewardElementInventory;

namespace Game.Tests;

/// <summary>Presents that a new day brings to the island. `DayTests` check them with wrong clocks.</summary>
public sealed class IslandGiftTests : IDisposable
{
    const int Piece = 529010001, Present = 510001003, Energy = 400001003;

    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 5, surplusLifeDataList = [],
        currentVersion = GameBuild.ApplicationVersion });

    public IslandGiftTests() => EpisodeRules.RefreshMergeBoard(Record);
    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;
    static MergeData Board => Record.mergeData;
    static int[] Waiting => [.. Board.mergeElementRewardInventoryData.mergeElementRewardDataList.Select(static reward => reward.ID)];

    int[] Come(int days)
    {
        _world.Now = _world.Now.AddDays(days);
        IslandGift.BringForNewDay(Record, _world.Now);
        return Waiting;
    }

    TakeOut.ResponseParam Take() => _world.Ask<TakeOut.ResponseParam>(ProtocolID.MergeSystem_OutFromRewardElementInventory,
        new TakeOut.RequestParam());

    [Fact]
    public void The_island_brings_one_present_a_day_and_none_for_missed_days()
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

    /// <summary>One of tomorrow's two presents comes this evening. `isTaken`:
    /// false if it still lies there in the morning, when the other one comes.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_present_that_comes_the_evening_before_does_not_come_again_in_the_morning(bool isTaken)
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
        while (Waiting.Length > 0) Take();
        Assert.Equal([Piece, Energy], Come(1));

        ProtocolErrorCode BringEarly() =>
            _world.Ask<AResponseParam>(ProtocolID.BringIslandGift, new Protocol_BringIslandGift.RequestParam()).errorCode;
    }

    [Fact]
    public void Puzzle_pieces_and_energy_arrive_even_if_the_board_is_full()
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

        // On a full board, pieces still go to the album, and energy to the player. Only a present has to wait.
        Board.mergeElementRewardInventoryData.AddMergeElementRewardData(Piece);
        Board.mergeElementRewardInventoryData.AddMergeElementRewardData(Present);
        var (energy, pieces) = (Record.GetEnergy(), CountPieces());
        Assert.Equal([ProtocolErrorCode.Success, ProtocolErrorCode.Success, ProtocolErrorCode.FullMergeBoard], new[] { Use(), Use(), Use() });
        Assert.Equal((true, pieces + 1), (Record.GetEnergy() > energy, CountPieces()));
        Assert.Equal([Present], Waiting);

        ProtocolErrorCode Use() => _world.Ask<AResponseParam>(ProtocolID.TakeIslandGift, new Protocol_TakeIslandGift.RequestParam()).errorCode;
        static int CountPieces() => Record.GetEpisodePuzzleData(1)!.GetPuzzlePieceCount();
    }

    /// <summary>The last piece no longer counts as missing while it waits beside the board, or lies on it.</summary>
    [Fact]
    public void A_present_replaces_the_puzzle_piece_when_none_is_missing()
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

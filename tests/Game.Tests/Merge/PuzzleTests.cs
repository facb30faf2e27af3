using Fernwick;

namespace Game.Tests;

public sealed class PuzzleTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(null);
    readonly PlayerRecord _record = new() { currentVersion = GameBuild.ApplicationVersion, surplusLifeDataList = [] };

    public PuzzleTests()
    {
        _world.With([.. Enumerable.Range(1, 3)
            .Select(static id =>
            new EpisodeData { ID = id, puzzleWidth = 3, puzzleHeight = 2, puzzleSequence = [4, 0, 1, 2, 3, 5], rewardOrders = [2, 4, 6],
                rewardIDs = [1, 2, 3] })])
            .With(new VersionData { ID = GameBuild.ApplicationVersion, maxEpisodeID = 3 })
            .With([.. Enumerable.Range(1, 3).Select(static id => new GameRewardData { ID = id, gold = id })]);
        _record.mergeData.currentEpisodeID = 2;
        PuzzleRules.CheckRefreshEpisodePuzzle(_record);
    }

    public void Dispose() => _world.Dispose();

    EpisodePuzzleData Puzzle => _record.GetEpisodePuzzleData(2)!;

    [Fact]
    public void Puzzle_pieces_come_in_order_and_never_into_their_own_cells()
    {
        var pieces = new List<int>();
        for (var i = 0; i < 6; i++)
        {
            var before = Puzzle.PuzzlePieceIndexListInCell;
            Assert.True(PuzzleRules.WinEpisodePuzzlePiece(_record));
            var cell = Enumerable.Range(0, 6).Single(cell => before[cell] != Puzzle.PuzzlePieceIndexListInCell[cell]);
            pieces.Add(Puzzle.PuzzlePieceIndexListInCell[cell]);
            if (i < 5) Assert.NotEqual(pieces[i], cell);
        }
        Assert.Equal([4, 0, 1, 2, 3, 5], pieces);
        Assert.False(PuzzleRules.WinEpisodePuzzlePiece(_record));
        Assert.Equal(pieces, Global.Notes!.notShownDirection_EpisodePuzzlePieceList);
    }

    [Fact]
    public void Each_reward_is_paid_once_for_the_pieces_in_place()
    {
        Puzzle.PuzzlePieceIndexListInCell = [0, 1, 2, 3, 5, 4];
        Assert.Equal([1, 2, 0], PuzzleRules.PayForPiecesInPlace(_record, 2));
        Assert.Equal([0, 0, 0], PuzzleRules.PayForPiecesInPlace(_record, 2));
        Puzzle.PuzzlePieceIndexListInCell = [0, 1, 2, 3, 4, 5];
        Assert.Equal([0, 0, 3], PuzzleRules.PayForPiecesInPlace(_record, 2));
        Assert.Equal((6, 6), (_record.GetCoin(), Puzzle.achievedRewardPieceCount));
    }

    [Fact]
    public void The_puzzle_of_a_finished_island_is_completed_when_the_player_goes_on()
    {
        Assert.Equal(6, _record.GetEpisodePuzzleData(1)!.GetPuzzlePieceInPlaceCount());
        Puzzle.PuzzlePieceIndexListInCell = [-1, 4, -1, 0, -1, -1];
        PuzzleRules.NewEpisodePuzzleData(_record, 2, 3, true);
        Assert.Equal([0, 1, 2, 3, 4, 5], Puzzle.PuzzlePieceIndexListInCell.Order());
        Assert.Equal(0, _record.GetEpisodePuzzleData(3)!.GetPuzzlePieceCount());
    }

    /// <summary>The player begins an island and finishes its puzzle before the game is started again.</summary>
    [Fact]
    public void A_finished_puzzle_is_not_made_again_at_the_next_start()
    {
        PuzzleRules.NewEpisodePuzzleData(_record, 2, 3, false);
        _record.mergeData.currentEpisodeID = 3;
        _record.GetEpisodePuzzleData(3)!.PuzzlePieceIndexListInCell = [0, 1, 2, 3, 4, 5];
        PuzzleRules.PayForPiecesInPlace(_record, 3);
        _record.CheckRemoveEpisodePuzzleData();
        PuzzleRules.CheckRefreshEpisodePuzzle(_record);
        Assert.Null(_record.GetEpisodePuzzleData(3));
    }

    [Fact]
    public void A_new_island_has_a_puzzle_even_if_a_newer_version_has_saved_the_game_before()
    {
        _record.currentVersion = "99.0.0";
        PuzzleRules.NewEpisodePuzzleData(_record, 2, 3, false);
        Assert.NotNull(_record.GetEpisodePuzzleData(3));
    }

    [Theory]
    [InlineData(1, 2, "0,-1,4,3,2,5")]      // onto an empty cell
    [InlineData(1, 4, "0,2,-1,3,4,5")]      // changes places with the piece there, and is in its own cell now
    [InlineData(1, 0, null)]                // a piece in its own cell stays there
    [InlineData(3, 1, null)]
    [InlineData(1, 6, null)]
    [InlineData(-1, 1, null)]
    public void Moving_a_piece_exchanges_the_content_of_two_cells(int from, int to, string? result)
    {
        Puzzle.PuzzlePieceIndexListInCell = [0, 4, -1, 3, 2, 5];
        Assert.Equal(result is not null, PuzzleRules.MovePuzzlePiece(_record, 2, from, to));
        Assert.Equal(result ?? "0,4,-1,3,2,5", string.Join(",", Puzzle.PuzzlePieceIndexListInCell));
    }
}

using Fernwick;

namespace Game.Tests;

public class LevelBoardDataTests
{
    static InGameLevelSubData_Board Board(params Coord[] coords)
    {
        var board = new InGameLevelSubData_Board();
        foreach (var coord in coords) board.AddCellData(coord, setRandomPiece: true);
        return board;
    }

    [Fact]
    public void Each_cell_passes_elements_to_the_next_one_below_even_over_holes()
    {
        var board = Board(new(3, 4), new(3, 12), new(3, 0), new(3, 1));

        board.RefreshSpawnCells();

        Assert.Equal(
            [(new(3, 1), Coord.none), (new(3, 4), new(3, 0)), (Coord.none, new(3, 1))],
            board.cellDataList.Select(cell => (cell.senderCoord, cell.receiverCoord)));
    }

    [Fact]
    public void Each_row_of_a_board_is_stored_as_one_number()
    {
        Assert.Equal([1, 0, 256], Board(new(8, 2), Coord.zero).CellsToIntArray());

        var board = Board(new Coord(5, 5));
        board.IntArrayToCells([1, 0, 256]);
        Assert.Equal([Coord.zero, new(8, 2)], board.cellDataList.Select(cell => cell.coord));
    }

    [Fact]
    public void Setting_a_booster_priority_tells_whether_it_changed()
    {
        var board = Board(Coord.zero);

        Assert.Equal([false, true, false, true, true, false],
            new[] { 0, 3, 3, 2, 0, 0 }.Select(priority => board.SetPrePlayBoosterPriority(Coord.zero, priority)));

        foreach (var (x, priority) in new[] { (0, 1), (1, 1), (2, 2) }) board.SetPrePlayBoosterPriority(new(x, 0), priority);
        Assert.Equal(2, board.GetPrePlayPriorityCount());
        board.ClearPrePlayBoosterPriority();
        Assert.Equal(0, board.GetPrePlayPriorityCount());
    }

    [Fact]
    public void Boards_are_filled_cut_measured_and_compared()
    {
        var board = Board(new Coord(2, 1));
        Assert.Equal((3, 2), board.GetSize());
        board.FillCellsAll();
        Assert.True(board.EqualBoardSize(-1, 11) && !board.EqualBoardSize(8, -1));
        for (var y = 0; y < 11; y++) board.RemoveCellData(new(4, y));
        Assert.Equal([4], board.MakeInvalidX());
        Assert.False(board.HasCellInX(4));

        var copy = board.Clone();
        var (cell, copied) = (board.GetCellData(new(2, 1))!, copy.GetCellData(new(2, 1))!);
        Assert.True(cell.IsEqual(copied) && cell.type == BoardCellType.Down && !cell.spawn);
        copied.SetBaseElement(10001, 2);
        Assert.False(cell.IsEqual(copied));
        Assert.Equal((false, true), (board.ContainsElement(10001), copy.ContainsElement(10001)));
    }
}

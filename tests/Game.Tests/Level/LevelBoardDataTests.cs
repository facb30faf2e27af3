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
    public void Cells_of_a_column_feed_each_other_over_holes()
    {
        var board = Board(new(3, 4), new(3, 12), new(3, 0), new(3, 1));

        board.RefreshSpawnCells();

        Assert.Equal(
            [(new(3, 1), Coord.none), (new(3, 4), new(3, 0)), (Coord.none, new(3, 1))],
            board.cellDataList.Select(cell => (cell.senderCoord, cell.receiverCoord)));
    }

    [Fact]
    public void The_shape_of_a_board_is_one_number_a_row()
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
    }
}

namespace Fernwick;

/// The rules of one level in play. One partial file for each feature.
public abstract partial class AInGameLogic : Component
{
    InGameManager _igm = null!;
    Board _board = null!;

    /// Number of the current move: 1 at the start, one more each time a move has settled.
    public uint MoveUID { get; private set; } = 1;

    public void Init(InGameManager igm, Board board) => (_igm, _board) = (igm, board);

    /// Higher rows draw over lower ones, and right over left.
    public static int GetBoardCellSortingOrder(Coord coord) =>
        coord.x * Common.BOARD_CELL_SORTINGORDER_WIDTHUNIT + coord.y * Common.BOARD_CELL_SORTINGORDER_HEIGHTUNIT;
}

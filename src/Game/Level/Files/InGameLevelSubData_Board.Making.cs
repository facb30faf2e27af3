namespace Fernwick;

/// <summary>Methods for programs that make levels, to fill, cut, measure, compare and copy boards.</summary>
public sealed partial class InGameLevelSubData_Board
{
    public sealed partial class CellData
    {
        /// <summary>True for cells above the board, which are hidden.</summary>
        public bool spawn => coord.y >= Height;

        /// <summary>The side on which an element leaves the cell.</summary>
        public BoardCellType type => receiverCoord == Coord.none || receiverCoord.x == coord.x && receiverCoord.y < coord.y ? BoardCellType.Down
            : receiverCoord.x == coord.x ? BoardCellType.Up : receiverCoord.x < coord.x ? BoardCellType.Left : BoardCellType.Right;

        public void SetBaseElement(int ID, int stage) => (baseElementID, baseElementStage, baseElementParamList) = (ID, stage, null);
        public void SetCoverElement(int ID, int stage) => (coverElementID, coverElementStage, coverElementParamList) = (ID, stage, null);

        /// <summary>Compares everything except the parameters of the elements.</summary>
        public bool IsEqual(CellData other) =>
            (coord, baseElementID, baseElementStage, coverElementID, coverElementStage, senderCoord, receiverCoord)
            == (other.coord, other.baseElementID, other.baseElementStage, other.coverElementID, other.coverElementStage, other.senderCoord,
                other.receiverCoord);

        public CellData Clone()
        {
            var clone = (CellData)MemberwiseClone();
            clone.baseElementParamList = baseElementParamList is null ? null : [.. baseElementParamList];
            clone.coverElementParamList = coverElementParamList is null ? null : [.. coverElementParamList];
            return clone;
        }
    }

    public sealed partial class PrePlayBoosterPriorityData
    {
        public PrePlayBoosterPriorityData Clone() => (PrePlayBoosterPriorityData)MemberwiseClone();
    }

    public InGameLevelSubData_Board Clone() => new()
    {
        cellDataList = cellDataList.ConvertAll(static cell => cell.Clone()),
        prePlayBoosterPriorityDataList = prePlayBoosterPriorityDataList?.ConvertAll(static row => row.Clone()) ?? [],
    };

    public void RemoveCellData(Coord coord) => cellDataList.RemoveAll(cell => cell.coord == coord);

    /// <summary>Replaces the board by a full one.</summary>
    public void FillCellsAll()
    {
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++) AddCellData(new(x, y), setRandomPiece: false);
        RefreshSpawnCells();
    }

    public bool HasCellInX(int x) => cellDataList.Exists(cell => cell.coord.x == x);

    public (int width, int height) GetSize() =>
        cellDataList.Aggregate((0, 0), static (size, cell) => (Math.Max(size.Item1, cell.coord.x + 1), Math.Max(size.Item2, cell.coord.y + 1)));

    /// <summary>`inputWidth`, `inputHeight`: -1 for any size.</summary>
    public bool EqualBoardSize(int inputWidth, int inputHeight)
    {
        var (width, height) = GetSize();
        return (inputWidth == -1 || inputWidth == width) && (inputHeight == -1 || inputHeight == height);
    }

    public void ClearPrePlayBoosterPriority() => prePlayBoosterPriorityDataList = null;
    public int GetPrePlayPriorityCount() => prePlayBoosterPriorityDataList?.DistinctBy(static row => row.priority).Count() ?? 0;
}

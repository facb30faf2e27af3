namespace Fernwick;

/// The board with which an episode begins, authored in content/Merge/LevelData.
public sealed class MergeLevelData
{
    public MergeLevelData_Board boardData = new();
}

public sealed class MergeLevelData_Board
{
    public List<CellData> cellDataList = [];

    /// What stands on several cells, and what covers them, is named on the first of them only.
    public sealed class CellData
    {
        public Coord coord = Coord.none;
        public int elementID, coverElementID;
    }
}

namespace Fernwick;

/// <summary>The board with which an episode begins, authored in content/Merge/LevelData.</summary>
public sealed class MergeLevelData
{
    public MergeLevelData_Board boardData = new();
}

public sealed class MergeLevelData_Board
{
    public List<CellData> cellDataList = [];

    /// <summary>Content of a cell. An element or cover that lies on several cells is listed only with the first of them.</summary>
    public sealed class CellData
    {
        public Coord coord = Coord.none;
        public int elementID, coverElementID;
    }
}

namespace Fernwick;

/// <summary>The cells of the merge board, row by row from the front.</summary>
public sealed class MergeBoardData
{
    [Field(1)] public List<MergeBoardCellData> mergeBoardCellDataList = [];

    public MergeBoardCellData? GetCellData(Coord coord)
    {
        foreach (var cell in mergeBoardCellDataList) if (cell.coord == coord) return cell;
        return null;
    }

    public MergeBoardCellData? FindCellData(uint elementUID) => mergeBoardCellDataList.Find(cell => cell.elementUID == elementUID);

    /// <summary>Returns the first cell with neither an element nor a cover.</summary>
    public MergeBoardCellData? FindEmptyCellData()
    {
        foreach (var cell in mergeBoardCellDataList) if (cell.IsEmpty) return cell;
        return null;
    }

    public int GetEmptyCellDataCount() => mergeBoardCellDataList.Count(static cell => cell.IsEmpty);
}

/// <summary>A cell of the merge board. `elementUID`: the element that lies in the cell. `coverElementUID`: the cover over the cell. Each is 0 if
/// there is none. A large element stands in all of its cells.</summary>
public sealed class MergeBoardCellData
{
    [Field(1)] public Coord coord;
    [Field(2)] public uint elementUID;
    [Field(3)] public uint coverElementUID;

    public bool IsEmpty => elementUID == 0 && coverElementUID == 0;
}

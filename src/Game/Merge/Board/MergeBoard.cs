namespace Fernwick;

/// The cells of the merge board, and what stands on them.
public sealed class MergeBoard : Component
{
    readonly List<MergeBoardCell> _mergeBoardCellList = [];

    public IReadOnlyList<MergeBoardCell> Cells => _mergeBoardCellList;
    public void AddCell(MergeBoardCell cell) => _mergeBoardCellList.Add(cell);
    public MergeBoardCell? GetCell(Coord coord) => _mergeBoardCellList.Find(cell => cell.Coord == coord);
}

public sealed class MergeBoardCell : Component
{
    public Coord Coord { get; set; }
    public MergeBaseElement? MergeBaseElement { get; set; }
    public MergeCoverElement? MergeCoverElement { get; set; }
}

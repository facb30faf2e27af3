using System.Text;

namespace Fernwick;

/// <summary>Compares the board with the player's record.</summary>
public sealed partial class MergePlay
{
    /// <summary>Corrects all cells that differ from the record. Returns a description of the differences, or an empty text.</summary>
    public string MatchRecord()
    {
        var (mergeInfo, differences) = (MergeInfo, (StringBuilder?)null);
        for (var i = 0; i < Board.Cells.Count; i++)
        {
            var cell = Board.Cells[i];
            var element = mergeInfo.GetMergeBaseElementData(cell.Coord);
            if (!Shows(cell.MergeBaseElement, element))
            {
                (differences ??= new()).Append($"{cell.Coord} shows {cell.MergeBaseElement?.ID ?? 0}, not {element?.ID ?? 0}. ");
                UpdateBaseElement(mergeInfo, cell.Coord);
            }
            else if (cell.MergeBaseElement is { } resting && resting.Coord == cell.Coord && resting.Node.Position != default) PutBack(resting);
            var cover = mergeInfo.GetMergeCoverElementData(cell.Coord);
            if (Shows(cell.MergeCoverElement, cover)) continue;
            (differences ??= new()).Append($"{cell.Coord} shows the cover {cell.MergeCoverElement?.ID ?? 0}, not {cover?.ID ?? 0}. ");
            UpdateCoverElement(mergeInfo, cell.Coord);
        }
        return differences?.ToString() ?? "";
    }

    static bool Shows(AMergeElement? element, AMergeElementData? record) =>
        (element?.UID ?? 0) == (record?.UID ?? 0) && (element?.ID ?? 0) == (record?.ID ?? 0);
}

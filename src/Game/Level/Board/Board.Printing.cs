using System.Text;

namespace Fernwick;

/// <summary>Prints the board to the log, for debugging.</summary>
public sealed partial class Board
{
    public void PrintLockedCells()
    {
        var lines = LockedCells.FindAll(static cell => cell.Locked)
            .ConvertAll(static cell => $"Coord : {cell.Coord}, LockedCOunt : {cell.LockedCount}");
        if (lines.Count == 0) Log.Info("Board", "No LockedCell");
        else Log.Error("Board", string.Join('\n', lines));
    }

    /// <summary>Prints the locks that keep the board busy, also if nothing moves.</summary>
    public void PrintLockTypeList()
    {
        if (_moving.IsHeld) Log.Error("Board", string.Concat(_moving.Reasons.Select(static type => $"{type},")));
    }

    public void PrintBaseElementIDs() => Print(static cell => $"{cell?.BaseElement?.ID.ToString() ?? "x"}, ");
    public void PrintCoverElementIDs() => Print(static cell => $"{cell?.CoverElement?.ID.ToString() ?? "x"}, ");

    public void PrintPieceConnectedCounts() => Print(static cell => cell?.BaseElement switch
    {
        null => "xx, ",
        BE_Piece piece => $"{piece.ConnectedCount:00}, ",
        _ => "00, ",
    });

    /// <summary>Prints the board, the highest row first. `signOf`: returns the text for a cell.</summary>
    void Print(Func<BoardCell?, string> signOf)
    {
        var text = new StringBuilder();
        for (var y = MaxCoord.y; y >= MinCoord.y; y--)
        {
            for (var x = MinCoord.x; x <= MaxCoord.x; x++) text.Append(signOf(GetCell(new(x, y))));
            text.Append('\n');
        }
        Log.Info("Board", $"{text}");
    }
}

namespace Fernwick;

/// <summary>Swaps pieces on the first board. The difficulty sets how many pieces must have a neighbour of their own colour.</summary>
public sealed partial class BoardMaker
{
    const int MaxConnectionPasses = 100;

    /// <summary>Swaps only the pieces in `randomPieceCoordList`. The others stay where the level data have put them.</summary>
    public void ShuffleForInitConnection(List<Coord> fixedPieceCoordList, List<Coord> randomPieceCoordList)
    {
        if (!Logic.Difficulty.IsSet) return;
        List<Coord> all = [.. fixedPieceCoordList, .. randomPieceCoordList];
        var target = Math.Min(all.Count - all.Count * Logic.Difficulty.InitPieceConnectionPermyriad / Numbers.Permyriad, all.Count - 1);
        var movable = randomPieceCoordList.ToArray();
        var isolated = GetIsolatedCount(all);

        for (var pass = 0; pass < MaxConnectionPasses && isolated != target; pass++)
        {
            var moved = false;
            World.Random.Shuffle<Coord>(movable);
            foreach (var coord in movable)
            {
                if (isolated == target) break;
                if (!(isolated < target ? Separate(coord, movable) : Connect(coord, movable))) continue;
                isolated = GetIsolatedCount(all);
                moved = true;
            }
            // Stop if no swap has helped.
            if (!moved) break;
        }

        // The first board needs at least one pair.
        if (isolated != all.Count) return;
        World.Random.Shuffle<Coord>(movable);
        foreach (var coord in movable) if (Connect(coord, movable) && GetIsolatedCount(all) < all.Count) return;
    }

    // ---- for developers who tune difficulties

    /// <summary>Shuffles the board as it is now.</summary>
    public void TestShuffleForInitConnection()
    {
        List<Coord> fixedPieces = [], randomPieces = [];
        foreach (var cell in Manager.LevelData_Board.cellDataList)
            if (PieceColorAt(cell.coord) != PieceColorType.None)
                (cell.baseElementID == ElementIDs.PieceRandom ? randomPieces : fixedPieces).Add(cell.coord);
        ShuffleForInitConnection(fixedPieces, randomPieces);
    }

    public void PrintIsolatedCount() => Log.Info("Level", $"Isolated Piece Count : {GetIsolatedCount(
        Board.CoordListInViewSortFree.FindAll(coord => PieceColorAt(coord) != PieceColorType.None))}");

    // ---- steps

    /// <summary>Returns the number of pieces that touch no piece of their own colour.</summary>
    public int GetIsolatedCount(List<Coord> allPieceCoordList)
    {
        var count = 0;
        foreach (var coord in allPieceCoordList) if (IsIsolated(coord)) count++;
        return count;
    }

    bool IsIsolated(Coord coord)
    {
        var color = PieceColorAt(coord);
        return color == PieceColorType.None
            || PieceColorAt(coord.Left()) != color && PieceColorAt(coord.Right()) != color && PieceColorAt(coord.Up()) != color
            && PieceColorAt(coord.Down()) != color;
    }

    PieceColorType PieceColorAt(Coord coord) =>
        Board.GetCellInView(coord)?.BaseElement is { } element && element.IsPiece() ? element.GetPieceColorType() : PieceColorType.None;

    /// <summary>Returns the colour of the element, also of a blocker.</summary>
    PieceColorType ColorAt(Coord coord) => Board.GetCellInView(coord)?.BaseElement?.GetPieceColorType() ?? PieceColorType.None;

    PieceColorType ColorsNear(Coord coord) => ColorAt(coord.Left()) | ColorAt(coord.Right()) | ColorAt(coord.Up()) | ColorAt(coord.Down());

    static bool IsSameOrNearCoord(Coord coord1, Coord coord2) => Coord.Distance(coord1, coord2) < 2;

    /// <summary>Swaps the piece out of its group, unless that would split the group. Returns false if no swap is possible.</summary>
    bool Separate(Coord coord, Coord[] movable)
    {
        var color = ColorAt(coord);
        if (IsIsolated(coord) || !IsValidSplit(coord, color)) return false;
        var near = ColorsNear(coord);
        foreach (var other in movable)
        {
            if (IsSameOrNearCoord(coord, other) || IsIsolated(other) || (near & ColorAt(other)) != 0 || (ColorsNear(other) & color) != 0) continue;
            return SwapBEInstantly(coord, other);
        }
        foreach (var other in movable)
            if (!IsSameOrNearCoord(coord, other) && (near & ColorAt(other)) == 0) return SwapBEInstantly(coord, other);
        return false;
    }

    /// <summary>Swaps an isolated piece with one that matches its neighbours. Returns false if there is no such piece.</summary>
    bool Connect(Coord coord, Coord[] movable)
    {
        if (!IsIsolated(coord)) return false;
        var color = ColorAt(coord);
        var near = ColorsNear(coord);
        foreach (var other in movable)
            if (!IsSameOrNearCoord(coord, other) && (near & ColorAt(other)) != 0 && (ColorsNear(other) & color) == 0)
                return SwapBEInstantly(coord, other);
        return false;
    }

    /// <summary>Returns true if the group stays connected without this piece. That is so if the piece has one neighbour in the group, or two
    /// neighbours that are connected by the cell at the corner between them.</summary>
    bool IsValidSplit(Coord coord, PieceColorType color)
    {
        bool left = Is(coord.Left()), right = Is(coord.Right()), up = Is(coord.Up()), down = Is(coord.Down());
        var count = (left ? 1 : 0) + (right ? 1 : 0) + (up ? 1 : 0) + (down ? 1 : 0);
        if (count != 2) return count == 1;
        if (left == right) return false;
        var side = left ? coord.Left() : coord.Right();
        return Is(up ? side.Up() : side.Down());

        bool Is(Coord other) => ColorAt(other) == color;
    }

    /// <summary>Swaps two base elements. Both cells must hold one. Always returns true.</summary>
    bool SwapBEInstantly(Coord coord1, Coord coord2)
    {
        var (element1, element2) = (Board.RemoveBaseElement(coord1)!, Board.RemoveBaseElement(coord2)!);
        Board.SetBaseElement(element1, coord2, false);
        Board.SetBaseElement(element2, coord1, false);
        Board.UpdateElementTransform(element1);
        Board.UpdateElementTransform(element2);
        return true;
    }
}

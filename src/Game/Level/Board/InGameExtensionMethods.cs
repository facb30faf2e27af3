namespace Fernwick;

public static class InGameExtensionMethods
{
    /// Index of a cell in the board's arrays; int.MinValue left of or below the board.
    public static int MakeIntKey(this Coord coord) => coord.x < 0 || coord.y < 0 ? int.MinValue : coord.x + coord.y * Coord.KeyUnit;

    /// True if an element that dies in this way can make products without end.
    public static bool IsInfiniteGenerator(this DieType dieType) =>
        dieType is DieType.NeverDie or DieType.DieAfterCompleteGoal or DieType.DieAfterCompleteGenerate
        or DieType.DisableAfterCompleteGoal or DieType.DisableAfterCompleteGenerate;
}

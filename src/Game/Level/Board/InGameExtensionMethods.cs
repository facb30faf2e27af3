namespace Fernwick;

public static class InGameExtensionMethods
{
    /// Returns the index of a cell in the board's arrays; `int.MinValue` for places left of the board or below it.
    public static int MakeIntKey(this Coord coord) => coord.x < 0 || coord.y < 0 ? int.MinValue : coord.x + coord.y * Coord.KeyUnit;

    /// Returns true if an element that dies in this way can create any number of products.
    public static bool IsInfiniteGenerator(this DieType dieType) =>
        dieType is DieType.NeverDie or DieType.DieAfterCompleteGoal or DieType.DieAfterCompleteGenerate
        or DieType.DisableAfterCompleteGoal or DieType.DisableAfterCompleteGenerate;
}

namespace Fernwick;

public static partial class ExtensionMethods
{
    /// Whether an element with this way to die brings forth others without end.
    public static bool IsInfiniteGenerator(this DieType dieType) =>
        dieType is DieType.NeverDie or DieType.DieAfterCompleteGoal or DieType.DieAfterCompleteGenerate
        or DieType.DisableAfterCompleteGoal or DieType.DisableAfterCompleteGenerate;
}

namespace Fernwick;

/// What there is to read on one way out of a level.
public sealed class LoadingTipData : ASingleIDData_Int
{
    /// Templates in UI/Screens/Misc/Tip, one after the other.
    [ArrayGroup(1)] public string[] tipResources = [];

    /// Seconds that each stays.
    [ArrayGroup(1)] public float[] tipDurations = [];
}

namespace Fernwick;

/// What there is to read on one way out of a level.
public sealed class LoadingTipData : ASingleIDData_Int
{
    /// Whom it is for, by the next level of the road. 0 is no end.
    public int fromLevel, untilLevel;

    public bool IsFor(int level) => level >= fromLevel && (untilLevel == 0 || level <= untilLevel);

    /// Templates in UI/Screens/Misc/Tip, one after the other.
    [ArrayGroup(1)] public string[] tipResources = [];

    /// Seconds that each stays.
    [ArrayGroup(1)] public float[] tipDurations = [];
}

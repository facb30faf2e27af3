namespace Fernwick;

/// Tips that are shown while the player leaves a level.
public sealed class LoadingTipData : ASingleIDData_Int
{
    /// Players who see these tips, by their next level. An `untilLevel` of 0 means no limit.
    public int fromLevel, untilLevel;

    public bool IsFor(int level) => level >= fromLevel && (untilLevel == 0 || level <= untilLevel);

    /// Templates in UI/Screens/Misc/Tip, one after the other.
    [ArrayGroup(1)] public string[] tipResources = [];

    /// Seconds that each tip stays.
    [ArrayGroup(1)] public float[] tipDurations = [];
}

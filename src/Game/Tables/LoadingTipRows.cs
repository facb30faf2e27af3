namespace Fernwick;

/// <summary>Tips that are shown while the player leaves a level.</summary>
public sealed class LoadingTipData : ASingleIDData_Int
{
    /// <summary>Players who see these tips, by their next level. An `untilLevel` of 0 means no limit.</summary>
    public int fromLevel, untilLevel;

    public bool IsFor(int level) => level >= fromLevel && (untilLevel == 0 || level <= untilLevel);

    /// <summary>Templates in UI/Screens/Misc/Tip, one after the other.</summary>
    [ArrayGroup(1)] public string[] tipResources = [];

    /// <summary>Seconds that each tip stays.</summary>
    [ArrayGroup(1)] public float[] tipDurations = [];
}

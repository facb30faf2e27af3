namespace Fernwick;

/// What a loading screen shows, and for how long.
public sealed class LoadingTipData : ASingleIDData_Int
{
    [ArrayGroup(1)] public string[] tipResources = [];
    [ArrayGroup(1)] public float[] tipDurations = [];
    [ArrayGroup(1)] public float[] tipDurationsWithInterstitial = [];
}

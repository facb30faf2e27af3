namespace Fernwick;

public static partial class NetworkLogic
{
    /// Whether the offer that gets better step by step is open now, and from when to when.
    public static bool IsStepUpInCycle(DateTime utcNow, out DateTime localStartTime, out DateTime localEndTime) => GameTimeManager.IsInContentsCycle(
        GameTimeManager.ToLocal(utcNow), Constants.stepUpPackageCycle, Constants.stepUpPackageStartTimeInMinutes, Constants.stepUpPackageLengthInMinutes,
        out localStartTime, out localEndTime);
}

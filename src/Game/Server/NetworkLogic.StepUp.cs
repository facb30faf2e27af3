namespace Fernwick;

/// An offer that gets better with each purchase, and falls back when nobody buys.
public static partial class NetworkLogic
{
    /// Whether the offer is open now, and from when to when.
    public static bool IsStepUpInCycle(DateTime utcNow, out DateTime localStartTime, out DateTime localEndTime) => GameTimeManager.IsInContentsCycle(
        GameTimeManager.ToLocal(utcNow), Constants.stepUpPackageCycle, Constants.stepUpPackageStartTimeInMinutes, Constants.stepUpPackageLengthInMinutes,
        out localStartTime, out localEndTime);

    /// After a purchase: the next offer, and after the last one the first again.
    public static void StepUp(ServerUserData record, ContentsOpenType contentsType, DateTime utcNow)
    {
        if (record.GetStepUpData(contentsType) is not { } offer) return;
        (offer.lastPurchasedTimeTicks, offer.currStepCycleCount) = (utcNow.Ticks, 0);
        offer.currStepIndex = offer.currStepIndex + 1 < Constants.stepUpPackageShopItemDataIDs.Length ? offer.currStepIndex + 1 : 0;
    }
}

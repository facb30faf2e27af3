namespace Fernwick;

/// An offer that gets better with each purchase, and falls back when nobody buys.
public static class StepUpRules
{
    /// Whether the offer is open now, and from when to when.
    public static bool IsStepUpInCycle(DateTime utcNow, out DateTime localStartTime, out DateTime localEndTime) =>
        GameTimeManager.IsInContentsCycle(GameTimeManager.ToLocal(utcNow), ConstDataManager.I.Data.stepUpPackageCycle,
            ConstDataManager.I.Data.stepUpPackageStartTimeInMinutes, ConstDataManager.I.Data.stepUpPackageLengthInMinutes, out localStartTime,
            out localEndTime);

    /// After the last step comes the first again.
    public static void StepUp(PlayerRecord record, ContentsOpenType contentsType, DateTime utcNow)
    {
        var offer = record.GetStepUpData(contentsType) ?? record.SetStepUpData(contentsType, 0, 1, 1, utcNow.Ticks, 0, 0);
        offer.lastPurchasedTicks = utcNow.Ticks;
        offer.currStepCycleCount = 0;
        if (++offer.currStepIndex >= ConstDataManager.I.Data.stepUpPackageShopItemDataIDs.Length) offer.currStepIndex = 0;
    }
}

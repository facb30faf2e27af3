namespace Fernwick;

/// <summary>The ladder: an offer that gets better with each purchase, and worse again if the player buys nothing for long.</summary>
public static class StepUpRules
{
    /// <summary>Returns whether the ladder is offered now, and from when to when.</summary>
    public static bool IsStepUpInCycle(DateTime utcNow, out DateTime localStartTime, out DateTime localEndTime) =>
        GameTimeManager.IsInContentsCycle(GameTimeManager.ToLocal(utcNow), ConstDataManager.I.Data.stepUpPackageCycle,
            ConstDataManager.I.Data.stepUpPackageStartTimeInMinutes, ConstDataManager.I.Data.stepUpPackageLengthInMinutes, out localStartTime,
            out localEndTime);

    /// <summary>Moves the ladder to its next step. After the last one comes the first.</summary>
    public static void StepUp(PlayerRecord record, ContentsOpenType contentsType, DateTime utcNow)
    {
        var offer = record.GetStepUpData(contentsType) ?? record.SetStepUpData(contentsType, 0, 1, 1, utcNow.Ticks, 0, 0);
        offer.lastPurchasedTicks = utcNow.Ticks;
        offer.currStepCycleCount = 0;
        if (++offer.currStepIndex >= ConstDataManager.I.Data.stepUpPackageShopItemDataIDs.Length) offer.currStepIndex = 0;
    }
}

namespace Fernwick;

/// A request that settles the boosters of a level too. Without a level there are none.
public abstract class ASettlingRequestParam : ARequestParam
{
    public int[]? usedBoosterIDs, usedBoosterCounts;
    public bool[]? usedBoosterFrees;

    /// Paid for, but without a place on the board until now.
    public PrePlayBoosterType[]? unusedPrePlayBoosterTypes;
    public int[]? unusedPrePlayBoosterCounts;

    /// The level began by itself, and nobody has played it. What it cost is given back.
    public bool isUntouched;
    public CurrencyType paidCurrency;

    /// For going on after the last move.
    public int paidCoins;

    public void SetBegunLevel(BegunLevel level) => (isUntouched, paidCurrency, paidCoins) = (level.isUntouched, level.paidCurrency, level.paidCoins);

    internal void ReturnPrice(PlayerRecord record)
    {
        LevelFare.Of(paidCurrency)?.Return(record);
        ReturnCoins(record);
    }

    internal void ReturnCoins(PlayerRecord record) => record.AddCoin_Rewarded(paidCoins);

    public void SetUsedBoosters(UsedBoosterInfo used)
    {
        usedBoosterIDs = [.. used.boosterInfoList.Select(static booster => booster.ID)];
        usedBoosterCounts = [.. used.boosterInfoList.Select(static booster => booster.count)];
        usedBoosterFrees = [.. used.boosterInfoList.Select(static booster => booster.free)];
        unusedPrePlayBoosterTypes = [.. used.unusedPrePlayBoosterInfoList.Select(static booster => booster.prePlayBoosterType)];
        unusedPrePlayBoosterCounts = [.. used.unusedPrePlayBoosterInfoList.Select(static booster => booster.count)];
    }

    internal void SettleBoosters(PlayerRecord record)
    {
        for (var i = 0; i < (unusedPrePlayBoosterTypes?.Length ?? 0); i++)
            if (unusedPrePlayBoosterCounts![i] > 0)
                record.rewardedUserAssetData.AddPrePlayBoosterCount(unusedPrePlayBoosterTypes![i], unusedPrePlayBoosterCounts[i]);
        for (var i = 0; i < (usedBoosterIDs?.Length ?? 0); i++)
        {
            if (usedBoosterCounts![i] > 0) record.ConsumeBoosterCount(usedBoosterIDs![i], usedBoosterCounts[i]);
            if (usedBoosterFrees![i]) record.ConsumeFreeBoosterData(usedBoosterIDs![i]);
        }
    }

    /// The note of this computer, once the record knows.
    internal void ForgetUsedBoosters()
    {
        if (usedBoosterIDs is not null) LevelNotes.DeleteUsedBoosterInfo();
    }
}

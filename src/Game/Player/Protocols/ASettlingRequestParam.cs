namespace Fernwick;

/// <summary>A request that also removes the boosters used in a level from the player's record.</summary>
public abstract class ASettlingRequestParam : ARequestParam
{
    public int[]? usedBoosterIDs, usedBoosterCounts;
    public bool[]? usedBoosterFrees;

    /// <summary>Power-ups that were taken from the player, but have not come onto the board. They are given back.</summary>
    public PrePlayBoosterType[]? unusedPrePlayBoosterTypes;
    public int[]? unusedPrePlayBoosterCounts;

    /// <summary>True if nobody has played the level. Its price is given back then.</summary>
    public bool isUntouched;
    public CurrencyType paidCurrency;

    /// <summary>Coins that were paid for more moves.</summary>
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

    /// <summary>Deletes this computer's note of the boosters, because the record contains them now.</summary>
    internal void ForgetUsedBoosters()
    {
        if (usedBoosterIDs is not null) LevelNotes.DeleteUsedBoosterInfo();
    }
}

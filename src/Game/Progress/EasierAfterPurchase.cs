namespace Fernwick;

/// <summary>Makes the next try easier if the player buys something in the store after a loss, once for each loss.</summary>
public sealed class EasierAfterPurchase : AFairEvent
{
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        var play = record.GetUserPlayData(LevelCategory.Main);
        if (play.absoluteLogicPurchaseID != 0 || play.loseStreakCount < 1) return;
        DifficultyRules.EaseBy(record, LevelCategory.Main, ConstDataManager.I.Data.decreaseDifficulty_InAppPurchase);
        play.absoluteLogicPurchaseID = 1;
    }
}

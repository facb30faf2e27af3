namespace Fernwick;

/// Who buys something after a loss finds it easier, once in each level.
public sealed class EasierAfterPurchase : AFairEvent
{
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        var play = record.GetUserPlayData(LevelCategory.MAIN);
        if (play.absoluteLogicPurchaseID != 0 || play.loseStreakCount < 1) return;
        DifficultyRules.EaseBy(record, LevelCategory.MAIN, ConstDataManager.I.Data.decreaseDifficulty_InAppPurchase);
        play.absoluteLogicPurchaseID = 1;
    }
}

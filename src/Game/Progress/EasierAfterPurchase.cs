namespace Fernwick;

/// Who buys something after a loss finds it easier, once in each level.
public sealed class EasierAfterPurchase : AFairEvent
{
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        const int Main = LevelCategory.MAIN;
        if (record.GetAbsoluteLogicPurchaseID(Main) != 0 || record.GetLoseStreakCount(Main) < 1) return;
        DifficultyRules.EaseBy(record, Main, ConstDataManager.I.Data.decreaseDifficulty_InAppPurchase);
        record.SetAbsoluteLogicPurchaseID(Main, 1);
    }
}

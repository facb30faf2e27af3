namespace Fernwick;

/// The ladder's current step below another popup, as long as it is on offer.
public sealed class UIStepUpSlot : Component
{
    Template _offer = null!;
    Node? _shown;

    /// Also for those who have not bought the baskets of the fair yet.
    static ShopItemData? Current => Offers.GetCurrStepUpPackage(Global.Player!, GameTimeManager.UtcNow, out _);

    public void SetInfo(Action onPurchased)
    {
        _shown?.Destroy();
        _shown = null;
        if (Current is null) return;
        Offers.UpdateStepUpInfo_StepUpPackage();
        if (Current is not { } item) return;
        _shown = _offer.Instantiate(World, Node);
        _shown.Require<AUIShopItemInfo>().SetInfo(new("", [item], Shop.ShowsRewards, results =>
        {
            if (results.GetSuccessCount() > 0 && Node.Exists()) onPurchased();
        }));
    }
}

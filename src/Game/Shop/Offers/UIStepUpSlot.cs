namespace Fernwick;

/// The ladder's current step below another popup, as long as it is on offer and the player can pay for it.
public sealed class UIStepUpSlot : Component
{
    Template _offer = null!;
    Node? _shown;
    ShopItemData? _item;

    /// Also for those who have not bought the baskets of the fair yet.
    static ShopItemData? Current => Offers.GetCurrStepUpPackage(Global.Player!, GameTimeManager.UtcNow, out _);

    protected override void OnEnable() => IAPManager.I?.HandedOver += OnHandedOver;
    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;

    /// It is sold once.
    void OnHandedOver(ShopItemData item)
    {
        if (item.ID == _item?.ID) Clear();
    }

    void Clear()
    {
        _shown?.Destroy();
        (_shown, _item) = (null, null);
    }

    public void SetInfo(Action onPurchased)
    {
        Clear();
        if (Current is null) return;
        Offers.UpdateStepUpInfo_StepUpPackage();
        if (Current is not { } item || !Purchases.IsWithinMeans(item)) return;
        (_shown, _item) = (_offer.Instantiate(World, Node), item);
        _shown.Require<AUIShopItemInfo>().SetInfo(new("", [item], Shop.ShowsRewards, results =>
        {
            if (results.GetSuccessCount() > 0 && Node.Exists()) onPurchased();
        }));
    }
}

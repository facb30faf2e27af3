namespace Fernwick;

/// <summary>Shows the ladder's current step below another popup, if it is on offer and the player can pay for it.</summary>
public sealed class UIStepUpSlot : Component
{
    Template _offer = null!;

    /// <summary>A tab that opens the offer when it is touched; null where there is room for the offer itself.</summary>
    readonly Node? _tab = null;
    Node? _shown;
    ShopItemData? _item;
    Action _onPurchased = null!;

    /// <summary>The step on offer, also for players who have not yet bought the packages of the lobby.</summary>
    static ShopItemData? Current => Offers.GetCurrStepUpPackage(Global.Player!, GameTimeManager.UtcNow, out _);

    protected override void OnEnable() => IAPManager.I?.HandedOver += OnHandedOver;
    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;

    /// <summary>Each step is sold only once.</summary>
    void OnHandedOver(ShopItemData item)
    {
        if (item.ID == _item?.ID) Clear();
    }

    void Clear()
    {
        _tab?.Active = false;
        _shown?.Destroy();
        (_shown, _item) = (null, null);
    }

    public void SetInfo(Action onPurchased)
    {
        Clear();
        if (Current is null) return;
        Offers.UpdateStepUpInfo_StepUpPackage();
        if (Current is not { } item || !Prices.IsWithinMeans(item)) return;
        (_item, _onPurchased) = (item, onPurchased);
        if (_tab is null) Open();
        else _tab.Active = true;
    }

    void Open()
    {
        _tab?.Active = false;
        _shown = _offer.Instantiate(World, Node);
        _shown.Require<AUIShopItemInfo>().SetInfo(new("", [_item!], Shop.ShowsRewards, results =>
        {
            if (results.GetSuccessCount() > 0 && Node.Exists()) _onPurchased();
        }));
    }

    void OnBtnTab() => Open();
}

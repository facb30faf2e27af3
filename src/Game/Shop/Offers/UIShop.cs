namespace Fernwick;

/// Coins and baskets for money. It begins with a choice, and shows the rest when asked. Whoever was sent here for coins goes back with them.
public sealed class UIShop : APopup
{
    UIShopList _list = null!;

    /// Between the coins and all prices.
    Node _notice = null!;
    Node _close = null!;
    bool _hasBoughtByItself;

    public override PopupID PopupID => PopupID.Shop;

    /// It fills the screen: there is no margin to touch, but the back key leads out all the same.
    protected override bool OnUIBtnEscape()
    {
        OnBtnClose();
        return true;
    }

    Shop.Need? Need => GetParam() as Shop.Need;
    static int Coins => Global.Player?.GetCoin() ?? 0;

    protected override void OnUIInit() => _list.Changed += Refresh;

    protected override void OnUISetInfo()
    {
        (_list.IsFolded, _hasBoughtByItself, _close.Active) = (true, false, true);
        _list.SetInfo(Shop.ShowsRewards, hasShelf: Need is null, OnReceivedPurchasedResult);
        if (PocketMoneyStep.IsDue) PocketMoneyStep.Fetch(_list.UpdateInfo);
    }

    protected override void OnEnable() => IAPManager.I?.HandedOver += OnHandedOver;
    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;

    protected override void OnUIPush()
    {
        if (Need is null) return;
        // It lies over what was tapped.
        CalmDown();
        ToastManager.I.ShowTweeningToastMessageToWorldPos(StringDataManager.I.GetString("shop.toast_not_enough_coins"), _notice.WorldPosition,
            ToastManager.ToastType.Warning);
    }

    /// What opens above has an X of its own.
    protected override void OnUILoseFocus(PopupID fromPopupID) => _close.Active = fromPopupID == PopupID.RewardTooltip;

    /// Something may have been bought from the shelf, and what lay above may have handed the counters back to the page.
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        _close.Active = true;
        _list.UpdateInfo();
        TopBar.I?.UpdateOrder(GetSortingOrder() + 1);
    }

    /// The counters of the page are seen above the shop, too.
    protected override void OnUISetSortingOrder(int parentSortOrder, int sortOrder) => TopBar.I?.UpdateOrder(parentSortOrder + sortOrder + 1);

    void OnHandedOver(ShopItemData item) => Refresh();

    /// The goods leave, and those that are for sale now come.
    void Refresh() => PopupManager.I.PlayPushAndPopAnimation(this, _list.Rebuild);

    void OnReceivedPurchasedResult(List<PurchaseResultInfo> results)
    {
        if (PopupData is not null && results.GetSuccessCount() > 0 && Need is { } need && Coins >= need.Coins) Pop();
    }

    /// One thing a visit, else it would buy for ever.
    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!autoPlayData.purchase || _hasBoughtByItself) return base.OnPlayAuto(autoPlayData);
        _hasBoughtByItself = true;
        _list.PurchaseFirst();
        return true;
    }

    protected override void OnUIPop()
    {
        // What was missing here is no news for the screen below.
        ToastManager.I.Clear();
        if (PageManager.I.GetCurrPageData()?.Page is { } page) TopBar.I?.UpdateInfo(page);
        if (Need is { } need && Coins >= need.Coins) need.OnEnough?.Invoke();
    }
}

namespace Fernwick;

/// <summary>Sells coins and baskets for money. It first shows a selection, and everything on request. A player who was sent here for coins
/// (`Shop.Need`) goes back as soon as there are enough.</summary>
public sealed class UIShop : APopup
{
    UIShopList _list = null!;

    /// <summary>Place of the notice that coins are missing: below the coins and above all prices.</summary>
    Node _notice = null!;
    Node _close = null!;
    bool _hasBoughtByItself;

    public override PopupID PopupID => PopupID.Shop;

    /// <summary>The back key closes the shop, though it fills the screen and has no margin to touch.</summary>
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
        // The shop lies over what was tapped: ignore taps that were meant for that.
        CalmDown();
        ToastManager.I.ShowTweeningToastMessageToWorldPos(StringDataManager.I.GetString("shop.toast_not_enough_coins"), _notice.WorldPosition,
            ToastManager.ToastType.Warning);
    }

    /// <summary>Hides the shop's X below popups with an X of their own. The bubble of a reward has none.</summary>
    protected override void OnUILoseFocus(PopupID fromPopupID) => _close.Active = fromPopupID == PopupID.RewardTooltip;

    /// <summary>Updates the goods, because the popup above may have sold some.
    /// Shows the counters above the shop again, since that popup gave them back to the page.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        _close.Active = true;
        _list.UpdateInfo();
        TopBar.I?.UpdateOrder(GetSortingOrder() + 1);
    }

    /// <summary>Keeps the page's counters visible above the shop.</summary>
    protected override void OnUISetSortingOrder(int parentSortOrder, int sortOrder) => TopBar.I?.UpdateOrder(parentSortOrder + sortOrder + 1);

    void OnHandedOver(ShopItemData item) => Refresh();

    /// <summary>Replaces the goods by those that are for sale now, with an animation.</summary>
    void Refresh() => PopupManager.I.PlayPushAndPopAnimation(this, _list.Rebuild);

    void OnReceivedPurchasedResult(List<PurchaseResultInfo> results)
    {
        if (PopupData is not null && results.GetSuccessCount() > 0 && Need is { } need && Coins >= need.Coins) Pop();
    }

    /// <summary>Automatic players buy one thing in each visit: else they would never leave.</summary>
    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!autoPlayData.purchase || _hasBoughtByItself) return base.OnPlayAuto(autoPlayData);
        _hasBoughtByItself = true;
        _list.PurchaseFirst();
        return true;
    }

    protected override void OnUIPop()
    {
        // The notice that coins are missing must not stay over the screen below.
        ToastManager.I.Clear();
        if (PageManager.I.GetCurrPageData()?.Page is { } page) TopBar.I?.UpdateInfo(page);
        if (Need is { } need && Coins >= need.Coins) need.OnEnough?.Invoke();
    }
}

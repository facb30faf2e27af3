namespace Fernwick;

/// <summary>Sells one kind of booster for coins, in a small and a large pack.
/// Opens when the player has none left, or from the shop's shelf.</summary>
public sealed class UIMiniNonCashShop : APopup
{
    /// <summary>`isSatisfiedCondition`: returns true once the player has a booster, wherever it came from.
    /// `onClose`: gets true if something was bought.</summary>
    public sealed record Param(int[] nonCashShopDataIDs, string titleID, string descriptionID, Func<bool> isSatisfiedCondition,
        Action<GameRewardData>? onPurchased, Action<bool>? onClose);

    Text _titleText = null!, _descriptionText = null!;

    /// <summary>Nodes that hold the packs.</summary>
    readonly List<Node> _places = [];
    bool _purchased, _hasBoughtByItself;

    Param Own => (Param)GetParam()!;

    public override PopupID PopupID => PopupID.MiniNonCashShop;

    public static void Show(ABoosterMoreData more, Func<bool> hasBooster, Action<GameRewardData>? onPurchased = null, Action<bool>? onClose = null) =>
        PopupManager.I.Push(PopupID.MiniNonCashShop,
            new Param([more.nonCashShopID1, more.nonCashShopID2], more.titleID, more.descriptionID, hasBooster, onPurchased, onClose));

    protected override void OnUISetInfo()
    {
        var param = Own;
        (_purchased, _hasBoughtByItself) = (false, false);
        _titleText.Key = param.titleID;
        _descriptionText.Key = param.descriptionID;
        for (var i = 0; i < _places.Count; i++)
        {
            _places[i].Find<UIMiniNonCashShopUnit>()?.Node.Destroy();
            if (i < param.nonCashShopDataIDs.Length && DataManager.I.GetNonCashShopData(param.nonCashShopDataIDs[i]) is { } item)
                Template.Get($"UI/Screens/Popup/MiniNonCashShop/Unit/{item.valueType}").Instantiate(World, _places[i])
                    .Require<UIMiniNonCashShopUnit>().SetInfo(item, Buy);
        }
    }

    internal static bool IsLacking(NonCashShopData item) => Global.Player?.NotEnoughCurrency(item.priceCurrencyType, item.price) is not false;

    /// <summary>The player comes back from the shop, where a basket may have contained the booster.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (fromPopupID != PopupID.Shop || !Own.isSatisfiedCondition()) return;
        _purchased = true;
        Pop();
    }

    /// <summary>Opens the shop for the missing coins. Once there are enough, buys the pack,
    /// unless the player has got the booster together with the coins.</summary>
    void FetchMore(NonCashShopData item) => Shop.OpenFor(item.priceCurrencyType, item.price, () =>
    {
        if (!Own.isSatisfiedCondition()) Buy(item);
    });

    void Buy(NonCashShopData item)
    {
        if (Global.Player is null)
        {
            PopupManager.I.ShowMsgBox("Purchases are not available in test mode");
            return;
        }
        if (IsLacking(item))
        {
            FetchMore(item);
            return;
        }
        // The popup may be closed before the answer comes.
        var onPurchased = Own.onPurchased;
        Purchases.CallProtocol_PurchaseNonCashShopItem(item.ID, reward =>
        {
            _purchased = true;
            World.Sounds.Play("sfx_booster_buy_equip");
            onPurchased?.Invoke(reward);
            Pop();
        }, error =>
        {
            if (error is ProtocolErrorCode.NotEnoughGold or ProtocolErrorCode.NotEnoughHeart or ProtocolErrorCode.NotEnoughTicket) FetchMore(item);
            else UIGeneral.Show("purchase_failure.title", "purchase_failure.desc", "store_trouble.try_again", "icons/warning",
                onConfirm: () => Buy(item));
        });
    }

    protected override void OnUIPop() => Own.onClose?.Invoke(_purchased);

    /// <summary>Automatic players try to buy only once in each visit: if they still lack coins after that, they would never stop.</summary>
    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!autoPlayData.purchase || _hasBoughtByItself) return base.OnPlayAuto(autoPlayData);
        _hasBoughtByItself = true;
        Node.FindAll<UIMiniNonCashShopUnit>().GetRandom().OnBtnPurchase();
        return true;
    }
}

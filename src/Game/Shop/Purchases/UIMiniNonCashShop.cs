namespace Fernwick;

/// A booster that has run out, in a small and a large pack.
public sealed class UIMiniNonCashShop : APopup
{
    /// The last callback is told whether something was bought.
    public sealed record Param(int[] nonCashShopDataIDs, string titleID, string descriptionID, Action<GameRewardData>? onPurchased, Action<bool> onClose);

    Text _titleText = null!, _descriptionText = null!;
    readonly List<UIMiniNonCashShopUnit> _unitList = [];
    bool _purchased;

    public override PopupID PopupID => PopupID.MiniNonCashShop;

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        _purchased = false;
        _titleText.Key = param.titleID;
        _descriptionText.Key = param.descriptionID;
        for (var i = 0; i < _unitList.Count; i++)
        {
            var item = i < param.nonCashShopDataIDs.Length ? DataManager.I.GetNonCashShopData(param.nonCashShopDataIDs[i]) : null;
            _unitList[i].Node.Active = item is not null;
            if (item is not null) _unitList[i].SetInfo(item, Buy);
        }
    }

    void Buy(NonCashShopData item)
    {
        if (Global.ServerUserInfo?.NotEnoughCurrency(item.priceCurrencyType, item.price) is not false)
        {
            Shop.OpenForCoins(item.price);
            return;
        }
        MainAssetCommon.CallProtocol_PurchaseNonCashShopItem(item.ID, reward =>
        {
            _purchased = true;
            World.Sounds.Play("sfx_booster_buy_equip");
            ((Param)GetParam()!).onPurchased?.Invoke(reward);
            Pop();
        }, error =>
        {
            if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(item.price);
            else PopupManager.I.Push(PopupID.General, new UIGeneral.Param { title = "Notice", description = "Failed. Retry purchase", confirm = "ok", onConfirm = () => Buy(item) });
        });
    }

    protected override void OnUIPop() => ((Param)GetParam()!).onClose(_purchased);
}

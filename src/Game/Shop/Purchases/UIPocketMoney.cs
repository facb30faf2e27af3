namespace Fernwick;

/// What something costs, and what is left in the pouch then, or how long to save for it.
public sealed class UIPocketMoney : AStoreSheet<bool>
{
    Text _titleText = null!, _haveText = null!, _leftText = null!, _payText = null!;
    UIRewardRow _reward = null!;
    bool _isEnough;

    protected override bool Cancel => false;

    public static void Show(StoreProduct product, Action<bool> onAnswer)
    {
        var sheet = Show<UIPocketMoney>("UI/Screens/Misc/PocketMoney", onAnswer);
        var (texts, have, price) = (StringDataManager.I, Global.Player!.PocketMoney, (int)(product.Price * 100));
        var item = DataManager.I.GetShopItemDataByProductID(product.ID);
        sheet._titleText.Key = item?.titleID ?? "";
        sheet._reward.SetInfo(DataManager.I.GetRewardData(item?.rewardID ?? 0));
        sheet._haveText.Value = texts.GetString("pocket_money.have", PocketMoney.Write(have));
        sheet._isEnough = price <= have;
        sheet._payText.Value = sheet._isEnough
            ? texts.GetString("pocket_money.pay", PocketMoney.Write(price))
            : texts.GetString("common.button_ok");
        sheet._leftText.Value = sheet._isEnough
            ? texts.GetString("pocket_money.left", PocketMoney.Write(have - price))
            : texts.GetString("pocket_money.short", PocketMoney.Write(price - have), PocketMoney.CountWeeks(price - have));
    }

    void OnBtnPay() => Answer(_isEnough);
}

namespace Fernwick;

/// A card of the parade: a gift, or something to buy.
public sealed class UINeverEndingParadeListUnit : Component
{
    Node _free = null!, _paid = null!, _locked = null!, _links = null!, _boxObject = null!;
    Image _box = null!;
    UIRewardRow _rewardInfo = null!;
    UIButton _button = null!;
    Text _priceText = null!;
    Action<NeverEndingParadeData>? _onBtnPurchase;

    public NeverEndingParadeData Row { get; private set; } = null!;

    public void SetInfo(NeverEndingParadeData row, int index, bool hasNext, Action<NeverEndingParadeData> onBtnPurchase)
    {
        (Row, _onBtnPurchase) = (row, onBtnPurchase);
        var isFree = row.goodsIDType == GoodsIDType.Reward;
        (_free.Active, _paid.Active, _locked.Active, _links.Active) = (index == 0 && isFree, index == 0 && !isFree, index > 0, hasNext);
        _button.Interactable = index == 0;
        _priceText.Value = !isFree && DataManager.I.GetShopItemData(row.goodsID) is { } item
            ? Purchases.GetPriceString(item) : StringDataManager.I.GetString("common.ui_free");

        (_boxObject.Active, _rewardInfo.Node.Active) = (row.boxType != TreasureBoxType.None, row.boxType == TreasureBoxType.None);
        if (_boxObject.Active) _box.Picture = Picture.Get(GetBoxArt(row.boxType));
        else _rewardInfo.SetInfo(row.GetReward());
    }

    static string GetBoxArt(TreasureBoxType box) => box switch
    {
        TreasureBoxType.Small => "rewards/chest_wood_closed",
        TreasureBoxType.Medium => "rewards/chest_silver_closed",
        _ => "rewards/chest_gold_closed",
    };

    void OnBtnPurchase() => _onBtnPurchase?.Invoke(Row);

    void OnBtnShowRewardTooltip()
    {
        if (Row.GetReward() is { } reward) UIRewardTooltip.Show(reward, _boxObject);
    }
}

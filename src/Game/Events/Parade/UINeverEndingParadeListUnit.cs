namespace Fernwick;

/// A wagon of the parade: what it brings, and what opens it.
public sealed class UINeverEndingParadeListUnit : Component
{
    /// The wagon that can be taken, the one that is played or paid for, and those behind it.
    Node _free = null!, _paid = null!, _locked = null!;
    Node _links = null!, _boxObject = null!;
    Image _box = null!;
    UIRewardRow _rewardInfo = null!;
    UIButton _button = null!;
    Text _priceText = null!;
    UIMissionInfo _mission = null!;
    Action<NeverEndingParadeData>? _onBtnPurchase;

    public NeverEndingParadeData Row { get; private set; } = null!;

    public void SetInfo(NeverEndingParadeData row, int index, bool hasNext, Action<NeverEndingParadeData> onBtnPurchase)
    {
        (Row, _onBtnPurchase) = (row, onBtnPurchase);
        var (isPaid, isFirst, record) = (row.goodsIDType == GoodsIDType.Shop, index == 0, Global.Player!.Record);
        var isOpen = isFirst && ParadeRules.IsWagonOpen(record, row);
        (_free.Active, _paid.Active, _locked.Active, _links.Active) = (isOpen && !isPaid, isFirst && (isPaid || !isOpen), !isFirst, hasNext);
        _button.Node.Active = isOpen || row.missionID == 0;
        _button.Interactable = isOpen;
        _priceText.Value = isPaid && DataManager.I.GetShopItemData(row.goodsID) is { } item
            ? Purchases.GetPriceString(item) : StringDataManager.I.GetString("common.button_claim");
        _mission.Node.Active = !_button.Node.Active;
        if (_mission.Node.Active && DataManager.I.GetMissionData(row.missionID) is { } mission)
            _mission.SetInfo(mission, isFirst ? record.paradeMission?.progress ?? 0 : 0);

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

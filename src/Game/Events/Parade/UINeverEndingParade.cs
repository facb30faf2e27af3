namespace Fernwick;

/// The parade passes, wagon by wagon. The first one can be taken once it is open, and then the next one comes forward.
public sealed class UINeverEndingParade : APopup
{
    const int MostCards = 4;

    UICountdown _countdown = null!;
    Node _unitParent = null!, _noItemObj = null!;
    TweenAnimation _moveTweener = null!;
    float _unitTerm = 560;

    readonly List<UINeverEndingParadeListUnit> _unitList = [];

    public override PopupID PopupID => PopupID.NeverEndingParade;

    protected override void OnUISetInfo()
    {
        Global.ChangeNotes(static notes => notes.lastOpenedNeverEndingParadeTimeTicks = GameTimeManager.UtcNow.Ticks);
        _countdown.SetEnd(ParadeRules.GetNeverEndingParadeEndTicks(Global.Player!));
        SetInfo();
    }

    void SetInfo()
    {
        foreach (var unit in _unitList) unit.Node.Destroy();
        _unitList.Clear();
        var current = Global.Player!.GetCurrNeverEndingParadeID();
        var rows = current == 0
            ? [] : DataManager.I.GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData).SkipWhile(row => row.ID != current).ToArray();
        // Each hangs over the one below.
        for (var i = Math.Min(rows.Length, MostCards) - 1; i >= 0; i--)
        {
            var unit = Template.Get("UI/Screens/Popup/NeverEndingParade/ListUnit").Instantiate(World, _unitParent)
                .Require<UINeverEndingParadeListUnit>();
            unit.Node.Rect!.AnchoredPosition = new(0, -_unitTerm * i);
            unit.SetInfo(rows[i], i, i < rows.Length - 1, OnBtnPurchase);
            _unitList.Insert(0, unit);
        }
        _noItemObj.Active = rows.Length == 0;
    }

    void OnBtnPurchase(NeverEndingParadeData row)
    {
        if (row.goodsIDType != GoodsIDType.Shop) Take(row);
        else if (DataManager.I.GetShopItemData(row.goodsID) is { } item) Purchases.PurchaseShopItem(item, true, null);
    }

    void Take(NeverEndingParadeData row) => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ObtainNeverEndingParade,
        new Protocol_ObtainNeverEndingParade.RequestParam { neverEndingParadeID = row.ID }, _ =>
    {
        if (row.GetReward() is { } reward)
            UIReward.Show(StringDataManager.I.GetString("parade.title"), reward,
                row.boxType == TreasureBoxType.Large ? RewardBoxType.BasicMissionLastReward : RewardBoxType.Fix, isClaimed: true);
    });

    /// The card that was taken is gone, and the others move up.
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (_unitList.Count > 0 && _unitList[0].Row.ID == Global.Player!.GetCurrNeverEndingParadeID()) return;
        SetInfo();
        _moveTweener.Restart();
        World.Sounds.Play("sfx_neverEndingParade_cardMove");
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_unitList.Count > 0 && _unitList[0].Row is { goodsIDType: GoodsIDType.Reward } wagon && ParadeRules.IsWagonOpen(Global.Player!.Record, wagon))
            OnBtnPurchase(wagon);
        else Pop();
        return true;
    }
}

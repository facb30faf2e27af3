namespace Fernwick;

/// The parade passes, wagon by wagon. The first one can be taken once it is open, and then the next one comes forward.
public sealed class UIParade : APopup
{
    const int MostCards = 4;

    UICountdown _countdown = null!;
    Node _button = null!, _unitParent = null!, _timeInfo = null!, _desc = null!, _noItemObj = null!;
    Text _buttonText = null!, _descText = null!;
    TweenAnimation _moveTweener = null!;
    float _unitTerm = 560;

    readonly List<UIParadeListUnit> _unitList = [];

    public override PopupID PopupID => PopupID.NeverEndingParade;
    public override bool ShowsRun => true;

    protected override void OnUIInit() => _countdown.Ended += OnEnded;

    /// What still invites leaves with the parade. An open wagon waits.
    void OnEnded()
    {
        if (!_desc.Active) return;
        if (ParadeRules.HasEarnedWagon(Global.Player!)) SetInfo();
        else Pop();
    }

    static int Progress => Global.Player!.Record.paradeMission?.progress ?? 0;

    protected override void OnUISetInfo()
    {
        Global.ChangeNotes(static notes => notes.lastOpenedParadeTicks = GameTimeManager.UtcNow.Ticks);
        _countdown.SetEnd(ParadeRules.GetNeverEndingParadeEndTicks(Global.Player!));
        SetInfo();
    }

    void SetInfo()
    {
        foreach (var unit in _unitList) unit.Node.Destroy();
        _unitList.Clear();
        var rows = DataManager.I.GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData);
        var (current, seen) = (Global.Player!.GetCurrNeverEndingParadeID(), Math.Min(Global.Notes!.lastShownParadeProgress, Progress));
        // What is still closed when it has passed goes with it.
        var first = ParadeRules.IsNeverEndingParadeOn(Global.Player!) ? Array.FindIndex(rows, row => row.ID == current) : rows.Length;
        _desc.Active = GameTimeManager.UtcNow.Ticks < ParadeRules.GetNeverEndingParadeEndTicks(Global.Player!);
        // Each hangs over the one below.
        for (var i = Math.Min(rows.Length, first + (_desc.Active ? MostCards : 1)) - 1; i >= first; i--)
        {
            var unit = Template.Get("UI/Screens/Popup/NeverEndingParade/ListUnit").Instantiate(World, _unitParent)
                .Require<UIParadeListUnit>();
            unit.Node.Rect!.AnchoredPosition = new(0, -_unitTerm * (i - first));
            unit.SetInfo(rows[i], i + 1, rows.Length, i == first, i == first ? seen : 0);
            _unitList.Insert(0, unit);
        }
        (_timeInfo.Active, _noItemObj.Active) = (_unitList.Count > 0, _unitList.Count == 0);
        _descText.Key = _unitList is [{ Row.goodsIDType: GoodsIDType.Shop }, ..] ? "parade.sale" : "parade.desc";
        ShowButton();
    }

    void ShowButton()
    {
        _button.Active = true;
        _buttonText.Value = _unitList.Count > 0 && IsOpen && _unitList[0].Row is { goodsIDType: GoodsIDType.Shop } row
            && DataManager.I.GetShopItemData(row.goodsID) is { } item ? Purchases.GetPriceString(item)
            : StringDataManager.I.GetString(_unitList.Count == 0 ? "common.button_continue" : IsOpen ? "common.button_claim" : "level.play");
    }

    bool IsOpen => ParadeRules.IsWagonOpen(Global.Player!.Record, _unitList[0].Row);

    protected override void OnUIPush() => StartRoutine(ProcessShowProgress());

    IEnumerator<Wait> ProcessShowProgress()
    {
        if (_unitList.Count == 0 || Global.Notes!.lastShownParadeProgress >= Progress) yield break;
        Global.ChangeNotes(static notes => notes.lastShownParadeProgress = Progress);
        _button.Active = !IsOpen;
        yield return _unitList[0].StartRoutine(_unitList[0].ShowProgress(Progress));
        _button.Active = true;
    }

    void OnBtn()
    {
        if (_unitList.Count == 0)
        {
            Pop();
            return;
        }
        var row = _unitList[0].Row;
        if (!IsOpen) PrePlay.ShowPrePlay(replacePopup: true);
        else if (row.goodsIDType != GoodsIDType.Shop) Take(row, Wait.For(_unitList[0].ShowObtain()));
        else if (DataManager.I.GetShopItemData(row.goodsID) is { } item) Purchases.PurchaseShopItem(item, true, null);
    }

    /// The wagon in front is open: what it carries is the player's, and the next one comes forward.
    public static Wait Take(NeverEndingParadeData row, Wait? after = null) => ProtocolManager.I.Ask<AResponseParam>(
        ProtocolID.ObtainNeverEndingParade, new Protocol_ObtainNeverEndingParade.RequestParam { paradeID = row.ID }, _ =>
    {
        Global.ChangeNotes(static notes => notes.lastShownParadeProgress = 0);
        if (row.GetReward() is { } reward)
            UIReward.Show(StringDataManager.I.GetString("parade.title"), reward,
                row.boxType == TreasureBoxType.Large ? RewardBoxType.BasicMissionLastReward : RewardBoxType.Fix, after, isClaimed: true);
    });

    /// The card that was taken is gone, and the others move up.
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        var isSame = _unitList.Count > 0 && _unitList[0].Row.ID == Global.Player!.GetCurrNeverEndingParadeID();
        SetInfo();
        if (isSame) return;
        _moveTweener.Restart();
        World.Sounds.Play("sfx_neverEndingParade_cardMove");
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_unitList.Count > 0 && _unitList[0].Row.goodsIDType == GoodsIDType.Reward && IsOpen) OnBtn();
        else Pop();
        return true;
    }
}

namespace Fernwick;

/// The parade passes, wagon by wagon. The first one can be taken once it is open, and then the next one comes forward. Behind the last
/// one to play for, those who walked along wave good-bye, and what is for sale stands aside.
public sealed class UIParade : APopup
{
    /// So many are seen at a time.
    const int CardsInSight = 2;

    /// Above the first wagon and below the last.
    const float RoomAround = 110;

    const float WayOfTrain = 1100, SecondsOfTrain = 2;

    UICountdown _countdown = null!, _next = null!;
    Node _button = null!, _unitParent = null!, _timeInfo = null!, _desc = null!, _noItemObj = null!, _sale = null!, _saleParent = null!;

    /// Holds all cards, and is longer than what is seen of it.
    Node _track = null!;

    /// The chest of the last wagon, as long as that is out of sight.
    Node _grandPrize = null!;
    Text _buttonText = null!, _priceText = null!, _overText = null!, _askText = null!;
    readonly List<Node> _cheers = [];

    /// All of it, small.
    UIParadeTrain _train = null!;
    TweenAnimation _moveTweener = null!;
    float _unitTerm = 560;

    readonly List<UIParadeListUnit> _unitList = [];

    /// It had not passed yet when the player last looked.
    bool _isPassing;

    public override PopupID PopupID => PopupID.NeverEndingParade;
    public override bool ShowsRun => true;

    protected override void OnUIInit()
    {
        _countdown.Ended += OnEnded;
        _next.Ended += OnEnded;
    }

    /// What still invites leaves with the parade. An open wagon waits.
    void OnEnded()
    {
        if (!_isPassing) return;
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
        var rows = ParadeRules.GetWagons(Global.Player!.Record);
        var (current, seen) = (Global.Player!.GetCurrNeverEndingParadeID(), Math.Min(Global.Notes!.lastShownParadeProgress, Progress));
        // What is still closed when it has passed goes with it.
        var first = ParadeRules.IsNeverEndingParadeOn(Global.Player!) ? Array.FindIndex(rows, row => row.ID == current) : rows.Length;
        _isPassing = GameTimeManager.UtcNow.Ticks < ParadeRules.GetNeverEndingParadeEndTicks(Global.Player!);
        var isSale = first < rows.Length && rows[first].goodsIDType == GoodsIDType.Shop;
        // What is for sale comes forward in its turn alone: among the others it would be taken for the next gift.
        var coming = !_isPassing || isSale ? []
            : rows.Skip(first + 1).TakeWhile(static row => row.goodsIDType != GoodsIDType.Shop).ToArray();
        // Each hangs over the one below.
        for (var i = Math.Min(rows.Length - 1, first + coming.Length); i >= first; i--)
        {
            var unit = Template.Get("UI/Screens/Popup/NeverEndingParade/ListUnit").Instantiate(World, isSale ? _saleParent : _unitParent)
                .Require<UIParadeListUnit>();
            unit.Node.Rect!.AnchoredPosition = new(0, -_unitTerm * (i - first));
            unit.SetInfo(rows[i], i + 1, _isPassing, i == first, i == first ? seen : 0);
            _unitList.Insert(0, unit);
        }
        // Whoever wants to know what the others ask for draws them up.
        _track.Rect!.Size = _track.Rect.Size with { Y = _unitTerm * Math.Max(1, _unitList.Count) + RoomAround };
        (_timeInfo.Active, _desc.Active) = (_unitList.Count > 0 && !isSale, _isPassing);
        (_noItemObj.Active, _sale.Active) = (_unitList.Count == 0 || isSale, isSale);
        var next = ParadeRules.GetNextParadeTicks(Global.Player!);
        _next.SetEnd(IsOver && next > GameTimeManager.UtcNow.Ticks ? next : 0);
        _grandPrize.Active = _isPassing && !isSale && GrandPrizeIndex >= first + CardsInSight;
        // Who has not reached the last wagon to play for has nothing to cheer for.
        var isMissed = Global.Player!.Record.GetCurrentWagon() is { missionID: not 0 };
        _overText.Key = isMissed ? "parade.passed" : "parade.over";
        foreach (var cheer in _cheers) cheer.Active = !isMissed;
        if (_isPassing && first < rows.Length && Global.Player!.Record.paradeMission?.GetRow() is { } mission)
            _askText.Key = ParadeRules.AsksForLess(Global.Player!.Record) ? "parade.asks_less" : mission.GetMissionTypeData()!.paradeWordsID;
        if (SaleItem is { } item) _priceText.Value = Purchases.GetPriceString(item);
        _train.SetInfo(ParadeRules.CountOpenedWagons(Global.Player!.Record), rows.Count(static row => row.missionID != 0));
        _button.Active = true;
        _buttonText.Value = IsOver ? StringDataManager.I.GetString("common.button_continue")
            : IsOpen ? StringDataManager.I.GetString("common.button_claim") : PrePlay.NextLevelName;
    }

    static int GrandPrizeIndex => Array.FindLastIndex(ParadeRules.GetWagons(Global.Player!.Record), static row => row.missionID != 0);

    void OnBtnGrandPrize()
    {
        if (ParadeRules.GetWagons(Global.Player!.Record)[GrandPrizeIndex].GetReward() is { } reward)
            UIRewardTooltip.Show(reward, _grandPrize, DirectionFlag.Bottom);
    }

    /// Nothing is left to play for.
    bool IsOver => _noItemObj.Active;

    ShopItemData? SaleItem => _sale.Active ? DataManager.I.GetShopItemData(_unitList[0].Row.goodsID) : null;

    bool IsOpen => ParadeRules.IsWagonOpen(Global.Player!.Record, _unitList[0].Row);

    protected override void OnUIPush()
    {
        _train.Arrive(WayOfTrain, SecondsOfTrain);
        StartRoutine(ProcessShowProgress());
    }

    IEnumerator<Wait> ProcessShowProgress()
    {
        if (IsOver || Global.Notes!.lastShownParadeProgress >= Progress) yield break;
        Global.ChangeNotes(static notes => notes.lastShownParadeProgress = Progress);
        _button.Active = !IsOpen;
        yield return _unitList[0].StartRoutine(_unitList[0].ShowProgress(Progress));
        _button.Active = true;
    }

    void OnBtn()
    {
        if (IsOver) Pop();
        else if (!IsOpen) PrePlay.ShowPrePlay(replacePopup: true);
        else Take(_unitList[0].Row, Wait.For(_unitList[0].ShowObtain()), UIReward.PlacesIn(_unitList[0].Node));
    }

    void OnBtnPurchase()
    {
        if (SaleItem is { } item) Purchases.PurchaseShopItem(item, true, null);
    }

    /// The wagon in front is open: what it carries is the player's, and the next one comes forward. The last one ends with fireworks.
    public static Wait Take(NeverEndingParadeData row, Wait? after = null, Dictionary<RewardIconType, Vector2>? places = null) =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ObtainNeverEndingParade,
            new Protocol_ObtainNeverEndingParade.RequestParam { paradeID = row.ID }, _ =>
    {
        Log.Info("Protocol", $"NeverEndingParade obtained. ID : {row.ID}");
        Global.ChangeNotes(static notes => notes.lastShownParadeProgress = 0);
        if (row.GetReward() is { } reward)
            UIReward.Show(StringDataManager.I.GetString("parade.title"), reward, new()
            {
                Box = BoxOf(row.boxType),
                After = after,
                IsClaimed = true,
                DressBox = row.boxType == TreasureBoxType.Large ? UIReward.Celebrate : null,
                SmallPlaces = places,
            });
    });

    /// As it stood on the wagon.
    static RewardBoxType BoxOf(TreasureBoxType box) => box switch
    {
        TreasureBoxType.Small => RewardBoxType.PonyRace3rd,
        TreasureBoxType.Medium => RewardBoxType.BasicMissionPinkBoxReward,
        TreasureBoxType.Large => RewardBoxType.BasicMissionLastReward,
        _ => RewardBoxType.Fix,
    };

    /// The card that was taken is gone, and the others move up.
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        var isSame = _unitList.Count > 0 && _unitList[0].Row.ID == Global.Player!.GetCurrNeverEndingParadeID();
        SetInfo();
        if (isSame || IsOver) return;
        _track.Parent!.Require<ScrollView>().NormalizedPosition = Vector2.UnitY;
        _moveTweener.Restart();
        _train.CheerLast();
        World.Sounds.Play("sfx_neverEndingParade_cardMove");
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!IsOver && IsOpen) OnBtn();
        else Pop();
        return true;
    }
}

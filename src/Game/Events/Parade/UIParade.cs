namespace Fernwick;

/// <summary>The parade, wagon by wagon. When the first one is open, the player can take it, and the next one moves up. After the last wagon with a
/// mission the parade is over, and only what is for sale is left.</summary>
public sealed class UIParade : APopup
{
    /// <summary>Wagons that are visible at a time.</summary>
    const int WagonsInSight = 2;

    const float WagonHeight = 560;

    /// <summary>Room above the first wagon and below the last one, together.</summary>
    const float RoomAround = 110;

    const float WayOfTrain = 1100, SecondsOfTrain = 2;

    UICountdown _countdown = null!, _next = null!;
    Node _button = null!, _unitParent = null!, _timeInfo = null!, _desc = null!, _noItemObj = null!, _sale = null!, _saleParent = null!;

    /// <summary>Holds all wagons, and scrolls.</summary>
    Node _track = null!;

    /// <summary>The box of the last wagon, while that wagon is out of sight.</summary>
    Node _grandPrize = null!;
    Text _buttonText = null!, _priceText = null!, _overText = null!, _askText = null!;
    readonly List<Node> _cheers = [];

    /// <summary>The whole parade, small.</summary>
    UIParadeTrain _train = null!;
    TweenAnimation _moveTweener = null!;

    readonly List<UIParadeListUnit> _wagons = [];

    /// <summary>True if the parade was still passing when this popup was last updated.</summary>
    bool _isPassing;

    public override PopupID PopupID => PopupID.NeverEndingParade;
    public override bool ShowsRun => true;

    protected override void OnUIInit()
    {
        _countdown.Ended += OnEnded;
        _next.Ended += OnEnded;
    }

    /// <summary>Called when the parade or the time until the next one ends. An open wagon stays until the player takes it.</summary>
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
        foreach (var unit in _wagons) unit.Node.Destroy();
        _wagons.Clear();
        var rows = ParadeRules.GetWagons(Global.Player!.Record);
        var (current, seen) = (Global.Player!.GetCurrNeverEndingParadeID(), Math.Min(Global.Notes!.lastShownParadeProgress, Progress));
        // Wagons that are still closed leave with the parade.
        var first = ParadeRules.IsNeverEndingParadeOn(Global.Player!) ? Array.FindIndex(rows, row => row.ID == current) : rows.Length;
        _isPassing = GameTimeManager.UtcNow.Ticks < ParadeRules.GetNeverEndingParadeEndTicks(Global.Player!);
        var isSale = first < rows.Length && rows[first].goodsIDType == GoodsIDType.Shop;
        // A wagon that is for sale is only shown when it is in front. Among the others it would look like the next present.
        var coming = !_isPassing || isSale ? []
            : rows.Skip(first + 1).TakeWhile(static row => row.goodsIDType != GoodsIDType.Shop).ToArray();
        // From the last to the first, because each one overlaps the one below.
        for (var i = Math.Min(rows.Length - 1, first + coming.Length); i >= first; i--)
        {
            var unit = Template.Get("UI/Screens/Popup/NeverEndingParade/ListUnit").Instantiate(World, isSale ? _saleParent : _unitParent)
                .Require<UIParadeListUnit>();
            unit.Node.Rect!.AnchoredPosition = new(0, -WagonHeight * (i - first));
            unit.SetInfo(rows[i], i + 1, _isPassing, i == first, i == first ? seen : 0);
            _wagons.Insert(0, unit);
        }
        // The player can scroll to see what the other wagons ask for.
        _track.Rect!.Size = _track.Rect.Size with { Y = WagonHeight * Math.Max(1, _wagons.Count) + RoomAround };
        (_timeInfo.Active, _desc.Active) = (_wagons.Count > 0 && !isSale, _isPassing);
        (_noItemObj.Active, _sale.Active) = (_wagons.Count == 0 || isSale, isSale);
        var next = ParadeRules.GetNextParadeTicks(Global.Player!);
        _next.SetEnd(IsOver && next > GameTimeManager.UtcNow.Ticks ? next : 0);
        _grandPrize.Active = _isPassing && !isSale && GrandPrizeIndex >= first + WagonsInSight;
        // Cheer only if the player has taken all wagons with a mission.
        var isMissed = Global.Player!.Record.GetCurrentWagon() is { missionID: not 0 };
        _overText.Key = isMissed ? "parade.passed" : "parade.over";
        foreach (var cheer in _cheers) cheer.Active = !isMissed;
        if (_isPassing && first < rows.Length && Global.Player!.Record.paradeMission?.GetRow() is { } mission)
            _askText.Key = ParadeRules.AsksForLess(Global.Player!.Record) ? "parade.asks_less" : mission.GetMissionTypeData()!.paradeWordsID;
        if (SaleItem is { } item) _priceText.Value = Prices.GetPriceString(item);
        // No parade is left once its last wagon is bought. The train then stays as it is.
        if (rows.Length > 0) _train.SetInfo(ParadeRules.CountOpenedWagons(Global.Player!.Record), rows.Count(static row => row.missionID != 0));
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

    /// <summary>True if there is nothing left to play for.</summary>
    bool IsOver => _noItemObj.Active;

    ShopItemData? SaleItem => _sale.Active ? DataManager.I.GetShopItemData(_wagons[0].Row.goodsID) : null;

    bool IsOpen => ParadeRules.IsWagonOpen(Global.Player!.Record, _wagons[0].Row);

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
        yield return _wagons[0].StartRoutine(_wagons[0].ShowProgress(Progress));
        _button.Active = true;
    }

    void OnBtn()
    {
        if (IsOver) Pop();
        else if (!IsOpen) PrePlay.ShowPrePlay(replacePopup: true);
        else Take(_wagons[0].Row, Wait.For(_wagons[0].ShowObtain()), UIReward.PlacesIn(_wagons[0].Node));
    }

    void OnBtnPurchase()
    {
        if (SaleItem is { } item) Purchases.PurchaseShopItem(item, true, null);
    }

    /// <summary>Collects the reward of the wagon in front, and the next one moves up. The last one comes with fireworks.</summary>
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

    /// <summary>Returns the box as it was shown on the wagon.</summary>
    static RewardBoxType BoxOf(TreasureBoxType box) => box switch
    {
        TreasureBoxType.Small => RewardBoxType.PonyRace3rd,
        TreasureBoxType.Medium => RewardBoxType.BasicMissionPinkBoxReward,
        TreasureBoxType.Large => RewardBoxType.BasicMissionLastReward,
        _ => RewardBoxType.Fix,
    };

    /// <summary>After a reward, the taken wagon is gone and the others move up.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        var isSame = _wagons.Count > 0 && _wagons[0].Row.ID == Global.Player!.GetCurrNeverEndingParadeID();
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

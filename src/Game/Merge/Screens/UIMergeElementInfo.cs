namespace Fernwick;

/// The box about the element or spawner that the player touched last: what it is, and what can be done with it.
public sealed class UIMergeElementInfo : Component
{
    const string Texts = "merge_board_element_info.popup.main.0.0.", NotNeeded = "merge_board.exchange_hint",
        ClearAll = "merge_board.clear_all";

    /// Elements that no building needs are sold without a question below this price.
    const int PriceToAsk = 5;

    /// Widths of the texts, with a button beside them and without one.
    const float TextWidth = 298, WideTextWidth = 466;

    /// Least height of the box, and its height without the description.
    const float LeastHeight = 160, Frame = 111;

    /// With more kinds of missing things, the description has no room for further lines.
    const int MostKindsWithMoreText = 2;

    /// Height of the line with the rewards of a building.
    const float PrizesHeight = 72;

    UIMergeElementIcon _icon = null!, _exchangeIcon = null!;
    Text _titleText = null!, _stageText = null!, _descriptionText = null!, _priceText = null!, _sellPriceText = null!, _discardText = null!;
    Node _stage = null!, _detailInfoObject = null!, _discardObject = null!, _exchangeObject = null!, _sellObject = null!, _priceObject = null!;

    /// Shown with a price that the player gets.
    Node _sellWord = null!;

    /// Texts of both buttons that sell.
    readonly List<Text> _sellTexts = [];

    UICountGauge _share = null!;

    /// Rewards that a building brings when it is finished.
    UIRewardRow _prizes = null!;
    MergeElementDisposeType _disposeType;

    /// All elements that no building needs, if the shown one is among them. They leave the board together.
    List<MergeBaseElementData> _leftovers = [];
    List<int> _namedSlots = [];
    uint _elementUID;
    int _spawnerSlotIndex = -1, _shownPrice = -1;

    /// True once the player was asked to confirm the sale.
    bool _hasAsked;
    Action? _onClose;

    /// Raised when an element that no building needed has left the board.
    public event Action? OnLeftoverGone;

    /// Slots of the spawners that make what a site lacks, while the box is about that site.
    public IReadOnlyList<int> NamedSlots => Node.IsActive ? _namedSlots : [];

    public bool IsAboutSpawner(int slotIndex) => Node.IsActive && _elementUID == 0 && _spawnerSlotIndex == slotIndex;

    /// Frame in which the box was opened or one of its buttons pressed. The release of that touch doesn't close the box.
    long _touchedFrame;
    long _shownSecond;
    Routine? _closing;

    static MergePlay MergePlay => Global.MergePlay;
    static MergeData MergeInfo => MergePlay.MergeInfo;
    static MergeRules Rules => Global.MergeHost.MergeRules;
    static MergeChains Tables => Global.MergeHost.MergeChains;
    static long Now => GameTimeManager.UtcNow.Ticks;

    MergeBaseElementData? Element => _elementUID == 0 ? null : MergeInfo.GetMergeBaseElementData(_elementUID);
    MergeSpawnerUserData? Spawner => _elementUID == 0 ? MergeInfo.GetMergeSpawnerUserDataAt(_spawnerSlotIndex) : null;

    /// Shows an element, or the spawner in a slot if `elementUID` is 0.
    public void SetInfo(uint elementUID, int spawnerSlotIndex, Action? onClose)
    {
        var closing = _onClose;
        (_elementUID, _spawnerSlotIndex, _onClose, _touchedFrame) = (elementUID, spawnerSlotIndex, onClose, World.Clock.Frame);
        _closing?.Stop();
        closing?.Invoke();
        (_leftovers, _namedSlots) = ([], []);
        if (Element is { } element) ShowElement(element);
        else if (Spawner is { } spawner) ShowSpawner(spawner);
        else
        {
            Close(true);
            return;
        }
        _discardObject.Active = _disposeType == MergeElementDisposeType.Discard;
        _exchangeObject.Active = _disposeType == MergeElementDisposeType.Exchange;
        _sellWord.Active = _disposeType == MergeElementDisposeType.Sell;
        _priceObject.Active = _sellWord.Active || _disposeType == MergeElementDisposeType.SkipCooltime;
        ShowShare();
        ShowPrizes();
        var hasButton = _discardObject.Active || _priceObject.Active;
        SetWidth(_titleText, hasButton || _share.Node.Active ? TextWidth : WideTextWidth);
        SetWidth(_descriptionText, hasButton ? TextWidth : WideTextWidth);
        FitHeight();
        _shownPrice = -1;
        ShowPrice();
        ShowSale(false);
        Node.Active = true;
        ToastManager.I?.RiseAbove(Top);
        MergePlay.NoteBox();
    }

    /// Middle of the upper edge, above everything that stands out there.
    public Vector2 Top => new(Node.Rect!.WorldPoint(new(0.5f, 1)).X, (_exchangeObject.Active ? _exchangeObject : _stage).Rect!.WorldBox.Top);

    static void SetWidth(Text text, float width) => text.Node.Rect!.Size = text.Node.Rect.Size with { X = width };

    void FitHeight()
    {
        var room = _descriptionText.Node.Rect!;
        room.Size = room.Size with { Y = _descriptionText.Measure(room.Size.X).Y };
        Node.Rect!.Size = Node.Rect.Size with { Y = Math.Max(LeastHeight, Frame + room.Size.Y + (_prizes.Node.Parent!.Active ? PrizesHeight : 0)) };
    }

    void ShowElement(MergeBaseElementData element)
    {
        _disposeType = Rules.GetElementDisposeType(MergeInfo, element, Now);
        if (_disposeType == MergeElementDisposeType.Exchange) ShowExchange(element);
        if (_disposeType is (MergeElementDisposeType.Sell or MergeElementDisposeType.Discard)
            && !Rules.IsOfUse(MergeInfo, element.ID) && !MergeRules.LeadsToTreasure(MergeInfo, element.ID)) ShowLeftovers();
        var twin = FindFreeTwin(element);
        if (twin is not null) MergePlay.SelectToo(twin);
        var isSite = MergeIDs.IsSite(element.ID);
        _icon.SetInfo(isSite ? Tables.GetGoalElementID(element.ID) : element.ID);
        _icon.SetMisty(MergeInfo.GetMergeCoverElementData(element.coord) is not null);
        _titleText.Value = isSite
            ? StringDataManager.I.GetString($"{Texts}title.landmark_locked", NameOfBuilding(element.ID))
            : MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, element.ID);
        ShowStage(MergeTitles.GetMergeElementStage(element.ID));
        _descriptionText.Value = isSite ? DescribeSite(element)
            : twin is not null ? StringDataManager.I.GetString("merge_board.tap_other")
            : _disposeType == MergeElementDisposeType.SkipCooltime ? MergePlay.DescribeWait(element)
            : MergeRules.LeadsToTreasure(MergeInfo, element.ID) ? DescribeTreasure(element.ID)
            : StringDataManager.I.GetString(_disposeType != MergeElementDisposeType.None && !Rules.IsOfUse(MergeInfo, element.ID)
                ? _leftovers.Count > 1 ? "merge_board.leftovers" : NotNeeded : $"{Texts}desc.{DescriptionOf(element.ID)}", _leftovers.Count);
        _detailInfoObject.Active = MergeIDs.CanMergeElementID(element.ID) || MergeIDs.IsLandmark(element.ID) || isSite;
    }

    /// Describes what the island's treasure is sold for, or that this thing leads to it.
    static string DescribeTreasure(int elementID)
    {
        var island = DataManager.I.GetEpisodeData(MergeInfo.currentEpisodeID)!;
        return island.IsTreasure(elementID) ? StringDataManager.I.GetString("merge_board.treasure", island.treasureCoinCost)
            : StringDataManager.I.GetString("merge_board.treasure_ahead", MergeTitles.GetMergeElementName(island.ID, island.treasureID),
                island.treasureCoinCost);
    }

    /// Returns a free element that can merge with this one in thin fog, or null. Only the free one can be tapped.
    static MergeBaseElementData? FindFreeTwin(MergeBaseElementData element) =>
        MergeRules.IsUnderThinCover(MergeInfo, element) && DataManager.I.GetMergeElementData(element.ID) is { } row && Rules.CanMerge(MergeInfo, row)
            && !MergeRules.CheckConsumable(MergeInfo, element.ID)
            ? MergeInfo.mergeBaseElementDataList.Find(other => other.ID == element.ID && MergeInfo.GetMergeCoverElementData(other.coord) is null)
            : null;

    static string NameOfBuilding(int siteID) => MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, Tables.GetGoalElementID(siteID));

    /// Puts frames around all elements that no building needs. One button clears them all away.
    void ShowLeftovers()
    {
        _leftovers = Rules.FindLeftovers(MergeInfo);
        _leftovers.ForEach(MergePlay.SelectToo);
        if (PriceOfLeftovers > 0) _disposeType = MergeElementDisposeType.Sell;
    }

    int PriceOfLeftovers => _leftovers.Sum(static thing => MergeRules.GetSellCoinCost(MergeInfo, thing));

    static List<MergeWish> FindWishes(MergeBaseElementData site) => MergeWish.FindAll(MergeInfo).FindAll(wish => wish.SiteUID == site.UID);

    static int CountUnmade(MergeBaseElementData site) => FindWishes(site).Count(static wish => !wish.IsMade);

    /// Returns a wish of the site, if possible one that the player can't fulfil yet; null if none is open.
    static MergeWish? FindWish(MergeBaseElementData site) => FindWishes(site).OrderByDescending(static wish => wish.IsLacking).FirstOrDefault();

    /// Names the things that must still be made for a site, the merges that leave them behind, and the building that gets them first. Spawners that
    /// make them are marked. If the player has everything, says what to merge or to bring.
    string DescribeSite(MergeBaseElementData site)
    {
        var wishes = FindWishes(site).FindAll(static wish => !wish.IsMade);
        var spawners = wishes.FindAll(static wish => wish.IsLacking)
            .Select(static wish => Tables.FindSpawnerGroupID(MergeInfo.currentEpisodeID, MergeIDs.GetGroupID(wish.ElementID)))
            .Distinct().Where(static group => group != 0).ToList();
        _namedSlots = spawners.ConvertAll(MergeInfo.GetMergeSpawnerIndex);
        if (spawners.Count == 0)
            return wishes.Count == 0 && FindWishes(site).Find(static wish => LiesOpen(wish.ElementID)) is { } ready
                ? StringDataManager.I.GetString("merge_board.ready_to_bring", NameOf(ready.ElementID))
                : StringDataManager.I.GetString($"{Texts}desc.{(wishes.Count > 0 ? 7 : 6)}");
        var things = wishes.Select(static wish => NameOf(wish.ElementID)).Distinct().ToList();
        var needed = StringDataManager.I.GetString("merge_board.still_needed", string.Join(", ", things));
        var source = wishes.Where(static wish => wish.IsLacking).Select(static wish => DescribeSource(wish.ElementID))
            .FirstOrDefault(static words => words != "");
        if (source is not null) needed += $"\n{source}";
        return things.Count > MostKindsWithMoreText || MergeWish.FindBefore(MergeInfo, site.UID) is not { } first ? needed
            : $"{needed}\n{StringDataManager.I.GetString("merge_board.first_in_line", NameOf(first.ElementID),
                NameOfBuilding(MergeInfo.GetMergeBaseElementData(first.SiteUID)!.ID))}";

        static string NameOf(int elementID) => MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, elementID);
    }

    /// False for things in the bag.
    static bool LiesOpen(int elementID) => MergeInfo.mergeBaseElementDataList.Exists(thing => thing.ID == elementID
        && MergeInfo.mergeBoardData.GetCellData(thing.coord) is { coverElementUID: 0 });

    /// Names the merge that leaves this element behind. Returns an empty text if the element comes from a spawner.
    static string DescribeSource(int elementID) =>
        Tables.FindSource(MergeInfo.currentEpisodeID, MergeIDs.GetGroupID(elementID)) is not { } merged ? ""
            : StringDataManager.I.GetString("merge_board.left_by_merges",
                StringDataManager.I.GetString($"merge_element.{MergeInfo.currentEpisodeID}.0.name.{MergeIDs.GetGroupID(elementID)}"),
                MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, merged.ID));

    void ShowStage(string stage) => (_stageText.Value, _stage.Active) = (stage, stage != "");

    void ShowPrizes()
    {
        var prizes = Element is { } site && MergeIDs.IsSite(site.ID) ? MergePlay.FindPrizes(site.ID) : [];
        _prizes.Node.Parent!.Active = prizes.Count > 0;
        _prizes.SetInfo(prizes);
    }

    /// Shows how much of a building's wishes the player has, and how many things must still be made.
    void ShowShare()
    {
        _share.Node.Active = Element is { } site && MergeIDs.IsSite(site.ID);
        if (!_share.Node.Active) return;
        var (there, all) = MergeWish.CountFor(MergeInfo, Element!);
        var missing = CountUnmade(Element!);
        _share.Show(there, all, missing > 0 ? StringDataManager.I.GetString("common.to_go", missing)
            : StringDataManager.I.GetString("common.ui_percent", 100));
    }

    /// Shows the element that the player gets in exchange, and the price for selling instead.
    void ShowExchange(MergeBaseElementData element)
    {
        _exchangeIcon.SetInfo(DataManager.I.GetMergeElementData(element.ID)!.exchangeElementID);
        var coins = MergeRules.GetSellCoinCost(MergeInfo, element);
        _sellObject.Active = coins > 0;
        _sellPriceText.SetNumber(coins);
    }

    static int DescriptionOf(int elementID) => elementID switch
    {
        _ when MergeIDs.IsRewardBox(elementID) => 2,
        _ when MergeIDs.IsLandmark(elementID) => 3,
        _ => MergePlay.IsLastStage(elementID) ? 5 : 4,
    };

    void ShowSpawner(MergeSpawnerUserData spawner)
    {
        var isResting = Now < spawner.spawnCooltimeEndTicks;
        _disposeType = isResting ? MergeElementDisposeType.SkipCooltime : MergeElementDisposeType.None;
        _icon.SetSpawner(spawner.ID, isResting);
        _icon.SetMisty(false);
        _titleText.Value = MergeTitles.GetMergeSpawnerName(spawner.ID);
        ShowStage(MergeTitles.GetMergeSpawnerStage(spawner.ID));
        _descriptionText.Value = DescribeSpawner(spawner, isResting);
        _detailInfoObject.Active = true;
    }

    /// Explains how to use the spawner's things, or why it rests or isn't needed.
    static string DescribeSpawner(MergeSpawnerUserData spawner, bool isResting)
    {
        if (!Rules.IsOfUse(MergeInfo, spawner)) return StringDataManager.I.GetString(NotNeeded);
        if (isResting) return StringDataManager.I.GetString(MergePlay.SpawnerRests);
        return Tables.IsFullyGrown(MergeInfo, spawner) ? StringDataManager.I.GetString(UIMergeSpawnerInfoUnit.FullyGrown)
            : $"{StringDataManager.I.GetString($"{Texts}desc.4")}\n{StringDataManager.I.GetString("merge_board.stall_grows")}";
    }

    void ShowPrice()
    {
        if (!_priceObject.Active) return;
        var price = _leftovers.Count > 0 ? PriceOfLeftovers
            : _disposeType == MergeElementDisposeType.Sell ? Element is { } sold ? MergeRules.GetSellCoinCost(MergeInfo, sold) : 0
            : Element is { } element ? MergeRules.GetSkipElementUnlockTimeCoinCost(element, Now)
            : Spawner is { } spawner ? MergeRules.GetSkipSpawnerCooltimeCoinCost(spawner, Now) : 0;
        if (price == _shownPrice) return;
        _shownPrice = price;
        // The plus shows that the player gets this price.
        if (_leftovers.Count > 1) _priceText.Value = $"+{price}";
        else _priceText.SetNumber(price);
    }

    void ShowWait()
    {
        ShowPrice();
        if (Element is not { } element || _shownSecond == Now / TimeSpan.TicksPerSecond) return;
        _shownSecond = Now / TimeSpan.TicksPerSecond;
        _descriptionText.Value = MergePlay.DescribeWait(element);
    }

    void ShowSale(bool hasAsked)
    {
        _hasAsked = hasAsked;
        var hasMany = _leftovers.Count > 1;
        foreach (var text in _sellTexts) text.Key = hasAsked ? "merge_board.sell_really" : hasMany ? ClearAll : "merge_board.sell";
        _discardText.Key = hasMany ? ClearAll : "merge_board.discard";
    }

    // ---- closing

    protected override void OnUpdate()
    {
        if (Element is null && Spawner is null)
        {
            Close(true);
            return;
        }
        // The price of a waiting time falls with the time that is left. Other prices don't change.
        if (_disposeType == MergeElementDisposeType.SkipCooltime) ShowWait();
        if (World.Input.WentUp && _touchedFrame != World.Clock.Frame && !IsDragged && !TopDimmer.I.IsEnabled()
            && PopupManager.I.GetStackCount() == 0) Close(false);
    }

    bool IsDragged => _elementUID != 0 && MergeManager.I.MergeInputController.LastDragElementUID == _elementUID;

    public void Close(bool instantly)
    {
        var closing = _onClose;
        _onClose = null;
        closing?.Invoke();
        if (instantly || !Node.IsActive) Node.Active = false;
        else _closing = StartRoutine(ProcessClose());
    }

    /// Waits before closing, because the same touch may open the box again.
    IEnumerator<Wait> ProcessClose()
    {
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        Node.Active = false;
    }

    // ---- buttons

    void OnBtnDispose() => Dispose(_disposeType);
    void OnBtnSell() => Dispose(MergeElementDisposeType.Sell);

    void Dispose(MergeElementDisposeType type)
    {
        _touchedFrame = World.Clock.Frame;
        var isLeftover = type != MergeElementDisposeType.SkipCooltime && Element is { } element && !Rules.IsOfUse(MergeInfo, element.ID);
        // Ask before selling valuable elements, because they have cost many taps. Elements that can only be discarded go at once.
        if (type == MergeElementDisposeType.Sell && !_hasAsked && !IsTreasure
            && !(isLeftover && _leftovers.DefaultIfEmpty(Element!).All(static thing => MergeRules.GetSellCoinCost(MergeInfo, thing) < PriceToAsk)))
        {
            ShowSale(true);
            return;
        }
        if (_leftovers.Count > 0)
        {
            ClearAway();
            return;
        }
        MergePlay.DisposeElementActionByProtocol(_elementUID, _spawnerSlotIndex, type, (errorCode, _) =>
        {
            if (errorCode is ProtocolErrorCode.Success or ProtocolErrorCode.CooltimeFinished) Close(true);
            if (errorCode == ProtocolErrorCode.Success && isLeftover) OnLeftoverGone?.Invoke();
            if (errorCode != ProtocolErrorCode.NotEnoughGold) return;
            MergePlay.KeepShowingElementInfo?.Invoke();
            Shop.OpenForCoins(_shownPrice, OnBtnDispose);
        });
    }

    /// True for the element that is made to be sold, which therefore needs no question.
    bool IsTreasure => Element is { } element && DataManager.I.GetEpisodeData(MergeInfo.currentEpisodeID)?.IsTreasure(element.ID) is true;

    void ClearAway()
    {
        foreach (var thing in _leftovers)
            MergePlay.DisposeElementActionByProtocol(thing.UID, -1, Rules.GetElementDisposeType(MergeInfo, thing, Now), null);
        Close(true);
        OnLeftoverGone?.Invoke();
    }

    void OnBtnDetail()
    {
        _touchedFrame = World.Clock.Frame;
        MergePlay.KeepShowingElementInfo?.Invoke();
        var shownID = Element is { } element ? FindWish(element)?.ElementID ?? element.ID : Spawner?.ID ?? 0;
        PopupManager.I.Push(PopupID.MergeCollection, new UIMergeCollection.Param(shownID, Element is null));
    }
}

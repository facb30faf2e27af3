namespace Fernwick;

/// <summary>The box about the element or spawner that the player touched last, with a description and buttons,
/// such as one to sell the element.</summary>
public sealed partial class UIMergeElementInfo : Component
{
    const string Texts = "merge_board_element_info.popup.main.0.0.", NotNeeded = "merge_board.exchange_hint";

    /// <summary>Widths of the texts. `TextWidth`: beside a button. `WideTextWidth`: without a button.</summary>
    const float TextWidth = 298, WideTextWidth = 466;

    /// <summary>`LeastHeight`: least height of the box. `Frame`: height of the box without the description.</summary>
    const float LeastHeight = 160, Frame = 111;

    /// <summary>Height of the line with the rewards of a building.</summary>
    const float PrizesHeight = 72;

    UIMergeElementIcon _icon = null!, _exchangeIcon = null!;
    Text _titleText = null!, _stageText = null!, _descriptionText = null!, _priceText = null!, _sellPriceText = null!, _discardText = null!;
    Node _stage = null!, _detailInfoObject = null!, _discardObject = null!, _exchangeObject = null!, _sellObject = null!, _priceObject = null!;

    /// <summary>The word beside the price when the main button sells the element.</summary>
    Node _sellWord = null!;

    /// <summary>Texts of both buttons that sell.</summary>
    readonly List<Text> _sellTexts = [];

    UICountGauge _share = null!;

    /// <summary>Rewards that a building brings when it is finished.</summary>
    UIRewardRow _prizes = null!;

    List<int> _namedSlots = [];
    uint _elementUID;
    int _spawnerSlotIndex = -1, _shownPrice = -1;
    Action? _onClose;

    /// <summary>Slots of the spawners that make the missing things, while the box is about a building site.</summary>
    public IReadOnlyList<int> NamedSlots => Node.IsActive ? _namedSlots : [];

    public bool IsAboutSpawner(int slotIndex) => Node.IsActive && _elementUID == 0 && _spawnerSlotIndex == slotIndex;

    /// <summary>Number of the frame in which the box was opened or one of its buttons was pressed.
    /// The end of that touch doesn't close the box.</summary>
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

    /// <summary>Shows an element, or the spawner in a slot if `elementUID` is 0.</summary>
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
        ToastManager.I?.Hurry();
        MergePlay.NoteBoxOpened();
    }

    /// <summary>Point in the middle of the box's upper edge, at the height of the parts that stand out above the edge.</summary>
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
        var site = MergeIDs.IsSite(element.ID) ? new SiteNeeds(MergeInfo, element) : null;
        if (site is not null) _namedSlots = site.FindSpawnerSlots();
        _icon.SetInfo(site?.BuildingID ?? element.ID);
        _icon.SetMisty(MergeInfo.GetMergeCoverElementData(element.coord) is not null);
        _titleText.Value = site is not null
            ? StringDataManager.I.GetString($"{Texts}title.landmark_locked", site.NameOfBuilding)
            : MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, element.ID);
        ShowStage(MergeTitles.GetMergeElementStage(element.ID));
        _descriptionText.Value = site?.Describe() ?? (twin is null ? DescribeThing(element) : StringDataManager.I.GetString("merge_board.tap_other"));
        _detailInfoObject.Active = MergeIDs.CanMergeElementID(element.ID) || MergeIDs.IsLandmark(element.ID) || site is not null;
    }

    /// <summary>Says how long the player must wait for the element, how to use it, or that no building needs it.</summary>
    string DescribeThing(MergeBaseElementData element)
    {
        if (_disposeType == MergeElementDisposeType.SkipCooltime) return MergePlay.DescribeWait(element);
        if (MergeRules.LeadsToTreasure(MergeInfo, element.ID)) return DescribeTreasure(element.ID);
        if (_disposeType == MergeElementDisposeType.None || Rules.IsOfUse(MergeInfo, element.ID))
            return StringDataManager.I.GetString($"{Texts}desc.{DescriptionOf(element.ID)}");
        return StringDataManager.I.GetString(_leftovers.Count > 1 ? "merge_board.leftovers" : NotNeeded, _leftovers.Count);
    }

    /// <summary>Describes what the island's treasure is sold for, or that this thing leads to it.</summary>
    static string DescribeTreasure(int elementID)
    {
        var island = DataManager.I.GetEpisodeData(MergeInfo.currentEpisodeID)!;
        return island.IsTreasure(elementID) ? StringDataManager.I.GetString("merge_board.treasure", island.treasureCoinCost)
            : StringDataManager.I.GetString("merge_board.treasure_ahead", MergeTitles.GetMergeElementName(island.ID, island.treasureID),
                island.treasureCoinCost);
    }

    /// <summary>Returns the free element that can merge with this one in thin fog, or null.
    /// The player must tap the free element, because elements in fog can't be tapped.</summary>
    static MergeBaseElementData? FindFreeTwin(MergeBaseElementData element) =>
        MergeRules.IsUnderThinCover(MergeInfo, element) && DataManager.I.GetMergeElementData(element.ID) is { } row && Rules.CanMerge(MergeInfo, row)
            && !MergeRules.CheckConsumable(MergeInfo, element.ID)
            ? MergeInfo.mergeBaseElementDataList.Find(other => other.ID == element.ID && MergeInfo.GetMergeCoverElementData(other.coord) is null)
            : null;

    void ShowStage(string stage) => (_stageText.Value, _stage.Active) = (stage, stage != "");

    void ShowPrizes()
    {
        var prizes = Element is { } site && MergeIDs.IsSite(site.ID) ? MergePlay.FindPrizes(site.ID) : [];
        _prizes.Node.Parent!.Active = prizes.Count > 0;
        _prizes.SetInfo(prizes);
    }

    /// <summary>Shows how much of a building's wishes the player has, and how many things must still be made.</summary>
    void ShowShare()
    {
        _share.Node.Active = Element is { } site && MergeIDs.IsSite(site.ID);
        if (!_share.Node.Active) return;
        var (ready, all) = MergeWish.CountFor(MergeInfo, Element!);
        var missing = new SiteNeeds(MergeInfo, Element!).Unmade.Count;
        _share.Show(ready, all, missing > 0 ? StringDataManager.I.GetString("common.to_go", missing)
            : StringDataManager.I.GetString("common.ui_percent", 100));
    }

    /// <summary>Returns the number of the text that explains the element.</summary>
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

    /// <summary>Explains how to use the spawner's things, or why it rests or isn't needed.</summary>
    static string DescribeSpawner(MergeSpawnerUserData spawner, bool isResting)
    {
        if (!Rules.IsOfUse(MergeInfo, spawner)) return StringDataManager.I.GetString(NotNeeded);
        if (isResting) return StringDataManager.I.GetString(MergePlay.SpawnerRests);
        return Tables.IsFullyGrown(MergeInfo, spawner) ? StringDataManager.I.GetString(UIMergeSpawnerInfoUnit.FullyGrown)
            : $"{StringDataManager.I.GetString($"{Texts}desc.4")}\n{StringDataManager.I.GetString("merge_board.stall_grows")}";
    }

    /// <summary>Counts the waiting time down. When it is over, shows the element or spawner anew.</summary>
    void ShowWait()
    {
        if (!(Element?.IsWaiting(Now) ?? Now < Spawner!.spawnCooltimeEndTicks))
        {
            var onClose = _onClose;
            _onClose = null;
            SetInfo(_elementUID, _spawnerSlotIndex, onClose);
            return;
        }
        ShowPrice();
        if (Element is not { } element || _shownSecond == Now / TimeSpan.TicksPerSecond) return;
        _shownSecond = Now / TimeSpan.TicksPerSecond;
        _descriptionText.Value = MergePlay.DescribeWait(element);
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

    /// <summary>Waits before closing, because the same touch may open the box again.</summary>
    IEnumerator<Wait> ProcessClose()
    {
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        Node.Active = false;
    }

    void OnBtnDetail()
    {
        _touchedFrame = World.Clock.Frame;
        MergePlay.KeepShowingElementInfo?.Invoke();
        var shownID = Element is { } element ? new SiteNeeds(MergeInfo, element).FindWantedID() ?? element.ID : Spawner?.ID ?? 0;
        PopupManager.I.Push(PopupID.MergeCollection, new UIMergeCollection.Param(shownID, Element is null));
    }
}

namespace Fernwick;

/// <summary>The bag: elements that the player has put aside, and a button for another slot.</summary>
public sealed class UIElementInventory : APopup
{
    /// <summary>`Frame`: height of the panel without its rows. `Row`: height of a row. `MostRows`: the most rows that are visible at once.</summary>
    const float Frame = 312, Row = 226;
    const int MostRows = 5;

    /// <summary>Another slot is suggested if the player has at least this many times the coins that it costs.</summary>
    const int TimesPrice = 2;

    readonly List<UIElementInventoryUnit> _units = [];
    Node _panel = null!, _unit = null!, _addSlotButton = null!, _glow = null!;
    Text _costText = null!, _hintText = null!;

    public override PopupID PopupID => PopupID.ElementInventory;

    static MergePlay MergePlay => Global.MergePlay;
    static MergeElementInventoryData Bag => MergePlay.MergeInfo.mergeElementInventoryData;
    static bool HasNextSlot => Bag.GetListCount() < ConstDataManager.I.Data.mergeElementInventorySizeMax;

    /// <summary>Price of the next slot.</summary>
    public static int Price => Protocol_MergeSystem_AddElementInventorySlot.GetPrice(Bag);

    /// <summary>True if the bag is full, and the player can easily pay for another slot.</summary>
    public static bool SuggestsSlot => Bag.IsFullList() && HasNextSlot && Global.Player?.GetCoin() >= Price * TimesPrice;

    protected override void OnUISetInfo() => MakeList();

    /// <summary>Makes a picture for each slot. The button for another slot always comes last.</summary>
    void MakeList()
    {
        while (_units.Count < Bag.GetListCount())
        {
            var slot = _unit.Copy();
            slot.Active = true;
            _units.Add(slot.Require<UIElementInventoryUnit>());
            _units[^1].Index = _units.Count - 1;
            _units[^1].TakenOut += ShowHint;
        }
        _units.ForEach(static unit => unit.SetInfo());
        _addSlotButton.Index = _addSlotButton.Parent!.Children.Length - 1;
        _addSlotButton.Active = HasNextSlot;
        var rows = (Bag.GetListCount() + (_addSlotButton.Active ? 4 : 3)) / 4;
        _panel.Rect!.Size = _panel.Rect.Size with { Y = Frame + Row * Math.Min(rows, MostRows) };
        _costText.SetNumber(Price);
        ShowHint();
    }

    void ShowHint()
    {
        _glow.Active = SuggestsSlot;
        _hintText.Key = Bag.IsFullList() && HasNextSlot ? "merge_board.satchel_full"
            : _units.Exists(static unit => unit.HasThing) ? "merge_board.satchel_hint" : "merge_board.satchel_empty";
    }

    void OnBtnInfo() => PopupManager.I.Push(PopupID.ElementInventoryGuide);

    void OnBtnExpandSlot() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.MergeSystem_AddElementInventorySlot,
            new Protocol_MergeSystem_AddElementInventorySlot.RequestParam(), _ =>
        {
            World.Sounds.Play("sfx_common_get");
            MakeList();
            _units[^1].ShowNew();
            MergePlay.ShowInventoryCount?.Invoke();
        }, errorCode =>
        {
            if (errorCode == ProtocolErrorCode.NotEnoughGold)
                Shop.OpenForCoins(Price, OnBtnExpandSlot);
        });
}

/// <summary>A slot of the bag. A touch moves its element onto the board.</summary>
public sealed class UIElementInventoryUnit : Component
{
    UIMergeElementIcon _icon = null!;

    public int Index { get; set; }

    public event Action? TakenOut;

    public bool HasThing => Bag.GetSlotData(Index) != 0;

    static MergePlay MergePlay => Global.MergePlay;
    static MergeElementInventoryData Bag => MergePlay.MergeInfo.mergeElementInventoryData;

    public void SetInfo()
    {
        if (MergePlay.MergeInfo.GetMergeBaseElementData(Bag.GetSlotData(Index)) is { } element)
            _icon.SetInfo(element.ID);
        else _icon.Reset();
    }

    /// <summary>Called for a slot that was just bought.</summary>
    public void ShowNew()
    {
        Node.Scale = Vector2.Zero;
        Node.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, Node);
    }

    void OnBtnOutFromInventory() =>
        ProtocolManager.I.Ask<Protocol_MergeSystem_OutFromElementInventory.ResponseParam>(ProtocolID.MergeSystem_OutFromElementInventory,
            new Protocol_MergeSystem_OutFromElementInventory.RequestParam { slotIndex = Index }, response =>
        {
            if (response.isFullBoard) MergePlay.ShowToast(MergePlay.FullBoard);
            if (response.UID == 0 || MergePlay.MergeInfo.GetMergeBaseElementData(response.UID) is not { } element) return;
            MergePlay.UpdateBaseElement(MergePlay.MergeInfo, element.coord)?.PlayTweenUpdateElement();
            World.Sounds.Play("sfx_mergeMode_reward_get");
            SetInfo();
            MergePlay.ShowInventoryCount?.Invoke();
            MergePlay.RecommendConsume(false);
            TakenOut?.Invoke();
        });
}

/// <summary>Explains how the bag is used.</summary>
public sealed class UIElementInventoryGuide : APopup
{
    public override PopupID PopupID => PopupID.ElementInventoryGuide;
}

namespace Fernwick;

/// No tickets: they come back with time, out of the store of those that had no room, or for coins.
public sealed class UITicketsMore : APopup
{
    Text _titleText = null!, _countText = null!, _remainingTimeText = null!, _priceText = null!;
    Node _ticket = null!, _refill = null!, _useSurplus = null!;
    UINumberBadge _surplusCount = null!;
    UIStepUpSlot _stepUp = null!;
    long _shownSeconds;

    static ServerUserInfo Player => Global.ServerUserInfo!;
    static bool IsFull => MainAssetCommon.GetTimeAppliedTicket(Player) >= NetworkLogic.GetTicketMax(Player);
    static bool IsUnlimited => Player.IsActivatedTimeBasedItem(TimeBasedItemType.Ticket, GameTimeManager.UtcNow.Ticks);

    public override PopupID PopupID => PopupID.TicketsMore;

    protected override void OnUISetInfo()
    {
        _titleText.Key = MainAssetCommon.GetTimeAppliedTicket(Player) < 1 ? "tickets_more.title_zero" : "tickets_more.title_more";
        _priceText.SetNumber(DataManager.I.GetTicketRefillData(1)?.price ?? 0);
        _stepUp.SetInfo(() => Pop());
        Refresh();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (IsUnlimited) Pop();
        else OnUISetInfo();
    }

    protected override void OnUpdate()
    {
        if (PopupData is not null && MainAssetCommon.GetTimeToNextTicket(Player) / TimeSpan.TicksPerSecond != _shownSeconds) Refresh();
    }

    void Refresh()
    {
        var remaining = MainAssetCommon.GetTimeToNextTicket(Player);
        _shownSeconds = remaining / TimeSpan.TicksPerSecond;
        _countText.SetNumber(MainAssetCommon.GetTimeAppliedTicket(Player));
        _remainingTimeText.Value = IsFull
            ? StringDataManager.I.GetString("common.ticket_full") : MainAssetCommon.GetRemainingTimeFormatInDoubleScore(remaining);
        _refill.Active = !IsFull;
        _useSurplus.Active = !IsFull && Player.SurplusTicketInfoList.Count > 0;
        _surplusCount.SetNumber(Player.SurplusTicketInfoList.Count);
    }

    void OnBtnRefill() => ProtocolManager.I.Ask<ARefillProtocol.ResponseParam>(ProtocolID.RefillTicket,
        new ARefillProtocol.RequestParam { refillCount = 1 }, response => Receive(response.refilledCount), error =>
    {
        if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(DataManager.I.GetTicketRefillData(1)!.price, RefillForNewCoins);
        else OnRefused(error);
    });

    /// A basket may have brought tickets with the coins.
    void RefillForNewCoins()
    {
        if (MainAssetCommon.GetTimeAppliedTicket(Player) < 1 && !IsUnlimited) OnBtnRefill();
    }

    void OnBtnUseSurplusTicket() => ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(ProtocolID.ConsumeSurplusTicket,
        new AConsumeSurplusProtocol.RequestParam { addedTimeTickList = [Player.SurplusTicketInfoList[0].addedTimeTicks] },
        response => Receive(response.addedCount), OnRefused);

    /// One is enough to go on with.
    void Receive(int count)
    {
        World.Sounds.Play("sfx_common_refill");
        if (TopBar.I?.UITopBar?.GetItem(CurrencyType.Ticket) is { } counter) counter.Expect(count).Fly(_ticket.WorldPosition);
        Pop();
    }

    static void OnRefused(ProtocolErrorCode error)
    {
        if (error == ProtocolErrorCode.FullTicket) ToastManager.I.Show(StringDataManager.I.GetString("tickets_more.full_toast_message"));
    }
}

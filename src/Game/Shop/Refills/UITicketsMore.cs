namespace Fernwick;

/// No tickets: they come back with time, out of the store of those that had no room, or for coins.
public sealed class UITicketsMore : APopup
{
    Text _titleText = null!, _countText = null!, _remainingTimeText = null!, _priceText = null!;
    Node _refill = null!, _useSurplus = null!;
    UINumberBadge _surplusCount = null!;
    long _shownSeconds;

    static ServerUserInfo Player => Global.ServerUserInfo!;
    static bool IsFull => MainAssetCommon.GetTimeAppliedTicket(Player) >= NetworkLogic.GetTicketMax(Player);

    public override PopupID PopupID => PopupID.TicketsMore;

    protected override void OnUISetInfo()
    {
        _shownSeconds = -1;
        _titleText.Key = MainAssetCommon.GetTimeAppliedTicket(Player) < 1 ? "tickets_more.title_zero" : "tickets_more.title_more";
        _priceText.SetNumber(DataManager.I.GetTicketRefillData(1)?.price ?? 0);
    }

    protected override void OnUpdate()
    {
        if (PopupData is null) return;
        var seconds = MainAssetCommon.GetTimeToNextTicket(Player) / TimeSpan.TicksPerSecond;
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        Refresh();
    }

    void Refresh()
    {
        _countText.SetNumber(MainAssetCommon.GetTimeAppliedTicket(Player));
        _remainingTimeText.Value = IsFull
            ? StringDataManager.I.GetString("common.ticket_full")
            : MainAssetCommon.GetRemainingTimeFormatInDoubleScore(MainAssetCommon.GetTimeToNextTicket(Player));
        _refill.Active = !IsFull;
        _useSurplus.Active = !IsFull && Player.SurplusTicketInfoList.Count > 0;
        _surplusCount.SetNumber(Player.SurplusTicketInfoList.Count);
    }

    void OnBtnRefill() => ProtocolManager.I.Ask<ARefillProtocol.ResponseParam>(ProtocolID.RefillTicket,
        new ARefillProtocol.RequestParam { refillCount = 1 }, _ => OnRefilled(), error =>
    {
        if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(DataManager.I.GetTicketRefillData(1)!.price);
        else OnRefused(error);
    });

    void OnBtnUseSurplusTicket() => ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(ProtocolID.ConsumeSurplusTicket,
        new AConsumeSurplusProtocol.RequestParam { addedTimeTickList = [Player.SurplusTicketInfoList[0].addedTimeTicks] }, _ => OnRefilled(),
        OnRefused);

    void OnRefilled()
    {
        World.Sounds.Play("sfx_common_refill");
        Pop();
    }

    static void OnRefused(ProtocolErrorCode error)
    {
        if (error == ProtocolErrorCode.FullTicket) ToastManager.I.Show(StringDataManager.I.GetString("tickets_more.full_toast_message"));
    }
}

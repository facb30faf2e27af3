namespace Fernwick;

/// No tickets: they come back with time, out of the store of those that had no room, or for coins.
public sealed class UITicketsMore : ARefillPopup
{
    Node _useSurplus = null!;
    UINumberBadge _surplusCount = null!;

    static TicketRefillData Offer => DataManager.I.GetTicketRefillData(1)!;

    public override PopupID PopupID => PopupID.TicketsMore;
    protected override CurrencyType Currency => CurrencyType.Ticket;
    protected override TimeBasedItemType Unlimited => TimeBasedItemType.Ticket;
    protected override int Owned => CurrentBalances.GetTimeAppliedTicket(Player);
    protected override int Missing => RefillRules.GetTicketMax(Player) - Owned;
    protected override long TimeToNext => CurrentBalances.GetTimeToNextTicket(Player);
    protected override int? Price => Missing > 0 ? Offer.price : null;
    protected override (string, string, string) TextIDs => ("tickets_more.title_zero", "tickets_more.title_more", "common.ticket_full");

    protected override void Refresh()
    {
        base.Refresh();
        _useSurplus.Active = Missing > 0 && Player.SurplusTicketInfoList.Count > 0;
        _surplusCount.SetNumber(Player.SurplusTicketInfoList.Count);
    }

    protected override void OnBtnRefill() => ProtocolManager.I.Ask<ARefillProtocol.ResponseParam>(ProtocolID.RefillTicket,
        new ARefillProtocol.RequestParam { refillCount = 1 }, response => Receive(response.refilledCount), error =>
    {
        if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(Offer.price, RefillForNewCoins);
        else OnRefused(error);
    });

    void OnBtnUseSurplusTicket() => ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(ProtocolID.ConsumeSurplusTicket,
        new AConsumeSurplusProtocol.RequestParam { addedTimeTickList = [Player.SurplusTicketInfoList[0].addedTimeTicks] },
        response => Receive(response.addedCount), OnRefused);

    /// One is enough to go on with.
    protected override void OnReceived() => Pop();

    static void OnRefused(ProtocolErrorCode error)
    {
        if (error == ProtocolErrorCode.FullTicket) ToastManager.I.Show(StringDataManager.I.GetString("tickets_more.full_toast_message"));
    }
}

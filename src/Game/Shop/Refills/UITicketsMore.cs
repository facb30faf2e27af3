namespace Fernwick;

/// No tickets: they come back with time, out of the store of those that had no room, or for coins.
public sealed class UITicketsMore : ARefillPopup
{
    UINumberBadge _surplusCount = null!;

    public override PopupID PopupID => PopupID.TicketsMore;
    protected override LevelFare Fare => LevelFare.Ticket;
    protected override int Wanted => 1;
    protected override (string, string, string) TextIDs => ("tickets_more.title_zero", "tickets_more.title_more", "common.ticket_full");

    protected override void ShowStored() => _surplusCount.SetNumber(Inbox.Count);

    void OnBtnUseSurplusTicket() => TakeFromInbox();

    /// One is enough to go on with.
    protected override void OnReceived() => Pop();
}

namespace Fernwick;

/// <summary>Tickets come back with time, from the inbox, or for coins.</summary>
public sealed class UITicketsMore : ARefillPopup
{
    UINumberBadge _surplusCount = null!;

    public override PopupID PopupID => PopupID.TicketsMore;
    protected override LevelFare Fare => LevelFare.Ticket;
    protected override int Wanted => 1;
    protected override (string, string, string) TextIDs => ("tickets_more.title_zero", "tickets_more.title_more", "common.ticket_full");

    protected override void ShowStored() => _surplusCount.SetNumber(Inbox.Count);

    void OnBtnUseSurplusTicket() => TakeFromInbox();

    /// <summary>Closes after one ticket, which is enough for the next level.</summary>
    protected override void OnReceived() => Pop();
}

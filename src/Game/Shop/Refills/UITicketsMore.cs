namespace Fernwick;

/// No tickets: they come back with time, out of the store of those that had no room, or for coins.
public sealed class UITicketsMore : ARefillPopup
{
    Node _useSurplus = null!;
    UINumberBadge _surplusCount = null!;

    public override PopupID PopupID => PopupID.TicketsMore;
    protected override LevelFare Fare => LevelFare.Ticket;
    protected override int Wanted => 1;
    protected override (string, string, string) TextIDs => ("tickets_more.title_zero", "tickets_more.title_more", "common.ticket_full");

    protected override bool RefreshSecondButton()
    {
        _useSurplus.Active = Missing > 0 && Inbox.Count > 0;
        _surplusCount.SetNumber(Inbox.Count);
        return _useSurplus.Active;
    }

    void OnBtnUseSurplusTicket() => TakeFromInbox(1);

    /// One is enough to go on with.
    protected override void OnReceived() => Pop();
}

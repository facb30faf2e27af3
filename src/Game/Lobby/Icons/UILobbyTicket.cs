namespace Fernwick;

/// <summary>Counter of tickets for the carnival.</summary>
public sealed class UILobbyTicket : AUILobbyFare
{
    protected override LevelFare Fare => LevelFare.Ticket;
    protected override string FullTextID => "common.ticket_full";
    protected override void OpenRefill() => Open(PopupID.TicketsMore);
    protected override void OpenInbox() => Open(PopupID.TicketsInbox);

    static void Open(PopupID popup)
    {
        if (!PopupManager.I.Contains(PopupID.TicketsMore) && !PopupManager.I.Contains(PopupID.TicketsInbox)) PopupManager.I.Push(popup);
    }
}

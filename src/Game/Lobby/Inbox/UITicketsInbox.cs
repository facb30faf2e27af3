namespace Fernwick;

/// <summary>Lists tickets for which the player had no room.</summary>
public sealed class UITicketsInbox : APopup
{
    UITicketsInboxList _ticketsInboxList = null!;

    public override PopupID PopupID => PopupID.TicketsInbox;

    protected override void OnUISetInfo() => _ticketsInboxList.SetInfo();
    protected override void OnUIPush() => TopBar.I?.ShowManually(this, CurrencyType.Ticket);

    protected override void OnUIPop()
    {
        _ticketsInboxList.Close();
        TopBar.I?.UpdateByCurrentPage();
    }

    void OnBtnAll() => _ticketsInboxList.SwapAll();
}

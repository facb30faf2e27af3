namespace Fernwick;

/// Tickets for the carnival, and when the next one comes.
public sealed class UILobbyTicket : AUILobbyItem
{
    Text _remainingTimeText = null!;
    Node _btnPlus = null!, _objInfinity = null!;
    long _shownSeconds = -1;
    int _shownCount = -1;

    protected override void Refresh(PlayerView player)
    {
        var now = GameTimeManager.UtcNow.Ticks;
        var isUnlimited = player.IsActivatedTimeBasedItem(TimeBasedItemType.Ticket, now);
        var tickets = CurrentBalances.GetTimeAppliedTicket(player);
        var isFull = tickets >= RefillRules.GetTicketMax(player);
        var remaining = isUnlimited ? player.GetTickOfTimeBasedItem(TimeBasedItemType.Ticket) - now
            : isFull ? 0 : CurrentBalances.GetTimeToNextTicket(player);
        var (count, seconds) = (tickets - InFlight, remaining / TimeSpan.TicksPerSecond);
        if (seconds == _shownSeconds && count == _shownCount) return;
        (_shownSeconds, _shownCount) = (seconds, count);
        _objInfinity.Active = isUnlimited;
        _btnPlus.Active = !isUnlimited && !isFull;
        SetValue(count);
        _remainingTimeText.Value = remaining > 0
            ? Formats.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString("common.ticket_full");
    }

    void OnBtnAdd()
    {
        if (PopupManager.I.Contains(PopupID.TicketsMore) || PopupManager.I.Contains(PopupID.TicketsInbox)) return;
        var isFull = CurrentBalances.GetTimeAppliedTicket(Global.Player!) >= RefillRules.GetTicketMax(Global.Player!);
        PopupManager.I.Push(_objInfinity.Active || isFull ? PopupID.TicketsInbox : PopupID.TicketsMore);
    }
}

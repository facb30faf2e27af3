namespace Fernwick;

/// Tickets for the carnival, and when the next one comes.
public sealed class UILobbyTicket : AUILobbyItem
{
    Text _remainingTimeText = null!;
    Node _btnPlus = null!, _objInfinity = null!;
    long _shownSeconds = -1;
    int _shownCount = -1;

    protected override void Refresh(ServerUserInfo player)
    {
        var now = GameTimeManager.UtcNow.Ticks;
        var isUnlimited = player.IsActivatedTimeBasedItem(TimeBasedItemType.Ticket, now);
        var tickets = MainAssetCommon.GetTimeAppliedTicket(player);
        var isFull = tickets >= NetworkLogic.GetTicketMax(player);
        var remaining = isUnlimited ? player.GetTickOfTimeBasedItem(TimeBasedItemType.Ticket) - now
            : isFull ? 0 : MainAssetCommon.GetTimeToNextTicket(player);
        var (count, seconds) = (tickets - InFlight, remaining / TimeSpan.TicksPerSecond);
        if (seconds == _shownSeconds && count == _shownCount) return;
        (_shownSeconds, _shownCount) = (seconds, count);
        _objInfinity.Active = isUnlimited;
        _btnPlus.Active = !isUnlimited && !isFull;
        SetValue(count);
        _remainingTimeText.Value = remaining > 0
            ? MainAssetCommon.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString("common.ticket_full");
    }

    void OnBtnAdd()
    {
        if (PopupManager.I.Contains(PopupID.TicketsMore) || PopupManager.I.Contains(PopupID.TicketsInbox)) return;
        var isFull = MainAssetCommon.GetTimeAppliedTicket(Global.ServerUserInfo!) >= NetworkLogic.GetTicketMax(Global.ServerUserInfo!);
        PopupManager.I.Push(_objInfinity.Active || isFull ? PopupID.TicketsInbox : PopupID.TicketsMore);
    }
}

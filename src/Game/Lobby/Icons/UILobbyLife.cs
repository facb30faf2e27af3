namespace Fernwick;

/// Lives, and when the next one comes.
public sealed class UILobbyLife : AUILobbyItem
{
    Text _remainingTimeText = null!;
    Node _btnPlus = null!, _objInfinity = null!;
    long _shownSeconds = -1;
    int _shownCount = -1;

    protected override void Refresh(PlayerView player)
    {
        var now = GameTimeManager.UtcNow.Ticks;
        var isUnlimited = player.IsActivatedTimeBasedItem(TimeBasedItemType.Heart, now);
        var max = RefillRules.GetHeartMax(player);
        var count = Math.Min(CurrentBalances.GetTimeAppliedHeart(player), max) - InFlight;
        var isFull = count + InFlight == max;
        var remaining = isUnlimited ? player.GetTickOfTimeBasedItem(TimeBasedItemType.Heart) - now
            : isFull ? 0 : CurrentBalances.GetTimeToNextHeart(player);
        var seconds = remaining / TimeSpan.TicksPerSecond;
        if (seconds == _shownSeconds && count == _shownCount) return;
        (_shownSeconds, _shownCount) = (seconds, count);

        _objInfinity.Active = isUnlimited;
        _btnPlus.Active = !isUnlimited && !isFull;
        var time = remaining > 0 ? Formats.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString("common.life_full");
        if (isUnlimited) _valueText.Value = time;
        else SetValue(count);
        _remainingTimeText.Value = isUnlimited ? "" : time;
    }

    /// Those without room went to the inbox.
    protected override int GetGain(int amount)
    {
        var count = Math.Min(CurrentBalances.GetTimeAppliedHeart(Global.Player!), RefillRules.GetHeartMax(Global.Player!));
        return Math.Min(amount, count - InFlight - _shownCount);
    }

    void OnBtnAdd()
    {
        if (PopupManager.I.Contains(PopupID.LivesMore)) return;
        if (_btnPlus.Active) PopupManager.I.Push(PopupID.LivesMore);
        else if (PageManager.I.GetCurrPageData()?.Page is UINewLobby lobby) lobby.MovePanelWithFocus(PanelID.LobbyInbox);
    }
}

namespace Fernwick;

/// Lives or tickets, and when the next one comes.
public abstract class AUILobbyFare : AUILobbyItem
{
    Text _remainingTimeText = null!;
    Node _btnPlus = null!, _objInfinity = null!;
    long _shownSeconds = -1;
    int _shownCount = -1;
    bool _isShownUnlimited;

    protected abstract LevelFare Fare { get; }
    protected abstract string FullTextID { get; }

    /// The way to more of them, and to those that wait.
    protected abstract void OpenRefill();
    protected abstract void OpenInbox();

    protected override void Refresh(PlayerView player)
    {
        var unlimited = player.GetTimeLeft(Fare.Unlimited) - TicksInFlight;
        var isUnlimited = unlimited > 0;
        var isFull = Fare.MissingNow(player) <= 0;
        var remaining = isUnlimited ? unlimited : isFull ? 0 : Fare.TimeToNext(player);
        var (count, seconds) = (Held(player) - InFlight, remaining / TimeSpan.TicksPerSecond);
        if (seconds == _shownSeconds && count == _shownCount && isUnlimited == _isShownUnlimited) return;
        (_shownSeconds, _shownCount, _isShownUnlimited) = (seconds, count, isUnlimited);
        _objInfinity.Active = isUnlimited;
        _btnPlus.Active = !isUnlimited && !isFull;
        var time = remaining > 0 ? Formats.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString(FullTextID);
        SetValue(count);
        // While there is no end of them, the time stands in place of their number.
        if (isUnlimited) _valueText.Value = time;
        _remainingTimeText.Value = isUnlimited ? "" : time;
    }

    /// As many as are shown: bought ones and won ones can be more together than fit.
    protected virtual int Held(PlayerView player) => Fare.CountNow(player);

    /// Those without room went to the inbox.
    protected override int GetGain(int amount) => Math.Min(amount, Held(Global.Player!) - InFlight - _shownCount);

    void OnBtnAdd()
    {
        if (_btnPlus.Active) OpenRefill();
        else OpenInbox();
    }
}

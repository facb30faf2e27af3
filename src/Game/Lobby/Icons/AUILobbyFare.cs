namespace Fernwick;

/// <summary>Counter of lives or tickets, with the time until the next one.</summary>
public abstract class AUILobbyFare : AUILobbyItem
{
    Text _remainingTimeText = null!;
    Node _btnPlus = null!, _objInfinity = null!;
    long _shownSeconds = -1;
    int _shownCount = -1;
    bool _isShownUnlimited;

    protected abstract LevelFare Fare { get; }
    protected abstract string FullTextID { get; }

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
        // While the number is unlimited, the time that is left stands in its place.
        if (isUnlimited) _valueText.Value = time;
        _remainingTimeText.Value = isUnlimited ? "" : time;
    }

    /// <summary>Number that is shown. Tickets can exceed their maximum, lives are shown up to theirs.</summary>
    protected virtual int Held(PlayerView player) => Fare.CountNow(player);

    /// <summary>Counts only lives or tickets that there is room for: the others went to the inbox.</summary>
    protected override int GetGain(int amount) => Math.Min(amount, Held(Global.Player!) - InFlight - _shownCount);

    void OnBtnAdd()
    {
        if (_btnPlus.Active) OpenRefill();
        else OpenInbox();
    }
}

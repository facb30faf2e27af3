namespace Fernwick;

/// Something that comes back with time is wanted now. There are coins for that, and what was put by.
public abstract class ARefillPopup : APopup
{
    Text _titleText = null!, _countText = null!, _remainingTimeText = null!, _priceText = null!;
    Node _refill = null!;

    /// What was received flies from here.
    Node _icon = null!;
    UIStepUpSlot _stepUp = null!;
    long _shownSeconds;

    protected static PlayerView Player => Global.Player!;

    protected abstract CurrencyType Currency { get; }

    /// What makes it last without end for a while.
    protected abstract TimeBasedItemType Unlimited { get; }
    protected abstract int Owned { get; }
    protected abstract int Missing { get; }
    protected abstract long TimeToNext { get; }

    /// In coins; none when there is no room for more.
    protected abstract int? Price { get; }

    /// The titles of those who have none and of others, and what stands in place of the time when there is no room for more.
    protected abstract (string TitleOfNone, string Title, string Full) TextIDs { get; }

    bool IsUnlimited => Player.IsActivatedTimeBasedItem(Unlimited, GameTimeManager.UtcNow.Ticks);

    protected override void OnUISetInfo()
    {
        _stepUp.SetInfo(() => Pop());
        Refresh();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (IsUnlimited) Pop();
        else OnUISetInfo();
    }

    protected override void OnUpdate()
    {
        if (PopupData is not null && TimeToNext / TimeSpan.TicksPerSecond != _shownSeconds) Refresh();
    }

    protected virtual void Refresh()
    {
        var remaining = TimeToNext;
        _shownSeconds = remaining / TimeSpan.TicksPerSecond;
        _titleText.Key = Owned < 1 ? TextIDs.TitleOfNone : TextIDs.Title;
        _countText.SetNumber(Owned);
        _remainingTimeText.Value = Missing > 0
            ? Formats.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString(TextIDs.Full);
        _refill.Active = Price is not null;
        _priceText.SetNumber(Price ?? 0);
    }

    protected abstract void OnBtnRefill();

    /// Who still has some may want to keep the coins. A basket may have brought more with them.
    protected void RefillForNewCoins()
    {
        if (Owned < 1 && !IsUnlimited) OnBtnRefill();
    }

    /// They fly to where they are counted, if that can be seen.
    protected void Receive(int count)
    {
        World.Sounds.Play("sfx_common_refill");
        if (TopBar.I?.UITopBar?.GetItem(Currency) is { } counter) counter.Expect(count).Fly(_icon.WorldPosition);
        if (GetParam() is Action play)
        {
            Pop();
            play();
        }
        else OnReceived();
    }

    protected abstract void OnReceived();
}

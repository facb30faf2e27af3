namespace Fernwick;

/// Something that comes back with time is wanted now. There are coins for that, and what was put by.
/// Who has none left can build on the island meanwhile.
public abstract class ARefillPopup : APopup
{
    Text _titleText = null!, _countText = null!, _remainingTimeText = null!, _priceText = null!, _secondPriceText = null!, _moodText = null!;
    Node _caption = null!, _island = null!;

    /// What was put by costs nothing, so it comes first, and coins are the second way then.
    Node _stored = null!, _refill = null!, _secondRefill = null!;
    UIMergeElementIcon _stall = null!;
    UIPanel _panel = null!;

    /// What the panel is longer by for a second button and for the island, and shorter by when nothing is sold.
    float _lengthOfButton = 150, _lengthOfIsland = 202, _lengthOfRefill = 202;

    /// What was received flies from here.
    Node _icon = null!;
    UIStepUpSlot _stepUp = null!;
    long _shownSeconds;

    protected static PlayerView Player => Global.Player!;

    protected abstract LevelFare Fare { get; }

    /// How many are bought at once.
    protected abstract int Wanted { get; }

    protected int Missing => Fare.MissingNow(Player);
    protected List<PlayerRecord.SurplusData> Inbox => Fare.Inbox(Player.Record) ?? [];
    protected int Owned => Fare.CountNow(Player);
    long TimeToNext => Fare.TimeToNext(Player);

    /// In coins; none when there is no room for more.
    int? Price => Missing > 0 ? Fare.FindPrice(Wanted) : null;

    /// The titles of those who have none and of others, and what stands in place of the time when there is no room for more.
    protected abstract (string TitleOfNone, string Title, string Full) TextIDs { get; }

    bool IsUnlimited => Player.IsActivatedTimeBasedItem(Fare.Unlimited, GameTimeManager.UtcNow.Ticks);

    protected override void OnUISetInfo()
    {
        _stepUp.SetInfo(ShowAnew);
        Refresh();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID) => ShowAnew();

    /// After a purchase. It may have made this popup needless.
    void ShowAnew()
    {
        if (PopupData is null) return;
        if (IsUnlimited) Pop();
        else OnUISetInfo();
    }

    protected override void OnUpdate()
    {
        if (PopupData is not null && TimeToNext / TimeSpan.TicksPerSecond != _shownSeconds) Refresh();
    }

    /// How many of those that were put by one touch takes.
    protected int Usable => Math.Min(Wanted, Fare.CountUsable(Player));

    protected abstract void ShowStored();

    /// Whether there is another way than coins and what was put by.
    protected virtual bool RefreshVideo() => false;

    protected void Refresh()
    {
        var remaining = TimeToNext;
        _shownSeconds = remaining / TimeSpan.TicksPerSecond;
        _titleText.Key = Owned < 1 ? TextIDs.TitleOfNone : TextIDs.Title;
        _countText.Value = Missing > 0 ? $"{Owned}<size=55%> / {Owned + Missing}</size>" : $"{Owned}";
        _caption.Active = Missing > 0;
        _remainingTimeText.Value = Missing > 0
            ? Formats.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString(TextIDs.Full);
        var (isSold, isStored) = (Price is not null, Usable > 0);
        (_stored.Active, _refill.Active, _secondRefill.Active) = (isStored, isSold && !isStored, isSold && isStored);
        _priceText.SetNumber(Price ?? 0);
        _secondPriceText.SetNumber(Price ?? 0);
        ShowStored();
        _island.Active = Owned < 1 && CanBuild;
        if (_island.Active) ShowStall();
        _panel.Stretch((isSold || isStored ? 0 : -_lengthOfRefill) + (RefreshVideo() || (isSold && isStored) ? _lengthOfButton : 0)
            + (_island.Active ? _lengthOfIsland : 0));
    }

    void ShowStall()
    {
        _stall.SetFirstSpawner(isResting: false);
        _moodText.Key = AEnergyOffer.MoodID;
    }

    static IWayToMerge? WayToMerge => PageManager.I.GetCurrPageData()?.Page as IWayToMerge;

    static bool CanBuild => WayToMerge is { CanGoToMerge: true } && Player.IsBuildingIsland
        && Refillable.Energy.CountNow(Player) > 0;

    void OnBtnBuild()
    {
        PopupManager.I.ClearPopups();
        WayToMerge?.GoToMerge();
    }

    void OnBtnRefill()
    {
        if (Price is not { } price) return;
        ProtocolManager.I.Ask<ARefillProtocol.ResponseParam>(Fare.RefillProtocol, new ARefillProtocol.RequestParam { refillCount = Wanted },
            response => Receive(response.refilledCount), error =>
        {
            if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(price, RefillForNewCoins);
            else OnRefused(error);
        });
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!autoPlayData.purchase || Price is null) return base.OnPlayAuto(autoPlayData);
        OnBtnRefill();
        return true;
    }

    /// Who still has some may want to keep the coins. A basket may have brought more with them.
    void RefillForNewCoins()
    {
        if (Owned < 1 && !IsUnlimited) OnBtnRefill();
    }

    protected void TakeFromInbox() => ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(Fare.InboxProtocol,
        new AConsumeSurplusProtocol.RequestParam { addedTicksList = [.. Inbox.Take(Usable).Select(static one => one.addedTicks)] },
        response => Receive(response.addedCount), OnRefused);

    void OnRefused(ProtocolErrorCode error)
    {
        if (error == Fare.FullCode) ToastManager.I.ShowAtTouch(StringDataManager.I.GetString(Fare.FullMessageID));
    }

    /// They fly to where they are counted, if that can be seen.
    protected void Receive(int count)
    {
        World.Sounds.Play("sfx_common_refill");
        if (TopBar.I?.UITopBar?.GetItem(Fare.Currency) is { } counter) counter.Expect(count).Fly(_icon.WorldPosition);
        if (GetParam() is Action play)
        {
            Pop();
            play();
        }
        else OnReceived();
    }

    protected abstract void OnReceived();
}

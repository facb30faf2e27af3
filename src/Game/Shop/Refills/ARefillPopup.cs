namespace Fernwick;

/// <summary>Offers lives or tickets to a player who doesn't want to wait for them: for coins, or from the inbox.
/// A player who has none left can build on the island meanwhile.</summary>
public abstract class ARefillPopup : APopup
{
    Text _titleText = null!, _countText = null!, _remainingTimeText = null!, _priceText = null!, _secondPriceText = null!, _moodText = null!;
    Node _caption = null!, _island = null!;

    /// <summary>`_stored` takes from the inbox, `_refill` buys for coins.
    /// If both are possible, `_secondRefill` stands below `_stored` in place of `_refill`.</summary>
    Node _stored = null!, _refill = null!, _secondRefill = null!;
    UIMergeElementIcon _stall = null!;
    UIPanel _panel = null!;

    /// <summary>Changes of the panel's length: longer for a second button, longer for the hint to build on the island, shorter if there is nothing to
    /// buy and nothing to take from the inbox.</summary>
    float _lengthOfButton = 150, _lengthOfIsland = 202, _lengthOfRefill = 202;

    /// <summary>New lives or tickets fly from here to their counter.</summary>
    Node _icon = null!;
    UIStepUpSlot _stepUp = null!;
    long _shownSeconds;

    protected static PlayerView Player => Global.Player!;

    protected abstract LevelFare Fare { get; }

    /// <summary>Number of lives or tickets that are bought at once.</summary>
    protected abstract int Wanted { get; }

    protected int Missing => Fare.MissingNow(Player);
    protected List<PlayerRecord.SurplusData> Inbox => Fare.Inbox(Player.Record) ?? [];
    protected int Owned => Fare.CountNow(Player);
    long TimeToNext => Fare.TimeToNext(Player);

    /// <summary>Price in coins; null if the player has no room for more.</summary>
    int? Price => Missing > 0 ? Fare.FindPrice(Wanted) : null;

    /// <summary>IDs of texts. `TitleOfNone`: title if the player has none left.
    /// `Full`: shown in place of the time if there is no room for more.</summary>
    protected abstract (string TitleOfNone, string Title, string Full) TextIDs { get; }

    bool IsUnlimited => Player.IsActivatedTimeBasedItem(Fare.Unlimited, GameTimeManager.UtcNow.Ticks);

    protected override void OnUISetInfo()
    {
        _stepUp.SetInfo(ShowAnew);
        Refresh();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID) => ShowAnew();

    /// <summary>Called after a purchase. Closes the popup if it is no longer needed.</summary>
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

    /// <summary>Number of lives or tickets that one touch takes from the inbox.</summary>
    protected int Usable => Math.Min(Wanted, Fare.CountUsable(Player));

    protected abstract void ShowStored();

    /// <summary>Shows or hides the button for a video, and returns whether it is shown.</summary>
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

    /// <summary>Called once there are enough coins. Buys only if the player has no life or ticket at all:
    /// otherwise the player may want to keep the coins.</summary>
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

    /// <summary>Lets the new lives or tickets fly to their counter, if it is visible.
    /// Then starts the level for which they were needed, if there is one.</summary>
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

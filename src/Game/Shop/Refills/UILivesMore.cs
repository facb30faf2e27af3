namespace Fernwick;

/// Lives come back with time, or for coins. Those that were put by can be used, and when there are none, a film brings one.
public sealed class UILivesMore : APopup
{
    Text _titleText = null!, _countText = null!, _remainingTimeText = null!, _priceText = null!, _storedText = null!, _videoText = null!;
    Node _heart = null!, _refill = null!, _stored = null!, _video = null!, _panel = null!;
    UIStepUpSlot _stepUp = null!;

    /// What the panel is longer by for a second button.
    float _lengthOfButton = 150;
    int _shownSeconds;
    Vector2 _panelSize;

    static ServerUserInfo Player => Global.ServerUserInfo!;
    static int Max => NetworkLogic.GetHeartMax(Player);
    static int Missing => Max - MainAssetCommon.GetTimeAppliedHeart(Player);
    static HeartRefillData? Offer => DataManager.I.GetHeartRefillData(Missing);
    static bool IsUnlimited => Player.IsActivatedTimeBasedItem(TimeBasedItemType.Heart, GameTimeManager.UtcNow.Ticks);
    static int Usable => Math.Min(Missing, Player.SurplusHeartInfoList.Count);

    public override PopupID PopupID => PopupID.LivesMore;

    protected override void OnUIInit() => _panelSize = _panel.Rect!.SizeDelta;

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
        if (PopupData is not null && new TimeSpan(MainAssetCommon.GetTimeToNextHeart(Player)).Seconds != _shownSeconds) Refresh();
    }

    void Refresh()
    {
        var remaining = new TimeSpan(MainAssetCommon.GetTimeToNextHeart(Player));
        _shownSeconds = remaining.Seconds;
        _titleText.Key = MainAssetCommon.GetTimeAppliedHeart(Player) < 1 ? "lives_more.title_zero" : "lives_more.title_more";
        _countText.SetNumber(MainAssetCommon.GetTimeAppliedHeart(Player));
        _remainingTimeText.Value = Missing > 0
            ? MainAssetCommon.GetRemainingTimeFormatInDoubleScore(remaining.Ticks) : StringDataManager.I.GetString("common.life_full");
        _refill.Active = Offer is not null;
        _priceText.SetNumber(Offer?.price ?? 0);

        _stored.Active = Usable > 0;
        _video.Active = Missing > 0 && Player.SurplusHeartInfoList.Count == 0 && MainAssetCommon.CanWatchVideo(ADManager.SUFFIX_G2);
        if (_stored.Active) _storedText.Value = StringDataManager.I.GetString("lives_more.stored", Usable);
        if (_video.Active) _videoText.Value = StringDataManager.I.GetString("lives_more.video", RewardOfVideo);
        _panel.Rect!.SizeDelta = _panelSize + new Vector2(0, _stored.Active || _video.Active ? _lengthOfButton : 0);
    }

    static int RewardOfVideo =>
        DataManager.I.GetRewardVideoData(RewardVideoType.LivesMore) is { } video ? DataManager.I.GetRewardData(video.rewardID)?.heart ?? 0 : 0;

    void OnBtnRefill()
    {
        if (Offer is not { } offer) return;
        var request = new ARefillProtocol.RequestParam { refillCount = offer.refillCount };
        ProtocolManager.I.Ask<ARefillProtocol.ResponseParam>(ProtocolID.RefillHeart, request, response => Receive(response.refilledCount), error =>
        {
            if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(offer.price, RefillForNewCoins);
        });
    }

    /// Who still has a life may want to keep the coins. A basket may have brought lives with them.
    void RefillForNewCoins()
    {
        if (MainAssetCommon.GetTimeAppliedHeart(Player) < 1 && !IsUnlimited) OnBtnRefill();
    }

    void OnBtnUseSurplusHeart()
    {
        var hearts = Player.SurplusHeartInfoList.Take(Usable).Select(static heart => heart.addedTimeTicks);
        ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(ProtocolID.ConsumeSurplusHeart,
            new AConsumeSurplusProtocol.RequestParam { addedTimeTickList = [.. hearts] },
            response => Receive(response.addedCount));
    }

    void OnBtnShowRewardVideo() => MainAssetCommon.WatchVideoFor(RewardVideoType.LivesMore, ADManager.SUFFIX_G2, reward => Receive(reward.heart));

    /// They fly to where lives are counted, if that can be seen. While some are missing, the player may want more.
    void Receive(int count)
    {
        World.Sounds.Play("sfx_common_refill");
        if (TopBar.I?.UITopBar?.GetItem(CurrencyType.Life) is { } counter) counter.Expect(count).Fly(_heart.WorldPosition);
        if (Missing > 0) Refresh();
        else Pop();
    }
}

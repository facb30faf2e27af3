namespace Fernwick;

/// Lives come back with time, or for coins. Those that were put by can be used, and when there are none, a film brings one.
public sealed class UILivesMore : ARefillPopup
{
    Text _storedText = null!, _videoText = null!;
    Node _stored = null!, _video = null!;
    UIPanel _panel = null!;

    /// What the panel is longer by for a second button.
    float _lengthOfButton = 150;

    HeartRefillData? Offer => DataManager.I.GetHeartRefillData(Missing);
    int Usable => Math.Min(Missing, Player.SurplusLifeInfoList.Count);

    public override PopupID PopupID => PopupID.LivesMore;
    protected override CurrencyType Currency => CurrencyType.Life;
    protected override TimeBasedItemType Unlimited => TimeBasedItemType.Heart;
    protected override int Owned => CurrentBalances.GetTimeAppliedHeart(Player);
    protected override int Missing => RefillRules.GetHeartMax(Player) - Owned;
    protected override long TimeToNext => CurrentBalances.GetTimeToNextHeart(Player);
    protected override int? Price => Offer?.price;
    protected override (string, string, string) TextIDs => ("lives_more.title_zero", "lives_more.title_more", "common.life_full");

    protected override void Refresh()
    {
        base.Refresh();
        _stored.Active = Usable > 0;
        _video.Active = Missing > 0 && Player.SurplusLifeInfoList.Count == 0 && Videos.CanWatchVideo(ADManager.SUFFIX_G2);
        if (_stored.Active) _storedText.Value = StringDataManager.I.GetString("lives_more.stored", Usable);
        if (_video.Active) _videoText.Value = StringDataManager.I.GetString("lives_more.video", RewardOfVideo);
        _panel.Stretch(_stored.Active || _video.Active ? _lengthOfButton : 0);
    }

    static int RewardOfVideo =>
        DataManager.I.GetRewardVideoData(RewardVideoType.LivesMore) is { } video ? DataManager.I.GetRewardData(video.rewardID)?.heart ?? 0 : 0;

    protected override void OnBtnRefill()
    {
        if (Offer is not { } offer) return;
        var request = new ARefillProtocol.RequestParam { refillCount = offer.refillCount };
        ProtocolManager.I.Ask<ARefillProtocol.ResponseParam>(ProtocolID.RefillHeart, request, response => Receive(response.refilledCount), error =>
        {
            if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(offer.price, RefillForNewCoins);
        });
    }

    void OnBtnUseSurplusHeart()
    {
        var lives = Player.SurplusLifeInfoList.Take(Usable).Select(static life => life.addedTimeTicks);
        ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(ProtocolID.ConsumeSurplusHeart,
            new AConsumeSurplusProtocol.RequestParam { addedTimeTickList = [.. lives] },
            response => Receive(response.addedCount));
    }

    void OnBtnShowRewardVideo() => Videos.WatchVideoFor(RewardVideoType.LivesMore, ADManager.SUFFIX_G2, reward => Receive(reward.heart));

    /// While some are missing, the player may want more.
    protected override void OnReceived()
    {
        if (Missing > 0) Refresh();
        else Pop();
    }
}

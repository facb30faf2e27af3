namespace Fernwick;

/// No lives: they come back with time, or for coins.
public sealed class UILivesMore : APopup
{
    Text _titleText = null!, _countText = null!, _remainingTimeText = null!, _priceText = null!;
    Node _refill = null!;
    int _shownSeconds;

    static ServerUserInfo Player => Global.ServerUserInfo!;
    static int Max => NetworkLogic.GetHeartMax(Player);
    static int Missing => Max - MainAssetCommon.GetTimeAppliedHeart(Player);
    static HeartRefillData? Offer => DataManager.I.GetHeartRefillData(Missing);

    public override PopupID PopupID => PopupID.LivesMore;

    protected override void OnUISetInfo()
    {
        _shownSeconds = -1;
        _titleText.Key = MainAssetCommon.GetTimeAppliedHeart(Player) < 1 ? "lives_more.title_zero" : "lives_more.title_more";
    }

    protected override void OnUpdate()
    {
        if (PopupData is null) return;
        var remaining = new TimeSpan(MainAssetCommon.GetTimeToNextHeart(Player));
        if (remaining.Seconds == _shownSeconds) return;
        _shownSeconds = remaining.Seconds;
        _countText.SetNumber(MainAssetCommon.GetTimeAppliedHeart(Player));
        _remainingTimeText.Value = Missing > 0 ? MainAssetCommon.GetRemainingTimeFormatInDoubleScore(remaining.Ticks) : StringDataManager.I.GetString("common.life_full");
        _refill.Active = Offer is not null;
        _priceText.SetNumber(Offer?.price ?? 0);
    }

    void OnBtnRefill()
    {
        if (Offer is not { } offer) return;
        ProtocolManager.I.Ask<ARefillProtocol.ResponseParam>(ProtocolID.RefillHeart, new ARefillProtocol.RequestParam { refillCount = offer.refillCount }, _ =>
        {
            World.Sounds.Play("sfx_common_refill");
            Pop();
        }, error =>
        {
            if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(offer.price);
        });
    }
}

namespace Fernwick;

/// <summary>Lives come back with time, or for coins. Lives in the inbox can be used. If the inbox is empty, a video brings more.</summary>
public sealed class UILivesMore : ARefillPopup
{
    Text _storedText = null!, _videoText = null!;
    Node _video = null!;

    public override PopupID PopupID => PopupID.LivesMore;
    protected override LevelFare Fare => LevelFare.Life;
    protected override int Wanted => Missing;
    protected override (string, string, string) TextIDs => ("lives_more.title_zero", "lives_more.title_more", "common.life_full");

    protected override void ShowStored() => _storedText.Value = StringDataManager.I.GetString("lives_more.stored", Usable);

    protected override bool RefreshVideo()
    {
        _video.Active = Missing > 0 && Inbox.Count == 0 && Videos.CanWatchVideo(ADManager.SuffixG2);
        if (_video.Active) _videoText.Value = StringDataManager.I.GetString("lives_more.video", RewardOfVideo);
        return _video.Active;
    }

    static int RewardOfVideo =>
        DataManager.I.GetRewardVideoData(RewardVideoType.LivesMore) is { } video ? DataManager.I.GetRewardData(video.rewardID)?.heart ?? 0 : 0;

    void OnBtnUseSurplusHeart() => TakeFromInbox();
    void OnBtnShowRewardVideo() => Videos.WatchVideoFor(RewardVideoType.LivesMore, ADManager.SuffixG2, reward => Receive(reward.heart));

    /// <summary>Stays open while lives are missing, because the player may want more.</summary>
    protected override void OnReceived()
    {
        if (Missing > 0) Refresh();
        else Pop();
    }
}

namespace Fernwick;

/// Lives come back with time, or for coins. Those that were put by can be used, and when there are none, a film brings one.
/// Who has no life left can build on the island meanwhile.
public sealed class UILivesMore : ARefillPopup
{
    Text _storedText = null!, _videoText = null!;
    Node _stored = null!, _video = null!, _island = null!;
    UIMergeElementIcon _stall = null!;

    /// What the panel is longer by for a second button, and for the island.
    float _lengthOfButton = 150, _lengthOfIsland = 202;

    int Usable => Math.Min(Missing, Inbox.Count);

    public override PopupID PopupID => PopupID.LivesMore;
    protected override LevelFare Fare => LevelFare.Life;
    protected override int Wanted => Missing;
    protected override (string, string, string) TextIDs => ("lives_more.title_zero", "lives_more.title_more", "common.life_full");

    protected override void Refresh()
    {
        base.Refresh();
        _stored.Active = Usable > 0;
        _video.Active = Missing > 0 && Inbox.Count == 0 && Videos.CanWatchVideo(ADManager.SUFFIX_G2);
        if (_stored.Active) _storedText.Value = StringDataManager.I.GetString("lives_more.stored", Usable);
        if (_video.Active) _videoText.Value = StringDataManager.I.GetString("lives_more.video", RewardOfVideo);
        _island.Active = Owned < 1 && CanBuild;
        if (_island.Active) _stall.SetFirstSpawner(isResting: false);
        Stretch((_stored.Active || _video.Active ? _lengthOfButton : 0) + (_island.Active ? _lengthOfIsland : 0));
    }

    static IWayToMerge? WayToMerge => PageManager.I.GetCurrPageData()?.Page as IWayToMerge;

    static bool CanBuild => WayToMerge is { CanGoToMerge: true } && Player.IsOpenContents(ContentsOpenType.Merge)
        && Refillable.Energy.CountNow(Player) > 0 && !Player.IsIslandClear(Player.CurrentEpisodeID);

    void OnBtnBuild()
    {
        PopupManager.I.ClearPopups();
        WayToMerge?.GoToMerge();
    }

    static int RewardOfVideo =>
        DataManager.I.GetRewardVideoData(RewardVideoType.LivesMore) is { } video ? DataManager.I.GetRewardData(video.rewardID)?.heart ?? 0 : 0;

    void OnBtnUseSurplusHeart() => TakeFromInbox(Usable);
    void OnBtnShowRewardVideo() => Videos.WatchVideoFor(RewardVideoType.LivesMore, ADManager.SUFFIX_G2, reward => Receive(reward.heart));

    /// While some are missing, the player may want more.
    protected override void OnReceived()
    {
        if (Missing > 0) Refresh();
        else Pop();
    }
}

namespace Fernwick;

/// After a lost try, offers a power-up for a video. The level then begins at once with this power-up.
public sealed class UIVideoChance : Component
{
    UIPrePlayBoosterList _boosters = null!;

    /// Picture of the power-up that the video brings.
    Image _powerUp = null!;
    Action _onReady = static () => { };

    public void SetInfo(int levelCategoryID, Action onReady)
    {
        _onReady = onReady;
        Node.Active = Global.Player is { } player && player.GetUserPlayData(levelCategoryID).loseStreakCount > 0
            && player.IsOpenContents(ContentsOpenType.PrePlayBooster)
            && DataManager.I.GetLevelCategoryData(levelCategoryID) is { showAdsButton: true } && Videos.CanWatchVideo(ADManager.SuffixG2);
        if (Node.Active && DataManager.I.GetAllVideoDataList(RewardVideoType.PreBooster) is [var video, ..])
            _powerUp.Picture = RewardItems.ItemsIn(DataManager.I.GetRewardData(video.rewardID)!)[0].Icon;
    }

    void OnBtnShowVideo() => Videos.WatchVideoFor(RewardVideoType.PreBooster, ADManager.SuffixG2, _ =>
    {
        Node.Active = false;
        _boosters.SetInfo(keepSelected: true);
        _boosters.TakeFromVideo();
        _onReady();
    });
}

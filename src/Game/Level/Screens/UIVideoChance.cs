namespace Fernwick;

/// <summary>After a lost try, offers a power-up for a video. The next level brings it.</summary>
public sealed class UIVideoChance : Component
{
    UIPrePlayBoosterList _boosters = null!;

    /// <summary>Picture of the power-up that the video brings.</summary>
    Image _powerUp = null!;

    public void SetInfo(int levelCategoryID)
    {
        if (DataManager.I.GetAllVideoDataList(RewardVideoType.PreBooster) is not [var video, ..]) return;
        var powerUp = DataManager.I.GetRewardData(video.rewardID)!.videoRewardedPrePlayBoosterTypes[0];
        _powerUp.Picture = PrePlayBoosterPictures.Of(powerUp);
        Node.Active = Global.Player is { } player && player.GetUserPlayData(levelCategoryID).loseStreakCount > 0
            && player.IsOpenContents(ContentsOpenType.PrePlayBooster) && !player.IsGiven(powerUp, GameTimeManager.UtcNow.Ticks)
            && DataManager.I.GetLevelCategoryData(levelCategoryID) is { showAdsButton: true } && Videos.CanWatchVideo(ADManager.SuffixG2);
    }

    void OnBtnShowVideo() => Videos.WatchVideoFor(RewardVideoType.PreBooster, ADManager.SuffixG2, _ =>
    {
        Node.Active = false;
        _boosters.SetInfo(keepSelected: true);
    });
}

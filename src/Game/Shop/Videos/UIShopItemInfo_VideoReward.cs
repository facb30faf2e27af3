namespace Fernwick;

/// The row of the shop that costs nothing but the time of a film.
public sealed class UIShopItemInfo_VideoReward : AUIShopItemInfo
{
    protected override void OnSetInfo() { }

    void OnBtnShowVideo()
    {
        if (Videos.CanWatchLobbyVideo(Global.Player!)) Videos.WatchVideoFor(RewardVideoType.LobbyAdReward, ADManager.SUFFIX_LOBBYADREWARD, OnReward);
        else Data.OnMore!();
    }

    void OnReward(GameRewardData reward)
    {
        UIReward.Show(StringDataManager.I.GetString("common.reward_title"), reward, RewardBoxType.CinematicAD, isClaimed: true);
        Data.OnMore!();
    }
}

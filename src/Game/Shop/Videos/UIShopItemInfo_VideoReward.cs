namespace Fernwick;

/// <summary>The row of the shop with a gift for watching a video.</summary>
public sealed class UIShopItemInfo_VideoReward : AUIShopItemInfo
{
    /// <summary>Shown in place of the reward if there are several possible gifts, so that the gift is a surprise.</summary>
    Node _gift = null!;
    UIRewardRow _reward = null!;

    protected override void OnSetInfo()
    {
        var gifts = DataManager.I.GetAllVideoDataList(RewardVideoType.LobbyAdReward);
        _gift.Active = gifts.Count != 1;
        _reward.SetInfo(gifts is [var only] ? DataManager.I.GetRewardData(only.rewardID) : null);
    }

    void OnBtnShowVideo()
    {
        if (Videos.CanWatchLobbyVideo(Global.Player!)) Videos.WatchVideoFor(RewardVideoType.LobbyAdReward, ADManager.SuffixLobbyAdReward, OnReward);
        else Data.OnMore!();
    }

    void OnReward(GameRewardData reward)
    {
        UIReward.Show(StringDataManager.I.GetString("common.reward_title"), reward,
            new() { Box = RewardBoxType.CinematicAD, IsClaimed = true });
        Data.OnMore!();
    }
}

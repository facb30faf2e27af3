namespace Fernwick;

using Key = DataManager.Key;

public static class VideoLookups
{
    public static RewardVideoData? GetRewardVideoData(this DataManager dataManager, RewardVideoType type) =>
        dataManager.FindData<RewardVideoData>(Key.RewardVideoData, row => row.rewardVideoType == type);

    public static List<RewardVideoData> GetAllVideoDataList(this DataManager dataManager, RewardVideoType type) =>
        dataManager.FindDataList<RewardVideoData>(Key.RewardVideoData, row => row.rewardVideoType == type);
}

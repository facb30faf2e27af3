namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Whether the board has paid all that it pays.
    public static bool IsBingoMissionRewardedMax(List<int>? rewardedLineList) => rewardedLineList?.Count >= ConstDataManager.I.Data.bingoMissionLineGoalCount;
}

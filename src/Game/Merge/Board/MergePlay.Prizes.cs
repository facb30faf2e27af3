namespace Fernwick;

/// What a building brings when it stands: so the player can choose which one comes next.
public sealed partial class MergePlay
{
    static readonly RewardIconType[] common = [RewardIconType.Energy, RewardIconType.SurplusLife, RewardIconType.Coin];

    /// The rarest comes first, and coins, which nearly all bring, after the rest. The last one is the parcel that lies on the lawn afterwards.
    public List<RewardItem> FindPrizes(int siteID)
    {
        if (DataManager.I.GetMergeGoalRewardData(MergeInfo.currentEpisodeID, siteID) is not { } row) return [];
        List<RewardItem> prizes = [.. row.randomRewardIDs.Select(DataManager.I.GetRewardData).OfType<GameRewardData>()
            .SelectMany(RewardItems.GetRewardIconResultList).OrderBy(static item => Array.IndexOf(common, item.Type))];
        if (row.randomGenerateElementIDs.FirstOrDefault() is not 0 and var parcel)
            prizes.Add(new(Picture.Get(GetMergeBaseElementViewImagePath(MergeInfo.currentEpisodeID, parcel)), ""));
        return prizes;
    }
}

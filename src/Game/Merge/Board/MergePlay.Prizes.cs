namespace Fernwick;

/// What a building brings when it stands: so the player can choose which one comes next.
public sealed partial class MergePlay
{
    /// The rarest comes first. The last one is the parcel that lies on the lawn afterwards.
    public List<RewardItem> FindPrizes(int siteID)
    {
        if (DataManager.I.GetMergeGoalRewardData(MergeInfo.currentEpisodeID, siteID) is not { } row) return [];
        List<RewardItem> prizes = [.. RewardItems.RarestFirst(row.randomRewardIDs.Select(DataManager.I.GetRewardData).OfType<GameRewardData>()
            .SelectMany(RewardItems.GetRewardIconResultList))];
        if (row.randomGenerateElementIDs.FirstOrDefault() is not 0 and var parcel)
            prizes.Add(new(Picture.Get(GetMergeBaseElementViewImagePath(MergeInfo.currentEpisodeID, parcel)), ""));
        return prizes;
    }
}

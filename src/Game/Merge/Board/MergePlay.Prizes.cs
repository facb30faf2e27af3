namespace Fernwick;

/// Finds what a building brings when it is finished, so that the player can choose the next one.
public sealed partial class MergePlay
{
    /// Returns the rewards, the rarest first, and last the parcel that the building leaves on the board.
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

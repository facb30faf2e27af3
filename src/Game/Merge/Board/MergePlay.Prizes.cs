namespace Fernwick;

/// <summary>Finds the rewards of a building, which help the player to choose the next one.</summary>
public sealed partial class MergePlay
{
    /// <summary>Returns the rewards of a building, the rarest first, then the parcel that the finished building leaves on the board.</summary>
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

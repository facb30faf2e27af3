namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Whether no goal of the current episode is left on the board.
    public static bool CheckComplete(MergeData mergeData)
    {
        var goals = Global.MergeManagerForFakeServer.MergeDataManager.GetGoals(mergeData.currentEpisodeID);
        return goals.Count > 0 && !goals.Exists(goal => mergeData.GetMergeBaseElementData(goal.lockedGoalElementID) is not null);
    }
}

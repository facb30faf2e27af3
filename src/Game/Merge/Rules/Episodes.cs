namespace Fernwick;

/// The islands of the merge board: how far the player is, and what comes next.
public static class Episodes
{
    /// Whether no goal of the current episode is left on the board.
    public static bool CheckComplete(MergeData mergeData)
    {
        var goals = Global.MergeHost.MergeChains.GetGoals(mergeData.currentEpisodeID);
        return goals.Count > 0 && goals.All(goal => mergeData.GetMergeBaseElementData(goal.lockedGoalElementID) is null);
    }

    /// What the buildings of the island in hand have been given, and all that they ask for.
    public static (int Brought, int All) CountThings(MergeData mergeData)
    {
        var all = Global.MergeHost.MergeChains.GetGoals(mergeData.currentEpisodeID)
            .Sum(goal => MergeRules.GetWishes(mergeData, goal.lockedGoalElementID).Length);
        var missing = mergeData.mergeBaseElementDataList
            .Sum(static site => site.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Count ?? 0);
        return (all - missing, all);
    }

    /// The last island that players of this version can reach.
    public static int GetLastEpisodeID() => LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxEpisodeID ?? 0;

    /// What a player must still do before an episode begins, or before an island can be built once more.
    public static string GetWayToEpisode(int episodeID)
    {
        var (player, level) = (Global.Player!, (DataManager.I.GetEpisodeData(episodeID)?.releaseLevel ?? 0) - 1);
        var before = episodeID > GetLastEpisodeID() && player.Record.IsBuildingAgain ? player.Record.mergeData.currentEpisodeID : episodeID - 1;
        return player.Level < level
            ? StringDataManager.I.GetString("episode_roadmap.page.main.0.0.desc.1", before, level)
            : StringDataManager.I.GetString("episode_roadmap.page.main.0.0.desc.2", before);
    }

    /// What a touch on an island tells that can't be visited yet, or on the parcel behind the last one.
    public static string DescribeClosed(int episodeID) => episodeID > GetLastEpisodeID()
        ? StringDataManager.I.GetString("episode_roadmap.page.main.0.0.desc.4") : GetWayToEpisode(episodeID);

    /// Marks what the merge board and the puzzles have for the player: an island to leave, a present, a puzzle to finish.
    public static void UpdateEpisodeAlerts(PlayerView player)
    {
        var current = player.FarthestEpisodeID;
        UIAlertManager.I.Mark(AlertType.MergeEpisodeClear, player.IsIslandClear(current) && current < GetLastEpisodeID()
            && player.Level >= DataManager.I.GetEpisodeData(current + 1)!.releaseLevel);
        UIAlertManager.I.Mark(AlertType.IslandGift, player.GetWaitingIslandGift() != 0);
        UIAlertManager.I.Mark(AlertType.EpisodePuzzle, player.EpisodePuzzleDataList.Exists(puzzle => !puzzle.CheckPuzzleClear_WithFinalReward()
            && (puzzle.episodeID < current || player.IsPuzzlePieceAllCollected(current))));
    }
}

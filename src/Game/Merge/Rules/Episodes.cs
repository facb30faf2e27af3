namespace Fernwick;

/// <summary>Tells how far the player has come on the islands (episodes) of the merge board, and what opens the next one.</summary>
public static class Episodes
{
    /// <summary>True once no building site is left on the current island.</summary>
    public static bool CheckComplete(MergeData mergeData)
    {
        var goals = Global.MergeHost.MergeChains.GetGoals(mergeData.currentEpisodeID);
        return goals.Count > 0 && goals.All(goal => mergeData.GetMergeBaseElementData(goal.lockedGoalElementID) is null);
    }

    /// <summary>Returns how many things were delivered to the building sites of the current island, and how many they want in all.</summary>
    public static (int Brought, int All) CountThings(MergeData mergeData)
    {
        var all = Global.MergeHost.MergeChains.GetGoals(mergeData.currentEpisodeID)
            .Sum(goal => MergeRules.GetWishes(mergeData, goal.lockedGoalElementID).Length);
        var missing = mergeData.mergeBaseElementDataList
            .Sum(static site => site.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList.Count ?? 0);
        return (all - missing, all);
    }

    /// <summary>Returns the last island that this version of the game has.</summary>
    public static int GetLastEpisodeID() => LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxEpisodeID ?? 0;

    /// <summary>Describes what the player must do before an island opens, or before it can be built again.</summary>
    public static string GetWayToEpisode(int episodeID)
    {
        var (player, level) = (Global.Player!, (DataManager.I.GetEpisodeData(episodeID)?.releaseLevel ?? 0) - 1);
        var before = episodeID > GetLastEpisodeID() && player.Record.IsBuildingAgain ? player.Record.mergeData.currentEpisodeID : episodeID - 1;
        return player.Level < level
            ? StringDataManager.I.GetString("episode_roadmap.page.main.0.0.desc.1", before, level)
            : StringDataManager.I.GetString("episode_roadmap.page.main.0.0.desc.2", before);
    }

    /// <summary>Returns the text for a touch on an island that can't be visited yet, or on the parcel behind the last island.</summary>
    public static string DescribeClosed(int episodeID) => episodeID > GetLastEpisodeID()
        ? StringDataManager.I.GetString("episode_roadmap.page.main.0.0.desc.4") : GetWayToEpisode(episodeID);

    /// <summary>Sets the alert marks of the merge board: a finished island, a waiting present, a puzzle to finish.</summary>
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

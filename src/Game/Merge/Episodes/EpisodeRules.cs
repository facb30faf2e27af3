namespace Fernwick;

/// The merge board when the player comes in, and when an episode ends.
public static class EpisodeRules
{
    /// Everybody has a sound board with a puzzle, from the first moment on.
    public static void RefreshMergeBoard(PlayerRecord record)
    {
        var (board, last) = (record.mergeData, Episodes.GetLastEpisodeID());
        if (board.currentEpisodeID == 0 && last > 0) RefreshMerge(record, 1);
        else if (last > 0 && !IsOfNewerVersion(record)) board.currentEpisodeID = Math.Clamp(board.currentEpisodeID, 1, last);
        MergeRepair.FixMerge(record);
        PuzzleRules.CheckRefreshEpisodePuzzle(record);
        var tables = Global.MergeHost.MergeChains;
        if (record.mergeData is { currentEpisodeID: > 0 } mergeData && !tables.HasPieceGenerateStageList(mergeData))
            tables.InitPieceGenerateStageList(mergeData);
    }

    /// It may know islands that are yet to come here.
    static bool IsOfNewerVersion(PlayerRecord record) =>
        Version.TryParse(record.currentVersion, out var version) && version > Version.Parse(GameBuild.ApplicationVersion);

    static void RefreshMerge(PlayerRecord record, int episodeID) =>
        record.mergeData = Global.MergeHost.MergeRules.GetNewMergeData(record.mergeData, episodeID);

    /// Pays for what is left over, and completes the puzzle. False when there is no next episode yet.
    public static bool StartNextEpisode(PlayerRecord record)
    {
        var old = record.mergeData;
        if (old.currentEpisodeID >= Episodes.GetLastEpisodeID()) return false;
        record.ApplyRewardData(GetClearingReward(old), false);
        while (PuzzleRules.WinEpisodePuzzlePiece(record)) { }
        RefreshEpisode(record, old.currentEpisodeID, old.currentEpisodeID + 1, false);
        return true;
    }

    /// For all that lies on the board, in the bag and beside them.
    internal static GameRewardData GetClearingReward(MergeData old)
    {
        var reward = new GameRewardData();
        var waiting = old.mergeElementRewardInventoryData.mergeElementRewardDataList;
        foreach (var id in old.mergeBaseElementDataList.Select(static element => element.ID).Concat(waiting.Select(static reward => reward.ID)))
        {
            if (DataManager.I.GetMergeElementData(id) is not { } row) continue;
            if (row.clearExchangeCoinCost > 0) reward.gold += row.clearExchangeCoinCost;
            else if (DataManager.I.GetRewardData(row.rewardID) is { } own) reward.Combine(own);
        }
        return reward;
    }

    /// The next board, a puzzle to it, and how its pieces will be found.
    public static void RefreshEpisode(PlayerRecord record, int oldEpisodeID, int newEpisodeID, bool isCheat)
    {
        RefreshMerge(record, newEpisodeID);
        PuzzleRules.NewEpisodePuzzleData(record, oldEpisodeID, newEpisodeID, isCheat);
        Global.MergeHost.MergeChains.InitPieceGenerateStageList(record.mergeData);
    }
}

namespace Fernwick;

/// <summary>Prepares the merge board when the player comes in, and when an episode begins or ends.</summary>
public static class EpisodeRules
{
    /// <summary>Makes the first board of a new player, repairs a damaged one, and adds missing puzzles.</summary>
    public static void RefreshMergeBoard(PlayerRecord record)
    {
        var (board, last) = (record.mergeData, Episodes.GetLastEpisodeID());
        if (board.currentEpisodeID == 0 && last > 0) RefreshMerge(record, 1);
        else if (last > 0 && !IsOfNewerVersion(record))
            (board.currentEpisodeID, record.builtEpisodeID) =
                (Math.Clamp(board.currentEpisodeID, 1, last), Math.Min(record.builtEpisodeID, last));
        MergeRepair.FixMerge(record);
        PuzzleRules.CheckRefreshEpisodePuzzle(record);
        var tables = Global.MergeHost.MergeChains;
        if (record.mergeData is { currentEpisodeID: > 0 } mergeData && !tables.HasPieceGenerateStageList(mergeData))
            tables.InitPieceGenerateStageList(mergeData);
    }

    /// <summary>True if a newer version of the game has saved this record. It may have islands that are unknown here.</summary>
    static bool IsOfNewerVersion(PlayerRecord record) =>
        Version.TryParse(record.currentVersion, out var version) && version > Version.Parse(GameBuild.ApplicationVersion);

    static void RefreshMerge(PlayerRecord record, int episodeID) =>
        record.mergeData = Global.MergeHost.MergeRules.GetNewMergeData(record.mergeData, episodeID,
            isLight: record.GetPace() < ConstDataManager.I.Data.mergeLightWinCount);

    /// <summary>Pays for everything that is left, completes the puzzle, and begins the next episode.
    /// Returns false if this version has no further episode.</summary>
    public static bool StartNextEpisode(PlayerRecord record)
    {
        var last = record.FarthestEpisodeID;
        if (last >= Episodes.GetLastEpisodeID()) return false;
        PayForThingsLeft(record);
        RefreshEpisode(record, last, last + 1, false);
        return true;
    }

    /// <summary>Pays for everything that is left on the last island, and keeps only its buildings. Returns false if nothing else is there.</summary>
    public static bool TidyLastIsland(PlayerRecord record)
    {
        if (!HasThingsLeft(record)) return false;
        PayForThingsLeft(record);
        MergeRules.RemoveAllButLandmarks(record.mergeData);
        return true;
    }

    public static bool HasThingsLeft(PlayerRecord record) => CanBuildAgain(record)
        && (record.mergeData.mergeCoverElementDataList.Count > 0
            || record.mergeData.mergeElementRewardInventoryData.GetFirstMergeElementRewardData() is not null
            || record.mergeData.mergeBaseElementDataList.Exists(static element => !MergeIDs.IsLandmark(element.ID)));

    /// <summary>True once all islands are built. An island of a newer version is unknown here, and never complete.</summary>
    public static bool CanBuildAgain(PlayerRecord record) => !record.HasIslandToBuild && Episodes.CheckComplete(record.mergeData);

    /// <summary>Begins an old island anew, with small spawners. Puzzles stay as they are.
    /// Returns false while another island is left to build.</summary>
    public static bool BuildAgain(PlayerRecord record, int episodeID)
    {
        if (!CanBuildAgain(record) || episodeID < 1 || episodeID > Episodes.GetLastEpisodeID()) return false;
        PayForThingsLeft(record);
        record.builtEpisodeID = record.FarthestEpisodeID;
        RefreshMerge(record, episodeID);
        record.LayOutPrizes(GetBuildingRewardIDs(episodeID));
        Global.MergeHost.MergeChains.InitPieceGenerateStageList(record.mergeData);
        FillBook(record.mergeData);
        return true;
    }

    /// <summary>Returns the sum of all rewards for building an island again: those of its buildings, and that of the whole island.</summary>
    public static GameRewardData GetRewardForBuildingAgain(PlayerRecord record, int episodeID)
    {
        var builder = record.Clone();
        builder.LayOutPrizes(GetBuildingRewardIDs(episodeID));
        return GameRewardData.SumOf(GetBuildingRewardIDs(episodeID)
            .Select(id => builder.AsGiven(DataManager.I.GetRewardData(id)!))
            .Append(record.AsGiven(DataManager.I.GetRewardData(DataManager.I.GetEpisodeData(episodeID)!.againRewardID)!)));
    }

    static IEnumerable<int> GetBuildingRewardIDs(int episodeID) => Global.MergeHost.MergeChains.GetGoals(episodeID)
        .SelectMany(goal => DataManager.I.GetMergeGoalRewardData(episodeID, goal.lockedGoalElementID)?.randomRewardIDs ?? []);

    /// <summary>Fills the book of the island, because the player has built it before.</summary>
    static void FillBook(MergeData island)
    {
        var (known, tables) = (island.mergeCollectionData, Global.MergeHost.MergeChains);
        foreach (var (group, maxStage) in (island.elementGroupIDs ?? []).Zip(island.elementMaxStages ?? []))
            foreach (var row in (tables.GetCanMergeElementDataListOf(group) ?? []).Take(maxStage)) known.AddUnlockedElementID(row.ID);
        foreach (var goal in tables.GetGoals(island.currentEpisodeID)) known.AddUnlockedElementID(tables.GetGoalElementID(goal.lockedGoalElementID));
    }

    static void PayForThingsLeft(PlayerRecord record)
    {
        foreach (var reward in GetClearingRewards(record.mergeData)) record.ApplyRewardData(reward, false);
        while (PuzzleRules.WinEpisodePuzzlePiece(record)) { }
    }

    /// <summary>Returns the coins that an element brings when the island is left. A treasure brings as much as when it is sold.</summary>
    public static int GetClearingCoins(int episodeID, int elementID) =>
        DataManager.I.GetEpisodeData(episodeID) is { } island && island.IsTreasure(elementID) ? island.treasureCoinCost
            : DataManager.I.GetMergeElementData(elementID)?.clearExchangeCoinCost ?? 0;

    /// <summary>Returns the rewards for all elements on the board, in the bag and beside the board.</summary>
    internal static IEnumerable<GameRewardData> GetClearingRewards(MergeData old) =>
        old.mergeBaseElementDataList.Select(static element => element.ID)
            .Concat(old.mergeElementRewardInventoryData.mergeElementRewardDataList.Select(static reward => reward.ID))
            .Select(id => GetClearingCoins(old.currentEpisodeID, id) is > 0 and var coins ? new() { gold = coins }
                : DataManager.I.GetRewardData(DataManager.I.GetMergeElementData(id)?.rewardID ?? 0))
            .OfType<GameRewardData>();

    /// <summary>Begins an episode with its board and its puzzle, and draws at random which merges will leave puzzle pieces.</summary>
    public static void RefreshEpisode(PlayerRecord record, int oldEpisodeID, int newEpisodeID, bool isCheat)
    {
        record.builtEpisodeID = 0;
        RefreshMerge(record, newEpisodeID);
        PuzzleRules.NewEpisodePuzzleData(record, oldEpisodeID, newEpisodeID, isCheat);
        if (DataManager.I.GetEpisodeData(newEpisodeID) is { } row)
            record.LayOutPrizes([.. row.rewardIDs, row.readyRewardID, .. GetBuildingRewardIDs(newEpisodeID)]);
        Global.MergeHost.MergeChains.InitPieceGenerateStageList(record.mergeData);
    }
}

namespace Fernwick;

/// <summary>Puzzle pieces, presents and rewards that merges and finished buildings leave.</summary>
public sealed partial class MergeRules
{
    internal static bool IsPuzzlePiece(int elementID) => elementID == PuzzleElementID;
    internal static int PuzzleElementID => Asset.Get<BoardConstants>("Misc/BoardConstants").mergePuzzleElementID;

    /// <summary>Returns how many puzzle pieces the player has yet to find. Pieces on the board or waiting beside it count as found.</summary>
    internal static int CountMissingPieces(PlayerRecord record)
    {
        if (record.GetEpisodePuzzleData(record.mergeData.currentEpisodeID) is not { } puzzle) return 0;
        return puzzle.PuzzlePieceIndexListInCell.Count(static piece => piece == Numbers.InvalidIndex)
            - record.mergeData.GetMergeBaseElementCount(PuzzleElementID)
            - record.mergeData.mergeElementRewardInventoryData.mergeElementRewardDataList.Count(static reward => reward.ID == PuzzleElementID);
    }

    /// <summary>True if a puzzle piece without a cover lies on the board.</summary>
    public static bool HasFreePuzzlePiece(MergeData mergeData) =>
        mergeData.mergeBaseElementDataList.Exists(element => IsPuzzlePiece(element.ID) && mergeData.mergeBoardData.GetCellData(element.coord) is
            { coverElementUID: 0 });

    /// <summary>Puts a puzzle piece into the cell of the touched element, if this merge leaves one.</summary>
    void DoAction_GeneratePuzzlePiece(List<AAction> actions, PlayerRecord record, MergeBaseElementData touched, MergeElementData row)
    {
        var mergeData = record.mergeData;
        if (host.LockPieceGenerate || !Tables.CanGeneratePuzzlePiece(mergeData, row) || CountMissingPieces(record) <= 0) return;
        actions.Add(new Action_GeneratePuzzlePiece { touchCoord = touched.coord,
            generatedUID = MakeElement(mergeData, PuzzleElementID, touched.coord).UID });
        mergeData.pieceGenerateRemainCountList[Tables.GetPieceGenerateElementGroupIDIndex(mergeData, row.GetElementGroupID())]--;
    }

    static bool DoAction_GetPuzzlePiece(List<AAction> actions, PlayerRecord record, MergeBaseElementData touched)
    {
        var episodeID = record.mergeData.currentEpisodeID;
        if (!PuzzleRules.WinEpisodePuzzlePiece(record))
        {
            Log.Error("Merge", $"puzzle data is null. episodeID:{episodeID}");
            return false;
        }
        var isReward = DataManager.I.GetEpisodeData(episodeID)!.rewardOrders.Contains(record.GetEpisodePuzzleData(episodeID)!.GetPuzzlePieceCount());
        actions.Add(new Action_GetPuzzlePiece { touchCoord = touched.coord, isReward = isReward });
        return true;
    }

    /// <summary>Adds all missing pieces to the puzzle when the last building is finished,
    /// except pieces that still lie on the board or beside it.</summary>
    static void MakeFullPuzzlePieceCount(PlayerRecord record)
    {
        for (var missing = CountMissingPieces(record); missing > 0 && PuzzleRules.WinEpisodePuzzlePiece(record); missing--) { }
    }

    static void PayForIsland(List<AAction> actions, PlayerRecord record)
    {
        var island = DataManager.I.GetEpisodeData(record.mergeData.currentEpisodeID)!;
        if (record.IsBuildingAgain && record.CountIslandStars(island.ID) < PlayerRecord.MostIslandStars)
            record.islandsBuiltAgain.Add(island.ID);
        var rewardID = record.IsBuildingAgain ? island.againRewardID : island.readyRewardID;
        if (record.PayReward(rewardID) is not null) actions.Add(new Action_RewardOnIslandReady { rewardID = rewardID });
    }

    /// <summary>Gives the element and the reward that a finished building leaves.
    /// Each is drawn from a list, in which an ID of 0 stands for nothing.</summary>
    static void PayForBuilding(List<AAction> actions, PlayerRecord record, MergeBaseElementData site)
    {
        var mergeData = record.mergeData;
        if (DataManager.I.GetMergeGoalRewardData(mergeData.currentEpisodeID, site.ID) is not { } row) return;
        if (row.GetRandomGenerateElementID() is not 0 and var elementID && mergeData.mergeBoardData.FindEmptyCellData() is { } cell)
            actions.Add(new Action_GenerateOnSiteDie { siteID = site.ID, siteCoord = site.coord,
                generatedElementUID = MakeElement(mergeData, elementID, cell.coord).UID });
        if (row.GetRandomRewardID() is not 0 and var rewardID && record.PayReward(rewardID) is not null)
            actions.Add(new Action_RewardOnSiteDie { siteID = site.ID, siteCoord = site.coord, rewardID = rewardID });
    }
}

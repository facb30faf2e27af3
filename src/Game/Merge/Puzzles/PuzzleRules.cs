namespace Fernwick;

/// <summary>The jigsaw of each episode. Pieces are won on the merge board and fall into any cell but their own;
/// the player puts them in order.</summary>
public static class PuzzleRules
{
    /// <summary>Adds the missing puzzles up to the farthest episode. Those of earlier episodes are added as finished ones.</summary>
    public static void CheckRefreshEpisodePuzzle(PlayerRecord record)
    {
        var (current, lastMade) = (record.FarthestEpisodeID, record.lastGeneratedPuzzleID);
        foreach (var row in DataManager.I.GetEpisodeDataList())
            if (row.ID > lastMade && row.ID <= current && record.GetEpisodePuzzleData(row.ID) is null)
                RefreshEpisodePuzzle(record, row.ID, row.ID < current);
        record.lastGeneratedPuzzleID = current;
        record.CheckRemoveEpisodePuzzleData();
    }

    public static void RefreshEpisodePuzzle(PlayerRecord record, int episodeID, bool asCompleted)
    {
        if (DataManager.I.GetEpisodeData(episodeID) is not { } row) return;
        var cells = Enumerable.Range(0, row.puzzleWidth * row.puzzleHeight).Select(cell => asCompleted ? cell : Numbers.InvalidIndex);
        record.episodePuzzleDataList.Add(new() { episodeID = episodeID, PuzzlePieceIndexListInCell = [.. cells] });
        // A finished puzzle leaves the record. Without this number, it would be made again at the next start.
        record.lastGeneratedPuzzleID = Math.Max(record.lastGeneratedPuzzleID, episodeID);
    }

    /// <summary>Adds the puzzle of the next episode. Developers may also go back.</summary>
    public static void NewEpisodePuzzleData(PlayerRecord record, int oldEpisodeID, int newEpisodeID, bool isCheat)
    {
        if (newEpisodeID <= 0 || newEpisodeID > Episodes.GetLastEpisodeID())
        {
            Log.Error("Record", $"There is no such episode. newEpisodeID:{newEpisodeID}, MaxEpisodeID:{Episodes.GetLastEpisodeID()}");
            return;
        }
        record.episodePuzzleDataList.RemoveAll(puzzle => puzzle.episodeID >= newEpisodeID);
        for (var id = Math.Clamp(oldEpisodeID + 1, 1, newEpisodeID); id <= newEpisodeID; id++) RefreshEpisodePuzzle(record, id, false);
        if (oldEpisodeID < newEpisodeID) CheckEmptyPiece(record, oldEpisodeID, newEpisodeID, isCheat);
        // Forget the new pieces that were not shown yet: they belong to the old puzzle.
        Global.ChangeNotes(static notes => notes.notShownDirection_EpisodePuzzlePieceList.Clear());
    }

    /// <summary>Adds missing pieces to earlier puzzles, because they can't be found any more.</summary>
    static void CheckEmptyPiece(PlayerRecord record, int oldEpisodeID, int newEpisodeID, bool isCheat)
    {
        for (var id = isCheat ? 1 : Math.Max(oldEpisodeID, 1); id < newEpisodeID; id++)
        {
            if (record.GetEpisodePuzzleData(id) is not { } puzzle) continue;
            var cells = puzzle.PuzzlePieceIndexListInCell;
            var missing = Enumerable.Range(0, cells.Count).Except(cells).ToList().Shuffle();
            if (missing.Count == 0) continue;
            if (!isCheat)
                Log.Error("Record", $"CheckEmptyPiece : id -> {id}, GetPuzzlePieceCount -> {puzzle.GetPuzzlePieceCount()}");
            for (var cell = 0; cell < cells.Count; cell++) if (cells[cell] == Numbers.InvalidIndex) cells[cell] = missing.PopLast();
            puzzle.PuzzlePieceIndexListInCell = cells;
        }
    }

    /// <summary>Puts the next piece of the current puzzle into a random empty cell, if possible not into the piece's own cell. Returns false if no
    /// piece is missing, or if there is no puzzle.</summary>
    public static bool WinEpisodePuzzlePiece(PlayerRecord record)
    {
        var episodeID = record.mergeData.currentEpisodeID;
        if (DataManager.I.GetEpisodeData(episodeID) is not { } row || record.GetEpisodePuzzleData(episodeID) is not { } puzzle) return false;
        var cells = puzzle.PuzzlePieceIndexListInCell;
        var piece = row.puzzleSequence.Except(cells).FirstOrDefault(Numbers.InvalidIndex);
        var free = Enumerable.Range(0, cells.Count).Where(cell => cells[cell] == Numbers.InvalidIndex).ToList();
        if (piece == Numbers.InvalidIndex || free.Count == 0) return false;
        if (free.Count > 1) free.Remove(piece);
        cells[free.GetRandom()] = piece;
        puzzle.PuzzlePieceIndexListInCell = cells;
        Global.ChangeNotes(notes =>
        {
            notes.notShownDirection_EpisodePuzzlePieceList.AddUnique(piece);
            notes.hasSeenPiecesOnMap = false;
        });
        return true;
    }

    /// <summary>Swaps the contents of two cells. Returns false if one of them has its own piece, which can't be moved any more.</summary>
    public static bool MovePuzzlePiece(PlayerRecord record, int episodeID, int cellAIndex, int cellBIndex)
    {
        if (record.GetEpisodePuzzleData(episodeID) is not { } puzzle) return false;
        var cells = puzzle.PuzzlePieceIndexListInCell;
        foreach (var cell in (ReadOnlySpan<int>)[cellAIndex, cellBIndex]) if (cell < 0 || cell >= cells.Count || cells[cell] == cell) return false;
        (cells[cellAIndex], cells[cellBIndex]) = (cells[cellBIndex], cells[cellAIndex]);
        puzzle.PuzzlePieceIndexListInCell = cells;
        return true;
    }

    /// <summary>Pays the rewards for all pieces that are in place now.
    /// Returns one number for each reward of the episode: its ID if it was paid just now, otherwise 0.</summary>
    public static List<int> PayForPiecesInPlace(PlayerRecord record, int episodeID)
    {
        if (DataManager.I.GetEpisodeData(episodeID) is not { } row || record.GetEpisodePuzzleData(episodeID) is not { } puzzle) return [];
        var (inPlace, paid) = (puzzle.GetPuzzlePieceInPlaceCount(), puzzle.achievedRewardPieceCount);
        List<int> rewardIDs = [.. row.rewardOrders.Select((count, i) => paid < count && count <= inPlace ? row.rewardIDs[i] : 0)];
        for (var i = 0; i < rewardIDs.Count; i++)
        {
            if (rewardIDs[i] == 0) continue;
            record.PayReward(rewardIDs[i]);
            puzzle.achievedRewardPieceCount = row.rewardOrders[i];
        }
        return rewardIDs;
    }
}

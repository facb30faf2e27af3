namespace Fernwick;

/// <summary>Episodes, which are the islands of the merge board, and the puzzle of each.</summary>
public sealed partial class PlayerView
{
    public int FarthestEpisodeID => Record.FarthestEpisodeID;

    /// <summary>The record contains no finished puzzles: they are created here.</summary>
    void SetPuzzles()
    {
        EpisodePuzzleDataList.Clear();
        for (var id = 1; id <= FarthestEpisodeID; id++)
        {
            var puzzle = Record.GetEpisodePuzzleData(id);
            if (puzzle is null) (puzzle = new()).SetDataCleared(id);
            EpisodePuzzleDataList.Add(puzzle);
        }
    }

    public EpisodePuzzleData? GetEpisodePuzzleData(int episodeID) => EpisodePuzzleDataList.Find(puzzle => puzzle.episodeID == episodeID);

    /// <summary>Returns the newest puzzle with pieces that have to be put into place.</summary>
    public EpisodePuzzleData? FindPuzzleWithLoosePieces() => EpisodePuzzleDataList.FindLast(static puzzle => puzzle.CountLoosePieces() > 0);

    public bool IsPuzzleOpen(int id) => id >= 1 && id <= FarthestEpisodeID;
    public bool IsPuzzleComplete(int id)
    {
        if (!IsPuzzleOpen(id))
        {
            Log.Error("Record", $"Invalid Episode ID {id}");
            return false;
        }
        return FindPuzzle(id)?.PuzzlePieceIndexListInCell.Where((piece, cell) => piece != cell).Any() == false;
    }

    public bool IsPuzzleCompleteWithFinalReward(int id) =>
        IsPuzzleOpen(id) && FindPuzzle(id) is { } puzzle && puzzle.CheckPuzzleClear_WithFinalReward();
    public bool IsPuzzlePieceAllCollected(int id) => FindPuzzle(id)?.PuzzlePieceIndexListInCell.Contains(Numbers.InvalidIndex) == false;
    public bool IsPuzzleRewarded(int id) =>
        FindPuzzle(id) is { } puzzle && puzzle.achievedRewardPieceCount == puzzle.PuzzlePieceIndexListInCell.Count;
    public int GetCompletedPuzzleCount() => Enumerable.Range(1, FarthestEpisodeID).Count(IsPuzzleCompleteWithFinalReward);

    EpisodePuzzleData? FindPuzzle(int id)
    {
        var puzzle = GetEpisodePuzzleData(id);
        if (puzzle is null) Log.Error("Record", $"PlayerView.EpisodePuzzleData {id} is Missing.");
        return puzzle;
    }

    /// <summary>`maxEpisodeID`: the last episode of this version of the game.</summary>
    public PuzzleStatus GetPuzzleStatus(int id, int maxEpisodeID)
    {
        if (id < 1 || id > maxEpisodeID + 1) return PuzzleStatus.Invalid;
        if (id > maxEpisodeID) return PuzzleStatus.ComingSoon;
        if (id > FarthestEpisodeID) return PuzzleStatus.Lock;
        return IsPuzzleCompleteWithFinalReward(id) ? PuzzleStatus.Clear : PuzzleStatus.InProgress;
    }

    public bool IsIslandLock(int id) => FarthestEpisodeID < (DataManager.I.GetEpisodeData(id)?.ID ?? id);
}

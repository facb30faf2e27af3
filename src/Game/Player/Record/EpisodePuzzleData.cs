namespace Fernwick;

/// <summary>The jigsaw of one episode.</summary>
public sealed class EpisodePuzzleData
{
    [Field(1)] public int episodeID;
    [Field(2)] public List<int> puzzlePieceIndexListInCell_Encrypt = [];

    /// <summary>Number of pieces for which the player got the last reward; -1 before the first one.</summary>
    [Field(3)] public int achievedRewardPieceCount = -1;

    /// <summary>Number of the piece in each cell; -1 if there is none. A piece is in place if it has the number of its cell.</summary>
    public List<int> PuzzlePieceIndexListInCell
    {
        get => PackedPuzzles.DecryptPuzzleData(puzzlePieceIndexListInCell_Encrypt, episodeID);
        set => puzzlePieceIndexListInCell_Encrypt = PackedPuzzles.EncryptPuzzleData(value, episodeID);
    }

    public int GetPuzzlePieceCount() => PuzzlePieceIndexListInCell.Count(piece => piece != Numbers.InvalidIndex);
    public int GetPuzzlePieceInPlaceCount() => PuzzlePieceIndexListInCell.Where((piece, cell) => piece == cell).Count();

    /// <summary>Returns how many pieces the player still has to put into place.
    /// The last one lies in its cell already, but has to be pressed in.</summary>
    public int CountLoosePieces()
    {
        var cells = PuzzlePieceIndexListInCell;
        var loose = cells.Where(static (piece, cell) => piece != Numbers.InvalidIndex && piece != cell).Count();
        return loose == 0 && !cells.Contains(Numbers.InvalidIndex) && !CheckPuzzleClear_WithFinalReward() ? 1 : loose;
    }

    /// <summary>Returns whether every piece is in place, and every reward taken.</summary>
    public bool CheckPuzzleClear_WithFinalReward()
    {
        var cells = PuzzlePieceIndexListInCell;
        return achievedRewardPieceCount == cells.Count && cells.Where((piece, cell) => piece == cell).Count() == cells.Count;
    }

    /// <summary>Makes this the finished puzzle of an episode.</summary>
    public void SetDataCleared(int episodeID)
    {
        var count = DataManager.I.GetEpisodeData(episodeID)?.puzzleSequence.Length ?? 0;
        this.episodeID = episodeID;
        puzzlePieceIndexListInCell_Encrypt = count == 0 ? [] : PackedPuzzles.EncryptPuzzleData([.. Enumerable.Range(0, count)], episodeID);
        achievedRewardPieceCount = count;
    }
}

namespace Fernwick;

/// The jigsaw of one episode.
public sealed partial class EpisodePuzzleData
{
    [FireStoreField(1)] public int episodeID;
    [FireStoreField(2)] public List<int> puzzlePieceIndexListInCell_Encrypt = [];

    /// -1 until the first reward was taken.
    [FireStoreField(3)] public int achievedRewardPieceCount = -1;

    public EpisodePuzzleData Clone() => new()
    {
        episodeID = episodeID, puzzlePieceIndexListInCell_Encrypt = [.. puzzlePieceIndexListInCell_Encrypt], achievedRewardPieceCount = achievedRewardPieceCount,
    };
}

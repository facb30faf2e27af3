namespace Fernwick;

public static partial class MainAssetCommon
{
    public static void SendObtainEpisodePuzzlePieceLog(int episodeID) => SendPuzzleLog(episodeID, ContentProgressType.Progress);
    public static void SendCompleteEpisodePuzzleLog(int episodeID) => SendPuzzleLog(episodeID, ContentProgressType.Clear);

    /// With the pieces in their right cells, and all that lie there.
    static void SendPuzzleLog(int episodeID, ContentProgressType progressType)
    {
        var cells = Global.ServerUserInfo?.EpisodePuzzleInfoList.Find(puzzle => puzzle.episodeID == episodeID)?.PuzzlePieceIndexListInCell ?? [];
        TrySendContentsLog($"{ContentsOpenType.EpisodePuzzle}", progressType, new()
        {
            progress10 = episodeID,
            progress100 = cells.Where(static (piece, cell) => piece == cell).Count(),
            progress1000 = cells.Count(static piece => piece >= 0),
        });
    }
}

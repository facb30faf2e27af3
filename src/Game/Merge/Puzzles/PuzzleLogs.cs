namespace Fernwick;

public static class PuzzleLogs
{
    public static void SendObtainEpisodePuzzlePieceLog(int episodeID) => SendPuzzleLog(episodeID, ContentProgressType.Progress);
    public static void SendCompleteEpisodePuzzleLog(int episodeID) => SendPuzzleLog(episodeID, ContentProgressType.Clear);

    /// With the pieces in their right cells, and all that lie there.
    static void SendPuzzleLog(int episodeID, ContentProgressType progressType)
    {
        var puzzle = Global.Player?.GetEpisodePuzzleData(episodeID);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.EpisodePuzzle}", progressType, new()
        {
            progress10 = episodeID,
            progress100 = puzzle?.GetPuzzlePieceInPlaceCount() ?? 0,
            progress1000 = puzzle?.GetPuzzlePieceCount() ?? 0,
        });
    }
}

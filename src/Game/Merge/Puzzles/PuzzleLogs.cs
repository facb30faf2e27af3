namespace Fernwick;

public static class PuzzleLogs
{
    public static void SendObtainEpisodePuzzlePieceLog(int episodeID) => SendPuzzleLog(episodeID, ContentProgressType.Progress);
    public static void SendCompleteEpisodePuzzleLog(int episodeID) => SendPuzzleLog(episodeID, ContentProgressType.Clear);

    /// <summary>Logs how many pieces are in place, and how many were found.</summary>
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

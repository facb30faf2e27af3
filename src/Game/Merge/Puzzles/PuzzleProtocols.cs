namespace Fernwick;

/// The player changes something in the puzzle of an episode.
public abstract class APuzzleProtocol : AMergeProtocol
{
    public sealed class RequestParam : ARequestParam
    {
        public int episodePuzzleID;

        /// The piece of one cell moves to the other, and what lies there comes back.
        public int cellAIndex = Numbers.INVALID_INDEX, cellBIndex = Numbers.INVALID_INDEX;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// For each reward of the episode its ID, or 0 when it was not reached just now.
        public List<int> achievedRewardIDList = [];

        /// Which piece lies in each cell now.
        public List<int> puzzlePieceIndexListInCell = [];
    }

    /// False refuses the request.
    protected abstract bool Change(PlayerRecord record, RequestParam request);

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        if (!Change(record!, own) || record!.GetEpisodePuzzleData(own.episodePuzzleID) is not { } puzzle)
            return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        var response = new ResponseParam
        {
            record = record,
            achievedRewardIDList = PuzzleRules.PayForPiecesInPlace(record, own.episodePuzzleID),
            puzzlePieceIndexListInCell = puzzle.PuzzlePieceIndexListInCell,
        };
        record.CheckRemoveEpisodePuzzleData();
        return response;
    }
}

/// A piece may have fallen into its own place unseen: then its reward is waiting.
public sealed class Protocol_EpisodePuzzleOpen : APuzzleProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EpisodePuzzleOpen;
    protected override bool Change(PlayerRecord record, RequestParam request) => true;
}

public sealed class Protocol_EpisodePuzzleMovePiece : APuzzleProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EpisodePuzzleMovePiece;
    protected override bool Change(PlayerRecord record, RequestParam request) =>
        PuzzleRules.MovePuzzlePiece(record, request.episodePuzzleID, request.cellAIndex, request.cellBIndex);
}

/// For developers: one more piece, as if it had been found on the island.
public sealed class Protocol_EpisodePuzzleMakePiece : APuzzleProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EpisodePuzzleMakePiece;
    protected override bool Change(PlayerRecord record, RequestParam request) =>
        !GameBuild.IsRelease() && record.mergeData.currentEpisodeID == request.episodePuzzleID && PuzzleRules.WinEpisodePuzzlePiece(record);
}

/// For developers: the puzzles as they are when another episode has begun.
public sealed class Protocol_EpisodePuzzleMoveToNextEpisode : APuzzleProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EpisodePuzzleMoveToNextEpisode;

    protected override bool Change(PlayerRecord record, RequestParam request)
    {
        if (GameBuild.IsRelease()) return false;
        PuzzleRules.NewEpisodePuzzleData(record, record.mergeData.currentEpisodeID, request.episodePuzzleID, true);
        return true;
    }
}

/// For developers: the puzzle begins anew.
public sealed class Protocol_EpisodePuzzleExample : APuzzleProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EpisodePuzzleExample;

    protected override bool Change(PlayerRecord record, RequestParam request)
    {
        if (GameBuild.IsRelease() || record.GetEpisodePuzzleData(request.episodePuzzleID) is not { } puzzle) return false;
        record.episodePuzzleDataList.Remove(puzzle);
        PuzzleRules.RefreshEpisodePuzzle(record, request.episodePuzzleID, false);
        return true;
    }
}

namespace Fernwick;

/// <summary>Changes the puzzle of an episode.</summary>
public abstract class APuzzleProtocol : AMergeProtocol
{
    public sealed class RequestParam : ARequestParam
    {
        public int episodePuzzleID;

        /// <summary>Cells whose contents are swapped.</summary>
        public int cellAIndex = Numbers.InvalidIndex, cellBIndex = Numbers.InvalidIndex;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>One number for each reward of the episode, in order: its ID if this request has brought the reward, otherwise 0.</summary>
        public List<int> achievedRewardIDList = [];

        /// <summary>Index of the piece in each cell.</summary>
        public List<int> puzzlePieceIndexListInCell = [];
    }

    /// <summary>Returns false to refuse the request.</summary>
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

/// <summary>Pays the rewards for pieces that have fallen into their own cells since the last visit.</summary>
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

/// <summary>For developers: adds a piece, as if it had been found on the island.</summary>
public sealed class Protocol_EpisodePuzzleMakePiece : APuzzleProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.EpisodePuzzleMakePiece;
    protected override bool Change(PlayerRecord record, RequestParam request) =>
        !GameBuild.IsRelease() && record.mergeData.currentEpisodeID == request.episodePuzzleID && PuzzleRules.WinEpisodePuzzlePiece(record);
}

/// <summary>For developers: changes the puzzles as if another episode had begun.</summary>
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

/// <summary>For developers: takes all pieces out of the puzzle.</summary>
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

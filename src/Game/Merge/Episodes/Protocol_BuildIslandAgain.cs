namespace Fernwick;

/// <summary>Begins an old island anew, for a player who has built all of them.</summary>
public sealed class Protocol_BuildIslandAgain : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.BuildIslandAgain;

    public sealed class RequestParam : ARequestParam
    {
        public int episodeID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        EpisodeRules.BuildAgain(record!, ((RequestParam)request).episodeID) ? new ResponseParam_Empty { record = record }
            : new ResponseParam_Empty { errorCode = ProtocolErrorCode.Fail };
}

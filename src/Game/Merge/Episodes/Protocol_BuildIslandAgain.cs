namespace Fernwick;

/// Whoever has built all islands begins one of them anew.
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

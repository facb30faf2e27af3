namespace Fernwick;

/// The last island is built: what is left over there becomes what it is worth.
public sealed class Protocol_TidyLastIsland : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.TidyLastIsland;

    public sealed class RequestParam : ARequestParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        EpisodeRules.TidyLastIsland(record!) ? new ResponseParam_Empty { record = record }
            : new ResponseParam_Empty { errorCode = ProtocolErrorCode.Fail };
}

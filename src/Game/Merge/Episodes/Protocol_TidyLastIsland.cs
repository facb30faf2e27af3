namespace Fernwick;

/// <summary>Pays for everything that is left on the finished last island, and clears it.</summary>
public sealed class Protocol_TidyLastIsland : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.TidyLastIsland;

    public sealed class RequestParam : ARequestParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        EpisodeRules.TidyLastIsland(record!) ? new ResponseParam_Empty { record = record }
            : new ResponseParam_Empty { errorCode = ProtocolErrorCode.Fail };
}

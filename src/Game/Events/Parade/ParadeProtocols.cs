namespace Fernwick;

/// <summary>Takes a wagon of the parade.</summary>
public sealed class Protocol_ObtainNeverEndingParade : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ObtainNeverEndingParade;

    public sealed class RequestParam : ARequestParam
    {
        public int paradeID;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) => new ResponseParam
    {
        errorCode = ParadeRules.ObtainNeverEndingParade(record!, ((RequestParam)request).paradeID), record = record,
    };
}

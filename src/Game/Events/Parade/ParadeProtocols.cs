namespace Fernwick;

/// A step of the parade of gifts and offers.
public sealed class Protocol_ObtainNeverEndingParade : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ObtainNeverEndingParade;

    public sealed class RequestParam : ARequestParam
    {
        public int neverEndingParadeID;
    }

    public sealed class ResponseParam : AResponseParam;

    /// Each step once: the next one has another ID.
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var id = ((RequestParam)request).neverEndingParadeID;
        if (id != record!.GetCurrNeverEndingParadeID()) return new ResponseParam { errorCode = ProtocolErrorCode.NeverEndingParadeFinished };
        return new ResponseParam { errorCode = ParadeRules.ObtainNeverEndingParade(record!, id, out _, out _), record = record };
    }
}

namespace Fernwick;

/// A wagon of the parade is taken.
public sealed class Protocol_ObtainNeverEndingParade : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ObtainNeverEndingParade;

    public sealed class RequestParam : ARequestParam
    {
        public int neverEndingParadeID;
    }

    public sealed class ResponseParam : AResponseParam;

    /// Each wagon once: the next one has another ID.
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var id = ((RequestParam)request).neverEndingParadeID;
        if (id != record!.GetCurrNeverEndingParadeID()) return new ResponseParam { errorCode = ProtocolErrorCode.NeverEndingParadeFinished };
        return new ResponseParam { errorCode = ParadeRules.ObtainNeverEndingParade(record!, id), record = record };
    }
}

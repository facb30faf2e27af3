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

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record) =>
        new ResponseParam { errorCode = NetworkLogic.ObtainNeverEndingParade(record!, ((RequestParam)request).neverEndingParadeID, out _, out _), serverUserData = record };
}

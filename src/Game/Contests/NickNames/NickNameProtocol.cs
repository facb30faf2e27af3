namespace Fernwick;

/// The name under which others meet the player.
public sealed class Protocol_NickName : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.NickName;

    public sealed class RequestParam : ARequestParam
    {
        public string nickName = "";
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        record!.multiPlayData.nickName = ((RequestParam)request).nickName;
        record.multiPlayData.nickNameEditCount++;
        return new ResponseParam { record = record };
    }
}

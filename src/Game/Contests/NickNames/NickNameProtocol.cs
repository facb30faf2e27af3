namespace Fernwick;

/// <summary>Changes the player's name, or the animal of the portrait. Only changes of the name are counted.</summary>
public sealed class Protocol_NickName : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.NickName;

    public sealed class RequestParam : ARequestParam
    {
        public string nickName = "";
        public int face;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, contests) = ((RequestParam)request, record!.contests);
        if (own.face > 0) contests.face = own.face;
        if (own.nickName != "") (contests.nickName, contests.nickNameEditCount) = (own.nickName, contests.nickNameEditCount + 1);
        return new ResponseParam { record = record };
    }
}

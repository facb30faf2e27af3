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

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        record!.multiPlayData.nickName = ((RequestParam)request).nickName;
        record.multiPlayData.nickNameEditCount++;
        return new ResponseParam { serverUserData = record };
    }
}

/// A lesson is over.
public sealed class Protocol_SaveTutorial : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.SaveTutorial;

    public sealed class RequestParam : ARequestParam
    {
        public int tutorialID;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var id = ((RequestParam)request).tutorialID;
        if (!record!.IsEndedTutorialID(id)) record.AddEndedTutorialID(id);
        return new ResponseParam { serverUserData = record };
    }
}

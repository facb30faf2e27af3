namespace Fernwick;

/// <summary>Brings one of tomorrow's presents today. The present moves onto the board at the player's next visit there.</summary>
public sealed class Protocol_BringIslandGift : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.BringIslandGift;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (!IslandGift.CanComeEarly(record!, now)) return new ResponseParam { record = record, errorCode = ProtocolErrorCode.Fail };
        IslandGift.BringEarly(record!);
        return new ResponseParam { record = record };
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response) =>
        Global.ChangeNotes(static notes => notes.unpackedIslandGiftDay = Calendar.Today - 1);
}

namespace Fernwick;

public sealed class Protocol_TakeOvernightPresent : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.TakeOvernightPresent;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        // The player may have taken the present at another computer while its box was opened here.
        if (OvernightPresent.Find(record!, now) is not { } row)
            return new ResponseParam { record = record, errorCode = ProtocolErrorCode.NewDataArrived };
        record!.KeepInGallery(row, row.PartCount);
        record.overnightPresentDays.Add(Calendar.LocalDayOf(now));
        return new ResponseParam { record = record };
    }
}

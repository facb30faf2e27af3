namespace Fernwick;

/// Binds the player's record to the cloud document of an account, or lets the record that is there take its place.
public sealed class Protocol_SignIn : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.SignIn;
    protected override bool CanUpdateRecord => false;

    public sealed class RequestParam : ARequestParam
    {
        public required AccountPlan plan;
        public required string documentID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// Whose record it is from now on.
        public string nextUserID = "";
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        var next = own.plan.CloudRecord ?? record!;
        own.plan.Bind(next, own.documentID);
        var nextUserID = string.IsNullOrEmpty(next.userID) ? own.userID : next.userID;
        // What was played here before stays as it is, for the time after signing out.
        if (nextUserID == own.userID)
        {
            if ((own.plan.CloudRecord is null ? own.plan.Older : record) is { } other) PurchaseRules.TakeOverPurchases(next, other, now);
            record = next;
        }
        else RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(nextUserID), next);
        return new ResponseParam { nextUserID = nextUserID, isRecordChanged = false };
    }
}

/// The record belongs to this computer alone again.
public sealed class Protocol_SignOut : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.SignOut;
    protected override bool CanUpdateRecord => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        (record!.documentID, record.signInUserIDList) = (null, []);
        return new ResponseParam { isRecordChanged = false };
    }
}

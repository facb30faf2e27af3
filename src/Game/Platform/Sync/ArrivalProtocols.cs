namespace Fernwick;

/// Works beside the play: whatever arrives holds no touch back.
public abstract class AArrivalProtocol : AProtocol
{
    public override bool Instantly => true;
    protected override bool EnableDimmer => false;
    protected override bool CanUpdateRecord => false;

    public sealed class RequestParam : ARequestParam
    {
        public required PlayerRecord arrivedData;
    }
}

/// Another computer has changed the player's record: tells which of the two is further, and takes over what was bought there or sent by the support.
public sealed class Protocol_PreCheckArrivedData : AArrivalProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PreCheckArrivedData;

    public sealed class ResponseParam : AResponseParam
    {
        public DataRefreshResult dataRefreshResult;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var arrived = ((RequestParam)request).arrivedData;
        // As it is by now.
        Refill(arrived, now);
        var response = new ResponseParam { dataRefreshResult = RecordComparison.CompareDataForRefresh(record!, arrived), canSaveRecord = false,
            isRecordChanged = false };
        if (response.dataRefreshResult == DataRefreshResult.BeOverwrittenByServer) return response;
        var isRicher = PurchaseRules.TakeOverPurchases(record!, arrived, now);
        if (arrived.csRewardData.HasReward() && record!.csRewardData.UID < arrived.csRewardData.UID)
        {
            record.csRewardData.SetUID(arrived.csRewardData.UID);
            record.csRewardData.SetData(arrived.csRewardData);
            isRicher = true;
        }
        if (isRicher) (response.record, response.canSaveRecord, response.isRecordChanged) = (record, true, true);
        return response;
    }
}

/// The other computer's record takes the place of this one's.
public sealed class Protocol_ProcessArrivedData : AArrivalProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ProcessArrivedData;

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var arrived = ((RequestParam)request).arrivedData;
        var gift = record!.csRewardData;
        if (gift.HasReward() && gift.UID > arrived.csRewardData.UID) arrived.csRewardData = gift.Clone();
        PurchaseRules.TakeOverPurchases(arrived, record, now);
        // Whoever wrote it, it belongs to the player of this computer.
        arrived.userID = request.userID;
        record = arrived;
        return new ResponseParam { isRecordChanged = false };
    }
}

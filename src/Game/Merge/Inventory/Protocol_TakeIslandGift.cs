namespace Fernwick;

/// <summary>Takes a present that waits beside a full board: a puzzle piece for the album, or a reward such as energy.</summary>
public sealed class Protocol_TakeIslandGift : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.TakeIslandGift;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public List<AAction> actionList = [];
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (waiting, response) = (record!.mergeData.mergeElementRewardInventoryData, new ResponseParam { record = record });
        if (waiting.GetFirstMergeElementRewardData() is not { } first) response.errorCode = ProtocolErrorCode.Fail;
        else if (MergeRules.UseWithoutPlace(response.actionList, record, first.ID)) waiting.mergeElementRewardDataList.Remove(first);
        else response.errorCode = ProtocolErrorCode.FullMergeBoard;
        return response;
    }
}

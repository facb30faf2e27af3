namespace Fernwick;

/// The island is built; the ship leaves for the next one.
public sealed class Protocol_GetNewMergeEpisode : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetNewMergeEpisode;

    public sealed class RequestParam : ARequestParam
    {
        /// For developers: goals that are left don't matter.
        public bool forceRefresh;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// As it was when the episode ended.
        public MergeData? oldMergeData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var old = record!.mergeData;
        var mayLeave = MainAssetCommon.CheckComplete(old) || ((RequestParam)request).forceRefresh && !Common.IsRelease();
        return mayLeave && NetworkLogic.StartNextEpisode(record)
            ? new ResponseParam { serverUserData = record, oldMergeData = old } : new ResponseParam { errorCode = ProtocolErrorCode.Fail };
    }
}

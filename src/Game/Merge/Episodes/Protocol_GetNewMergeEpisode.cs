namespace Fernwick;

/// The island is built; the ship leaves for the next one. Whoever builds an old one once more may leave it at any time.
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

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var old = record!.mergeData;
        var mayLeave = Episodes.CheckComplete(old) || record.IsBuildingAgain || ((RequestParam)request).forceRefresh && !GameBuild.IsRelease();
        return mayLeave && EpisodeRules.StartNextEpisode(record)
            ? new ResponseParam { record = record, oldMergeData = old } : new ResponseParam { errorCode = ProtocolErrorCode.Fail };
    }
}

namespace Fernwick;

/// <summary>Begins the next island. The current one must be finished, unless it is an old one that is built again.</summary>
public sealed class Protocol_GetNewMergeEpisode : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetNewMergeEpisode;

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>For developers: true to leave the current island even if it is unfinished.</summary>
        public bool forceRefresh;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>The merge board as it was at the end of the old episode.</summary>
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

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
}

namespace Fernwick;

/// There are no missions for stars. This protocol only keeps their ID in use, and always fails.
public sealed class Protocol_ClaimStarMissionReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimStarMissionReward;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        throw new NotSupportedException("There are no missions for stars.");
}

namespace Fernwick;

/// Keeps the number of the missions for stars, which no content has. Whoever asks for one hears that it failed, and nothing changes.
public sealed class Protocol_ClaimStarMissionReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimStarMissionReward;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        throw new NotSupportedException("There are no missions for stars.");
}

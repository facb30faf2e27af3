namespace Fernwick;

/// <summary>Always fails, because there are no missions for stars. Only exists so that no other protocol gets its ID.</summary>
public sealed class Protocol_ClaimStarMissionReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimStarMissionReward;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        throw new NotSupportedException("There are no missions for stars.");
}

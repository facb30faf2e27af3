namespace Fernwick;

/// <summary>Credits the coins and energy that won levels have brought, once the lobby can show how they arrive.</summary>
public sealed class Protocol_ProcessRemainingMainLevelCategoryReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ProcessRemainingMainLevelCategoryReward;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public int addedCoin, addedEnergy;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (record!.remainObtainedCoin <= 0 && record.remainObtainedEnergy <= 0) return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        var response = new ResponseParam { addedCoin = record.remainObtainedCoin, addedEnergy = record.remainObtainedEnergy,
            record = record };
        record.CreditRemaining();
        return response;
    }
}

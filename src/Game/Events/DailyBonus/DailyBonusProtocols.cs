namespace Fernwick;

public sealed class Protocol_ClaimDailyBonusReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimDailyBonusReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>Null if the bonus of this day was collected before.</summary>
        public GameRewardData? rewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        new ResponseParam { rewardData = DailyBonusRules.CheckObtainDailyBonusReward(record!, now), record = record };
}

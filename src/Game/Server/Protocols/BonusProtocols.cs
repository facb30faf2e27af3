/*
 * Answers two requests by passing the record to NetworkLogic and sending it back with the outcome.
 * The daily bonus returns its reward in the answer, while a step of the parade returns only an
 * error code beside the record.
 */
namespace Fernwick;

public sealed class Protocol_ClaimDailyBonusReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimDailyBonusReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        /// None when the day has had its bonus.
        public GameRewardData? rewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record) =>
        new ResponseParam { rewardData = NetworkLogic.CheckObtainDailyBonusReward(record!, now), serverUserData = record };
}

/// A step of the parade of gifts and offers.
public sealed class Protocol_ObtainNeverEndingParade : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ObtainNeverEndingParade;

    public sealed class RequestParam : ARequestParam
    {
        public int neverEndingParadeID;
    }

    public sealed class ResponseParam : AResponseParam;

    /// <summary>
    /// The reward and the next step are dropped here because a gift is already applied to the
    /// record, which then holds the next ID too. An unknown ID gives Fail and ID 0 gives
    /// NeverEndingParadeFinished, both with the record unchanged.
    /// </summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record) =>
        new ResponseParam { errorCode = NetworkLogic.ObtainNeverEndingParade(record!, ((RequestParam)request).neverEndingParadeID, out _, out _), serverUserData = record };
}

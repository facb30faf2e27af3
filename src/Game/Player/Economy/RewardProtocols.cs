namespace Fernwick;

/// <summary>Gives the reward with this ID.</summary>
public sealed class Protocol_GetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetReward;

    public sealed class RequestParam : ARequestParam
    {
        public int rewardID;

        /// <summary>The lesson that gives the reward. It ends now, so that it can't give the reward again.</summary>
        public int tutorialID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        if (DataManager.I.GetRewardData(own.rewardID) is not { } reward)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        record!.ApplyRewardData(reward, false);
        if (own.tutorialID != 0) record.AddEndedTutorialID(own.tutorialID);
        return new ResponseParam { rewardID = own.rewardID, record = record };
    }
}

/// <summary>Gives all waiting rewards for new versions of the game.</summary>
public sealed class Protocol_GetCustomReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetCustomReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData currentGameRewardData = new();
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var response = new ResponseParam { record = record, currentGameRewardData = CustomRewardRules.GetWaitingCustomReward(record!) };
        record!.ApplyRewardData(response.currentGameRewardData, false);
        record.customRewardData.unclaimedCustomRewardIDList.Clear();
        return response;
    }
}

/// <summary>Gives what the customer support has sent.</summary>
public sealed class Protocol_GetCSReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetCSReward;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? gameRewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (record!.csRewardData is not { } gift || !gift.HasReward()) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        var reward = gift.ToGameRewardData();
        record.ApplyRewardData(reward, false);
        gift.Clear();
        return new ResponseParam { gameRewardData = reward, record = record };
    }
}

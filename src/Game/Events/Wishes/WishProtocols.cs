namespace Fernwick;

/// The reward of the day's quest.
public sealed class Protocol_ClaimSingleQuest : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimSingleQuest;

    public sealed class RequestParam : ARequestParam
    {
        public uint missionUID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? rewardData;

        /// None when the next one comes tomorrow.
        public PlayerRecord.MissionData? newWish;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (record!.wish is not { UID: not 0 } wish || wish.UID != ((RequestParam)request).missionUID)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundMission };
        if (wish.isRewarded) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission };
        if (!wish.IsAchieved()) return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughMissionGoal };
        var reward = record.PayReward(DataManager.I.GetMissionData(wish.ID)?.rewardID ?? 0);
        wish.isRewarded = true;
        return new ResponseParam { rewardData = reward, newWish = WishRules.CheckRefreshSingleQuest(record, now), record = record };
    }
}

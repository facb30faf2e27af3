namespace Fernwick;

/// <summary>Pays the reward of the wish.</summary>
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

        /// <summary>Null if the next wish comes tomorrow.</summary>
        public PlayerRecord.MissionData? newWish;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (record!.wish is not { UID: not 0 } wish || wish.UID != ((RequestParam)request).missionUID)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundMission };
        if (wish.isRewarded) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission };
        if (!wish.IsAchieved()) return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughMissionGoal };
        var row = DataManager.I.GetMissionData(wish.ID);
        var reward = record.PayReward(row?.rewardID ?? 0);
        wish.isRewarded = true;
        // The thanks on the scroll count as a letter of the visitor, so their next letter gets the next number and continues the story.
        if (row?.SenderID is { Length: > 0 } visitor) record.NumberLetter(visitor);
        return new ResponseParam { rewardData = reward, newWish = WishRules.CheckRefreshSingleQuest(record, now), record = record };
    }
}

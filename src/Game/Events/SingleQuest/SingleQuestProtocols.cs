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
        public PlayerRecord.MissionData? newSingleQuest;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (record!.singleQuest is not { UID: not 0 } quest || quest.UID != ((RequestParam)request).missionUID)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundMission };
        if (quest.isRewarded) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission };
        if (!quest.IsAchieved()) return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughMissionGoal };
        var reward = record.PayReward(DataManager.I.GetMissionData(quest.ID)?.rewardID ?? 0);
        quest.isRewarded = true;
        return new ResponseParam { rewardData = reward, newSingleQuest = QuestRules.CheckRefreshSingleQuest(record, now), record = record };
    }
}

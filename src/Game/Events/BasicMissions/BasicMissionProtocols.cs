namespace Fernwick;

/// <summary>Pays the reward of the current mission. Progress that is left over counts for the next mission, if both ask for the same thing. If that
/// finishes the next mission, its reward is paid as well, and so on.</summary>
public sealed class Protocol_BasicMissionGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.BasicMissionGetReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>For each paid mission: the value of `currentSequence` after the payment, and the type of the mission.</summary>
        public List<(int sequence, MissionType missionType)> sequenceInfoList = [];
        public bool isLast;
        public GameRewardData? currentGameRewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (chain, response) = (record!.basicMissionData, new ResponseParam { record = record });
        var missions = DataManager.I.GetBasicMissionData(chain.ID) is { } row
            ? BasicMissionRules.GetMissionsOfChain(row, chain.currentMissionData) : [];
        if (chain.currentMissionData is not { } mission || chain.currentSequence < 0 || chain.currentSequence >= missions.Count)
        {
            response.errorCode = ProtocolErrorCode.NotFoundMission;
            return response;
        }
        if (mission.isRewarded) return response;
        if (!mission.IsAchieved())
        {
            response.errorCode = ProtocolErrorCode.NotEnoughMissionGoal;
            return response;
        }
        response.currentGameRewardData = new();
        if (chain.currentSequence == missions.Count - 1)
        {
            (mission.isRewarded, response.isLast) = (true, true);
            Pay(record, missions[^1], chain.currentSequence, response);
        }
        else Proceed(record, chain, mission, missions, response);
        return response;
    }

    static void Proceed(PlayerRecord record, PlayerRecord.BasicMissionData chain, PlayerRecord.MissionData mission, List<MissionData> missions,
        ResponseParam response)
    {
        var (sequence, rest, isAchieved) = (chain.currentSequence, chain.remainingProgress, true);
        while (isAchieved && sequence < missions.Count - 1)
        {
            Pay(record, missions[sequence], ++sequence, response);
            if (missions[sequence].missionTypeID != missions[sequence - 1].missionTypeID) rest = chain.remainingProgress = 0;
            isAchieved = rest >= missions[sequence].missionGoalCount;
            if (isAchieved) rest -= missions[sequence].missionGoalCount;
        }
        var next = missions[sequence];
        (mission.progress, chain.remainingProgress) = isAchieved
            ? (next.missionGoalCount, chain.remainingProgress - next.missionGoalCount) : (rest, 0);
        (mission.isAchieved, mission.ID, mission.UID) = (isAchieved, next.ID, record.GenerateNextMissionUID());
        chain.currentSequence = sequence;
    }

    static void Pay(PlayerRecord record, MissionData mission, int sequence, ResponseParam response)
    {
        var sender = DataManager.I.GetBasicMissionData(record.basicMissionData.ID)?.titleID ?? "";
        if (record.PayReward(mission.rewardID, sender) is { } reward) response.currentGameRewardData!.Combine(reward);
        response.sequenceInfoList.Add((sequence, mission.GetMissionTypeData()?.missionType ?? MissionType.None));
    }
}

public sealed class Protocol_CheckRefreshBasicMission : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.CheckRefreshBasicMission;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam(FairMoment moment) : AResponseParam
    {
        internal FairMoment Moment => moment;
        public bool isRefresh;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var moment = new FairMoment(now, record!.level);
        return new ResponseParam(moment) { isRefresh = BasicMissionRules.CheckRefreshBasicMission(record, moment) is not null, record = record };
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response) => ((ResponseParam)response).Moment.Keep();
}

namespace Fernwick;

/// Events of a season: a row of missions with a grand prize, or frames to collect.
public abstract class ASeasonProtocol : AProtocol
{
    public class RequestParam : ARequestParam
    {
        public int contentsEventID;
        public long startTimeTick;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? rewardData;

        /// A frame was free. Others are paid at the store.
        public bool isFreeItem;
    }

    protected sealed override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, response) = ((RequestParam)request, new ResponseParam { record = record });
        response.errorCode = DataManager.I.GetContentsEventData(own.contentsEventID) is { } row
            ? Change(own, row, record!, response, now) : ProtocolErrorCode.Fail;
        return response;
    }

    protected abstract ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now);

    protected static void Pay(PlayerRecord record, int rewardID, ResponseParam response) =>
        record.ApplyRewardData(response.rewardData = DataManager.I.GetRewardData(rewardID), false);
}

/// Begins an event, or a new run of it. Frames stay.
public sealed class Protocol_ContentEventStart : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.StartContentEvent;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        var contentEvent = record.CreateContentEventData(row.ID, row.contentsType, own.startTimeTick);
        contentEvent.isFinalRewarded = false;
        if (row.IsFrameDeal) return ProtocolErrorCode.Success;
        contentEvent.missionDataList = SeasonRules.RefreshContentEventQuest(record, now, row.eventSequenceID);
        contentEvent.prevMissionData = contentEvent.missionDataList.FirstOrDefault()?.Clone();
        return ProtocolErrorCode.Success;
    }
}

/// The player sees how far the mission has come: the next time, the gauge moves on from there.
public sealed class Protocol_ContentEventUpdate : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.UpdateContentEvent;

    public new sealed class RequestParam : ASeasonProtocol.RequestParam
    {
        /// For developers: so much more progress. At 0 only the very last step of the event is left.
        public bool isCheat;
        public int cheatCount;
    }

    protected override ProtocolErrorCode Change(ASeasonProtocol.RequestParam own, ContentsEventData row, PlayerRecord record,
        ResponseParam response, DateTime now)
    {
        if (record.GetContentEventData(row.ID) is not { } contentEvent) return ProtocolErrorCode.Fail;
        if (own is RequestParam { isCheat: true, cheatCount: var count }) return Cheat(contentEvent, count);
        contentEvent.prevMissionData = contentEvent.GetCurrentMissionData()?.Clone();
        return ProtocolErrorCode.Success;
    }

    static ProtocolErrorCode Cheat(PlayerRecord.ContentEventData contentEvent, int count)
    {
        if (GameBuild.IsRelease() || contentEvent.GetCurrentMissionData() is not { } mission) return ProtocolErrorCode.Fail;
        if (count > 0) SetProgress(mission, mission.progress + count);
        else foreach (var other in contentEvent.missionDataList)
            SetProgress(other, GoalOf(other) - (other == contentEvent.missionDataList[^1] ? 1 : 0));
        return ProtocolErrorCode.Success;
    }

    static void SetProgress(PlayerRecord.MissionData mission, int progress) =>
        (mission.progress, mission.isAchieved) = (progress, progress >= GoalOf(mission));

    static int GoalOf(PlayerRecord.MissionData mission) => DataManager.I.GetMissionData(mission.ID)?.missionGoalCount ?? 0;
}

/// The reward of the current mission. The next one follows.
public sealed class Protocol_ContentEventGetReward : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetRewardContentEvent;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        if (record.GetContentEventData(row.ID) is not { } contentEvent || contentEvent.GetCurrentMissionData() is not { } mission)
            return ProtocolErrorCode.NotFoundMission;
        if (mission.isRewarded) return ProtocolErrorCode.Success;
        if (!mission.IsAchieved()) return ProtocolErrorCode.NotEnoughMissionGoal;
        mission.isRewarded = true;
        Pay(record, DataManager.I.GetMissionData(mission.ID)?.rewardID ?? 0, response);
        contentEvent.prevMissionData = mission.Clone();
        if (contentEvent.IsLastMission()) return ProtocolErrorCode.Success;
        contentEvent.currentSequence++;
        contentEvent.prevMissionData = contentEvent.GetCurrentMissionData()?.Clone();
        if (contentEvent.prevMissionData is not null) contentEvent.prevMissionData.progress = 0;
        return ProtocolErrorCode.Success;
    }
}

/// The grand prize, once for each run.
public sealed class Protocol_ContentEventGetFinalReward : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetFinalRewardContentEvent;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        if (record.GetContentEventData(row.ID) is not { } contentEvent) return ProtocolErrorCode.Fail;
        if (contentEvent.isFinalRewarded) return ProtocolErrorCode.AlreadyRewardedMission;
        if (!contentEvent.IsAchieved()) return ProtocolErrorCode.NotEnoughMissionGoal;
        contentEvent.isFinalRewarded = true;
        if (contentEvent.GetCurrentSequenceData() is { finalRewardID: >= 1 } sequence) Pay(record, sequence.finalRewardID, response);
        else Log.Error("Protocol", "[ContentEvent]Invalid Sequence Data");
        return ProtocolErrorCode.Success;
    }
}

/// A frame that costs nothing.
public sealed class Protocol_ContentEventPurchase : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseContentEvent;

    public new sealed class RequestParam : ASeasonProtocol.RequestParam
    {
        public int order;
    }

    protected override ProtocolErrorCode Change(ASeasonProtocol.RequestParam own, ContentsEventData row, PlayerRecord record,
        ResponseParam response, DateTime now)
    {
        var order = ((RequestParam)own).order;
        if (record.HasFrameDeal(row.ID, row.contentsType, order) || record.GetContentEventData(row.ID) is not { } contentEvent)
            return ProtocolErrorCode.Fail;
        if (DataManager.I.GetContentEventFrameDealData(row.frameDealID, order) is not { } frame) return ProtocolErrorCode.Fail;
        if (contentEvent.currentObjectiveCount < frame.winCount) return ProtocolErrorCode.NotEnoughMissionGoal;
        if (!frame.IsFreeItem) return ProtocolErrorCode.Success;
        contentEvent.frameDealOrderList.Add(order);
        response.isFreeItem = true;
        Pay(record, frame.rewardID, response);
        return ProtocolErrorCode.Success;
    }
}

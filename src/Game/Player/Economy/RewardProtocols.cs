namespace Fernwick;

/// One reward, by its number.
public sealed class Protocol_GetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetReward;

    public sealed class RequestParam : ARequestParam
    {
        public int rewardID;

        /// The lesson that gives it: it is over then, and can't give it again.
        public int tutorialID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var own = (RequestParam)request;
        if (DataManager.I.GetRewardData(own.rewardID) is not { } reward)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        record!.ApplyRewardData(reward, false);
        if (own.tutorialID != 0) record.AddEndedTutorialID(own.tutorialID);
        return new ResponseParam { rewardID = own.rewardID, serverUserData = record };
    }
}

/// All presents for new versions at once.
public sealed class Protocol_GetCustomReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetCustomReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData currentGameRewardData = new();
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var response = new ResponseParam { serverUserData = record, currentGameRewardData = NetworkLogic.GetWaitingCustomReward(record!) };
        record!.ApplyRewardData(response.currentGameRewardData, false);
        record.customRewardData.unclaimedCustomRewardIDList.Clear();
        return response;
    }
}

/// The gift of the customer support.
public sealed class Protocol_GetCSReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetCSReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? gameRewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        if (record!.csRewardData is not { } gift || !gift.HasReward()) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        var reward = gift.ToGameRewardData();
        record.ApplyRewardData(reward, false);
        gift.Clear();
        return new ResponseParam { gameRewardData = reward, serverUserData = record };
    }
}

/// Thanks for watching a video.
public sealed class Protocol_RewardVideo : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RewardVideo;

    public sealed class RequestParam : ARequestParam
    {
        public RewardVideoType rewardType;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? rewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var type = ((RequestParam)request).rewardType;
        var response = new ResponseParam { serverUserData = record };
        if (type == RewardVideoType.LobbyAdReward && CheckLobbyVideo(record!, now) is var refusal and not ProtocolErrorCode.Success)
        {
            response.errorCode = refusal;
            return response;
        }
        if (DataManager.I.GetRewardData(ChooseRandomReward(type)) is not { } reward)
        {
            response.errorCode = ProtocolErrorCode.NotFoundRewardData;
            return response;
        }
        if (type == RewardVideoType.LobbyAdReward) record!.lastObtainedLobbyAdRewardTimeTicks = now.Ticks;
        if (type == RewardVideoType.PreBooster && record!.NotEnoughLife(now.Ticks))
        {
            Log.Info("Protocol", "Receive 1 Heart by video(preplay or levelfail)");
            record.AddLife_Rewarded(1);
        }
        record!.ApplyRewardData(reward, false);
        response.rewardData = reward;
        return response;
    }

    static ProtocolErrorCode CheckLobbyVideo(ServerUserData record, DateTime now)
    {
        if (!record.IsOpenContents(ContentsOpenType.LobbyAdReward)) return ProtocolErrorCode.NotOpenedContents;
        var minutes = new TimeSpan(now.Ticks - record.lastObtainedLobbyAdRewardTimeTicks).TotalMinutes;
        return minutes < ConstDataManager.I.Data.lobbyAdRewardCooltime ? ProtocolErrorCode.RefreshCooltime : ProtocolErrorCode.Success;
    }

    /// By weight; where nothing weighs anything, the first. 0 without rewards.
    static int ChooseRandomReward(RewardVideoType type)
    {
        var rows = DataManager.I.GetAllVideoDataList(type);
        if (rows.Count == 0) return 0;
        var index = type == RewardVideoType.LivesMore ? 0 : NetworkLogic.DrawByWeight([.. rows.Select(static row => row.prob)]);
        return rows[Math.Max(index, 0)].rewardID;
    }
}

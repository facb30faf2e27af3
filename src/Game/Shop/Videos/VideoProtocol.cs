namespace Fernwick;

/// <summary>Gives the reward for watching a video.</summary>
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

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var type = ((RequestParam)request).rewardType;
        var response = new ResponseParam { record = record };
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
        if (type == RewardVideoType.LobbyAdReward) record!.lastObtainedLobbyAdRewardTicks = now.Ticks;
        if (type == RewardVideoType.PreBooster && LevelFare.Life.NotEnough(record!, now.Ticks))
        {
            Log.Info("Protocol", "Receive 1 Heart by video(preplay or levelfail)");
            LevelFare.Life.Add(record!, 1);
        }
        record!.ApplyRewardData(reward, false);
        response.rewardData = reward;
        return response;
    }

    static ProtocolErrorCode CheckLobbyVideo(PlayerRecord record, DateTime now)
    {
        if (!record.IsOpenContents(ContentsOpenType.LobbyAdReward)) return ProtocolErrorCode.NotOpenedContents;
        var minutes = new TimeSpan(now.Ticks - record.lastObtainedLobbyAdRewardTicks).TotalMinutes;
        return minutes < ConstDataManager.I.Data.lobbyAdRewardCooltime ? ProtocolErrorCode.RefreshCooltime : ProtocolErrorCode.Success;
    }

    /// <summary>Returns the ID of a reward, drawn by weight; 0 if there is none.
    /// A video for lives always brings the first reward of the table.</summary>
    static int ChooseRandomReward(RewardVideoType type)
    {
        var rows = DataManager.I.GetAllVideoDataList(type);
        if (rows.Count == 0) return 0;
        var index = type == RewardVideoType.LivesMore ? 0 : Numbers.DrawByWeight([.. rows.Select(static row => row.prob)]);
        return rows[Math.Max(index, 0)].rewardID;
    }
}

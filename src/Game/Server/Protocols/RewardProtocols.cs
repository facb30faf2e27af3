/*
 * Four requests that add rewards to the player's record and return it: one by ID, the waiting
 * presents of new versions, the gift of the support, and the reward for a video. Each finds its
 * reward first and then calls ApplyRewardData on the stored record. What marks a reward as taken,
 * be it an emptied list or a noted time, is changed in the same call, so the same request doesn't
 * pay out again at once. Protocol_GetReward has no such mark and gives its reward on each call.
 */
namespace Fernwick;

/// One reward by its ID.
public sealed class Protocol_GetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetReward;

    public sealed class RequestParam : ARequestParam
    {
        public int rewardID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;
        public ServerUserData? serverUserData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var rewardID = ((RequestParam)request).rewardID;
        // An unknown ID is refused before the record is touched.
        if (DataManager.I.GetRewardData(rewardID) is not { } reward) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        record!.ApplyRewardData(reward, false);
        return new ResponseParam { rewardID = rewardID, serverUserData = record };
    }
}

/// All presents of new versions that wait for the player, as one.
public sealed class Protocol_GetCustomReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetCustomReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public ServerUserData? serverUserData;
        public GameRewardData currentGameRewardData = new();
    }

    /// <summary>
    /// Merges the rewards of all waiting IDs into one and applies that once. With nothing waiting,
    /// the answer is a success with an empty reward.
    /// </summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var response = new ResponseParam { serverUserData = record };
        var waiting = record!.customRewardData.unclaimedCustomRewardIDList;
        // The query reads the waiting list while the loop runs, so the list may be cleared only
        // afterwards. IDs without a row add nothing.
        foreach (var rewardID in waiting.SelectMany(static id => DataManager.I.GetCustomRewardData(id)?.rewardIDs ?? []))
            if (DataManager.I.GetRewardData(rewardID) is { } reward) response.currentGameRewardData.Combine(reward);
        record.ApplyRewardData(response.currentGameRewardData, false);
        waiting.Clear();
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
        public ServerUserData? serverUserData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        if (!record!.csRewardData.HasReward()) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        // Must be built before Clear empties the data it is made from.
        var reward = record.csRewardData.ToGameRewardData();
        record.ApplyRewardData(reward, false);
        record.csRewardData.Clear();
        return new ResponseParam { gameRewardData = reward, serverUserData = record };
    }
}

/// The player has watched a video to the end.
public sealed class Protocol_RewardVideo : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RewardVideo;

    public sealed class RequestParam : ARequestParam
    {
        /// A RewardVideoType.
        public int rewardType;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? rewardData;
        public ServerUserData? serverUserData;
    }

    /// <summary>
    /// Checks whether the lobby ad is allowed, picks a reward row, and changes the record only once
    /// a reward is found. Refusals still carry the record in the response.
    /// </summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var type = (RewardVideoType)((RequestParam)request).rewardType;
        var response = new ResponseParam { serverUserData = record };
        if (type == RewardVideoType.LobbyAdReward)
        {
            // With a cooldown of 30, a call after 29.5 minutes is refused and one after exactly 30
            // passes. Other video types skip both checks.
            if (!record!.IsOpenContents(ContentsOpenType.LobbyAdReward)) response.errorCode = ProtocolErrorCode.NotOpenedContents;
            else if ((now - GameTimeManager.At(record.lastObtainedLobbyAdRewardTimeTicks)).TotalMinutes < ConstDataManager.I.Data.lobbyAdRewardCooltime) response.errorCode = ProtocolErrorCode.RefreshCooltime;
            if (response.errorCode != ProtocolErrorCode.Success) return response;
        }
        var rows = DataManager.I.GetAllVideoDataList(type);
        // Pre-play boosters and the lobby ad draw by weight, other types take their first row. The
        // empty case is caught here, because ChooseRandomReward needs at least one row.
        response.rewardData = rows.Count == 0 ? null : DataManager.I.GetRewardData(type is RewardVideoType.PreBooster or RewardVideoType.LobbyAdReward ? ChooseRandomReward(rows) : rows[0].rewardID);
        if (response.rewardData is null)
        {
            response.errorCode = ProtocolErrorCode.NotFoundRewardData;
            return response;
        }
        // Noted only after the reward was found, so a failed lookup doesn't start the cooldown.
        if (type == RewardVideoType.LobbyAdReward) record!.lastObtainedLobbyAdRewardTimeTicks = now.Ticks;
        // Boosters are of no use to who can't play.
        if (type == RewardVideoType.PreBooster && record!.NotEnoughLife(now.Ticks)) record.AddLife_Rewarded(1);
        record!.ApplyRewardData(response.rewardData, false);
        return response;
    }

    /// Where nothing weighs anything, the first.
    static int ChooseRandomReward(List<RewardVideoData> rows) => rows[Math.Max(0, NetworkLogic.DrawByWeight([.. rows.Select(static row => row.prob)]))].rewardID;
}

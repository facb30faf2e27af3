namespace Fernwick;

/// <summary>Gives more moves when the last one is used up, for coins or for a video.</summary>
public sealed class Protocol_ContinueInGame : AProtocol
{
    /// <summary>Index of the last continue with a price of its own. All further ones cost the same.</summary>
    public const int ContinueCountMax = 4;

    public override ProtocolID ProtocolID => ProtocolID.ContinueInGame;
    protected override string ItemName(ARequestParam request) => $"{VirtualItemName.Continue}";

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>Videos that were watched for these moves. If there are any, the moves cost no coins.</summary>
        public int rewardVideoCount;
        public int continueCount;

        /// <summary>True if the player has paid for these moves before, and the game was killed before they came.</summary>
        public bool isPaid;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int consumed;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        var response = new ResponseParam { record = record };
        if (own.rewardVideoCount > 0 || own.isPaid) return response;
        var countID = Math.Clamp(own.continueCount, 0, ContinueCountMax);
        if (DataManager.I.FindContinueData(countID, 0) is not { } row)
            return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        var price = record!.GetPriceOf(row);
        if (record.NotEnoughCoin(price)) return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughGold };
        if (price > 0) record.ConsumeCoin(price);
        record.isNextContinueFree = false;
        response.consumed = price;
        return response;
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response)
    {
        var level = LevelNotes.LoadBegunLevel();
        level.paidContinues = ((RequestParam)request).continueCount + 1;
        level.paidCoins += ((ResponseParam)response).consumed;
        LevelNotes.SaveBegunLevel(level);
    }
}

/// <summary>Gives the extra reward of a milestone, such as level 100, once.</summary>
public sealed class Protocol_GetLevelMilestoneReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetLevelMilestoneReward;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var milestone = record!.level - 1;
        if (DataManager.I.GetLevelMilestoneRewardData(milestone) is not { } row)
            return new ResponseParam { errorCode = ProtocolErrorCode.InvalidLevel };
        if (record.lastRewardedLevelMilestone == milestone) return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        if (DataManager.I.GetRewardData(row.rewardID) is not { } reward)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        record.ApplyRewardData(reward, false);
        record.lastRewardedLevelMilestone = milestone;
        // The card of each level shows the next milestone's reward from now on, so choose its contents already.
        record.LayOutPrizes(DataManager.I.GetDatas<LevelMilestoneRewardData>()
            .Where(next => next.ID > milestone).OrderBy(static next => next.ID).Take(1).Select(static next => next.rewardID));
        return new ResponseParam { rewardID = row.rewardID, record = record };
    }
}

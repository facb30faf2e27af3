namespace Fernwick;

/// <summary>Base of the protocols for events of a season.</summary>
public abstract class ASeasonProtocol : AProtocol
{
    public class RequestParam : ARequestParam
    {
        public int seasonID;
        public long startTicks;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? rewardData;

        /// <summary>True if the part is now open without money. If it is false, the store has to be paid first.</summary>
        public bool isFreeItem;
    }

    protected sealed override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, response) = ((RequestParam)request, new ResponseParam { record = record });
        response.errorCode = DataManager.I.GetContentsEventData(own.seasonID) is { } row
            ? Change(own, row, record!, response, now) : ProtocolErrorCode.Fail;
        return response;
    }

    protected abstract ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now);

    protected static void Pay(PlayerRecord record, int rewardID, ResponseParam response) =>
        record.ApplyRewardData(response.rewardData = DataManager.I.GetRewardData(rewardID), false);
}

/// <summary>Begins an event, or a new run of it. The open parts of a picture stay.</summary>
public sealed class Protocol_StartContentEvent : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.StartContentEvent;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        if (EncoreRules.Find(record, now) == row)
        {
            if (!EncoreRules.IsUnderWay(record, row, now)) EncoreRules.Begin(record, row, now);
            return ProtocolErrorCode.Success;
        }
        var waiting = SeasonRules.FindWaitingPrizes(record, now);
        var seasonData = record.CreateContentEventData(row.ID, row.contentsType, own.startTicks);
        seasonData.isFinalRewarded = false;
        if (row.IsFrameDeal)
        {
            seasonData.frameDealID = SeasonRules.ChooseFrames(row, Pace.GetUsualPace(record) * SeasonRules.GetPartLeft(row, now));
            LayOut(SeasonRules.GetFrames(row, seasonData).Select(static frame => frame.rewardID));
            return ProtocolErrorCode.Success;
        }
        seasonData.missionDataList = SeasonRules.RefreshContentEventQuest(record, now, row);
        seasonData.prevMissionData = seasonData.missionDataList.FirstOrDefault()?.Clone();
        LayOut(seasonData.missionDataList.Select(static mission => mission.GetRow()?.rewardID ?? 0));
        return ProtocolErrorCode.Success;

        // Settles the contents of the rewards (`LayOutPrizes`), except for rewards that still wait in another event: several events share the same
        // rewards. Does nothing for an event that is over, because a running event may already show the same rewards.
        void LayOut(IEnumerable<int> prizes)
        {
            if (!row.IsOver(now)) record.LayOutPrizes(prizes.Except(waiting));
        }
    }
}

/// <summary>Notes the progress that the player has seen. The next time, the gauge moves on from there.</summary>
public sealed class Protocol_UpdateContentEvent : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.UpdateContentEvent;

    public new sealed class RequestParam : ASeasonProtocol.RequestParam
    {
        /// <summary>For developers. `cheatCount`: progress to add; 0 finishes all but the very last step of the event.</summary>
        public bool isCheat;
        public int cheatCount;
    }

    protected override ProtocolErrorCode Change(ASeasonProtocol.RequestParam own, ContentsEventData row, PlayerRecord record,
        ResponseParam response, DateTime now)
    {
        if (record.GetContentEventData(row.ID) is not { } seasonData) return ProtocolErrorCode.Fail;
        if (own is RequestParam { isCheat: true, cheatCount: var count }) return Cheat(seasonData, count);
        seasonData.prevMissionData = seasonData.GetCurrentMissionData()?.Clone();
        return ProtocolErrorCode.Success;
    }

    static ProtocolErrorCode Cheat(PlayerRecord.SeasonData seasonData, int count)
    {
        if (GameBuild.IsRelease() || seasonData.GetCurrentMissionData() is not { } mission) return ProtocolErrorCode.Fail;
        if (count > 0) SetProgress(mission, mission.progress + count);
        else foreach (var other in seasonData.missionDataList)
            SetProgress(other, GoalOf(other) - (other == seasonData.missionDataList[^1] ? 1 : 0));
        return ProtocolErrorCode.Success;
    }

    static void SetProgress(PlayerRecord.MissionData mission, int progress) =>
        (mission.progress, mission.isAchieved) = (progress, progress >= GoalOf(mission));

    static int GoalOf(PlayerRecord.MissionData mission) => mission.GetRow()?.missionGoalCount ?? 0;
}

/// <summary>Pays the reward of the current mission, and goes on to the next one.</summary>
public sealed class Protocol_GetRewardContentEvent : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetRewardContentEvent;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        if (record.GetContentEventData(row.ID) is not { } seasonData || seasonData.GetCurrentMissionData() is not { } mission)
            return ProtocolErrorCode.NotFoundMission;
        if (mission.isRewarded) return ProtocolErrorCode.Success;
        if (!mission.IsAchieved()) return ProtocolErrorCode.NotEnoughMissionGoal;
        mission.isRewarded = true;
        record.KeepInGallery(row, seasonData.currentSequence);
        Pay(record, DataManager.I.GetMissionData(mission.ID)?.rewardID ?? 0, response);
        seasonData.prevMissionData = mission.Clone();
        if (seasonData.IsLastMission()) return ProtocolErrorCode.Success;
        seasonData.currentSequence++;
        seasonData.prevMissionData = seasonData.GetCurrentMissionData()?.Clone();
        if (seasonData.prevMissionData is not null) seasonData.prevMissionData.progress = 0;
        return ProtocolErrorCode.Success;
    }
}

/// <summary>Pays the grand prize, once for each run.</summary>
public sealed class Protocol_GetFinalRewardContentEvent : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetFinalRewardContentEvent;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        if (record.GetContentEventData(row.ID) is not { } seasonData) return ProtocolErrorCode.Fail;
        if (seasonData.isFinalRewarded) return ProtocolErrorCode.AlreadyRewardedMission;
        if (!seasonData.IsAchieved()) return ProtocolErrorCode.NotEnoughMissionGoal;
        seasonData.isFinalRewarded = true;
        if (seasonData.GetCurrentSequenceData() is { finalRewardID: >= 1 } sequence) Pay(record, sequence.finalRewardID, response);
        else Log.Error("Protocol", "[ContentEvent]Invalid Sequence Data");
        return ProtocolErrorCode.Success;
    }
}

/// <summary>Unwraps or buys one thing in the gallery: a part of a picture, the next part of a decoration, or a small thing. Levels pay for a picture
/// while its event or its encore runs, coins for everything else.</summary>
public sealed class Protocol_PurchaseContentEvent : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseContentEvent;

    public new sealed class RequestParam : ASeasonProtocol.RequestParam
    {
        /// <summary>Number of the part in its picture.</summary>
        public int order;
    }

    protected override ProtocolErrorCode Change(ASeasonProtocol.RequestParam own, ContentsEventData row, PlayerRecord record,
        ResponseParam response, DateTime now)
    {
        var (order, seasonData) = (((RequestParam)own).order, record.GetContentEventData(row.ID));
        if (row.IsSmall) return BuySmallThing(row, record, now);
        if (row.IsDecoration) return BuyDecorationPart(seasonData, row, record, now);
        if (record.encore is { } encore && (encore.ID, encore.startTicks) == (row.ID, own.startTicks))
            return UnwrapEncorePart(encore, order, row, record, response);
        if (SeasonRules.GetFrames(row, seasonData).Find(frame => frame.order == order) is not { } part
            || SeasonRules.IsOpen(record, row, order, now)) return ProtocolErrorCode.Fail;
        var forSale = SeasonSales.FindForSale(record, row, now);
        return forSale.Contains(part) ? BuyPicturePart(part, forSale, row, record, response)
            : UnwrapPicturePart(part, seasonData, row, record, response);
    }

    /// <summary>Buys a part of a picture whose event is over. Parts are sold in their order.</summary>
    static ProtocolErrorCode BuyPicturePart(ContentsEventFrameDealData part, List<ContentsEventFrameDealData> forSale, ContentsEventData row,
        PlayerRecord record, ResponseParam response)
    {
        if (part != forSale[0]) return ProtocolErrorCode.Fail;
        if (record.NotEnoughCoin(row.PartPrice)) return ProtocolErrorCode.NotEnoughGold;
        record.ConsumeCoin(row.PartPrice);
        return OpenPicturePart(part, row, record, response);
    }

    /// <summary>Unwraps a part that levels were won for. A part that costs money stays closed: `isFreeItem` is false then.</summary>
    static ProtocolErrorCode UnwrapPicturePart(ContentsEventFrameDealData part, PlayerRecord.SeasonData? seasonData, ContentsEventData row,
        PlayerRecord record, ResponseParam response)
    {
        if (seasonData is null) return ProtocolErrorCode.Fail;
        if (seasonData.currentObjectiveCount < part.winCount) return ProtocolErrorCode.NotEnoughMissionGoal;
        return part.IsFreeItem ? OpenPicturePart(part, row, record, response) : ProtocolErrorCode.Success;
    }

    static ProtocolErrorCode OpenPicturePart(ContentsEventFrameDealData part, ContentsEventData row, PlayerRecord record, ResponseParam response)
    {
        record.OpenFrame(row, part.order);
        response.isFreeItem = true;
        Pay(record, part.rewardID, response);
        return ProtocolErrorCode.Success;
    }

    /// <summary>Unwraps a part of a picture that is back for an encore. The gallery may have the part already.</summary>
    static ProtocolErrorCode UnwrapEncorePart(PlayerRecord.SeasonData encore, int order, ContentsEventData row, PlayerRecord record,
        ResponseParam response)
    {
        if (EncoreRules.FindWrapped(encore).Find(frame => frame.order == order) is not { } frame) return ProtocolErrorCode.Fail;
        if (encore.currentObjectiveCount < frame.winCount) return ProtocolErrorCode.NotEnoughMissionGoal;
        encore.frameOrderList.Add(order);
        if (!record.HasInGallery(row, order)) record.KeepInGallery(row, order);
        response.isFreeItem = true;
        Pay(record, frame.rewardID, response);
        return ProtocolErrorCode.Success;
    }

    /// <summary>Buys a small thing, which is shown at the fair at once.</summary>
    static ProtocolErrorCode BuySmallThing(ContentsEventData row, PlayerRecord record, DateTime now)
    {
        if (SeasonSales.CountForSale(record, row, now) == 0) return ProtocolErrorCode.Fail;
        if (record.NotEnoughCoin(row.coinPrice)) return ProtocolErrorCode.NotEnoughGold;
        record.ConsumeCoin(row.coinPrice);
        record.KeepInGallery(row, row.PartCount);
        return ProtocolErrorCode.Success;
    }

    /// <summary>Buys the next part of a decoration: finishes its mission, whose reward can then be collected. The missions before it also count as
    /// done, since their parts may be from another year.</summary>
    static ProtocolErrorCode BuyDecorationPart(PlayerRecord.SeasonData? seasonData, ContentsEventData row, PlayerRecord record, DateTime now)
    {
        var (price, missing) = (ConstDataManager.I.Data.galleryPartCoinPrice, SeasonSales.CountForSale(record, row, now));
        if (missing == 0 || seasonData is null || seasonData.missionDataList.Count < missing) return ProtocolErrorCode.Fail;
        if (record.NotEnoughCoin(price)) return ProtocolErrorCode.NotEnoughGold;
        record.ConsumeCoin(price);
        seasonData.currentSequence = seasonData.missionDataList.Count - missing + 1;
        foreach (var mission in seasonData.missionDataList.Take(seasonData.currentSequence))
            (mission.progress, mission.isRewarded) = (mission.GetRow()?.missionGoalCount ?? 0, true);
        seasonData.GetCurrentMissionData()!.isRewarded = false;
        return ProtocolErrorCode.Success;
    }
}

/// <summary>Puts something finished up at the fair, if necessary in place of another.</summary>
public sealed class Protocol_PutUpContentEvent : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PutUpContentEvent;

    public new sealed class RequestParam : ASeasonProtocol.RequestParam
    {
        /// <summary>ID of the thing that makes room; 0 if a place is free.</summary>
        public int insteadOfID;
    }

    protected override ProtocolErrorCode Change(ASeasonProtocol.RequestParam own, ContentsEventData row, PlayerRecord record,
        ResponseParam response, DateTime now)
    {
        FairPlaces.PutUp(record, row, ((RequestParam)own).insteadOfID, isChosen: true);
        return ProtocolErrorCode.Success;
    }
}

/// <summary>Removes something from its place at the fair. The gallery keeps it.</summary>
public sealed class Protocol_PutAwayContentEvent : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PutAwayContentEvent;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        FairPlaces.PutAway(record, row);
        return ProtocolErrorCode.Success;
    }
}

/// <summary>Buys a golden frame for a finished picture, which is then shown at the fair.</summary>
public sealed class Protocol_PurchaseGoldenFrame : ASeasonProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseGoldenFrame;

    protected override ProtocolErrorCode Change(RequestParam own, ContentsEventData row, PlayerRecord record, ResponseParam response, DateTime now)
    {
        if (!SeasonSales.CanHaveGoldenFrame(record, row)) return ProtocolErrorCode.Fail;
        var price = SeasonSales.GetGoldenFramePrice(record);
        if (record.NotEnoughCoin(price)) return ProtocolErrorCode.NotEnoughGold;
        record.ConsumeCoin(price);
        record.seasonCollectionDataList.First(collection => row.ComesBackAs(collection.ID)).hasGoldenFrame = true;
        FairPlaces.PutUpFinished(record, row);
        return ProtocolErrorCode.Success;
    }
}

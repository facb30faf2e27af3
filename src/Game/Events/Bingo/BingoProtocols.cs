namespace Fernwick;

/// <summary>Swaps the board, for free or for coins. This is possible a few times a day.</summary>
public sealed class Protocol_RefreshBingoMission : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RefreshBingoMission;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var constants = ConstDataManager.I.Data;
        if (record!.bingoMissionData is { } bingo && !BingoRules.IsFromEarlierDay(bingo, now)
            && bingo.refreshCount >= constants.bingoRefreshCountMaxPerDay)
            return new ResponseParam { errorCode = ProtocolErrorCode.RefreshCountMax };
        var isFree = record.IsActivatedTimeBasedItem(TimeBasedItemType.FreeBingoRefresh, record.lastLobbyUpdateTicks);
        if (!isFree && record.NotEnoughCoin(constants.bingoRefreshCoinPrice))
            return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughGold };
        BingoRules.RefreshBingoMission(record, now, isFree ? RefreshMissionType.Free : RefreshMissionType.Paid);
        return new ResponseParam { record = record };
    }
}

/// <summary>Chooses another cell to play for. The progress of the last one is lost.</summary>
public sealed class Protocol_ChangePlayingBingoMissionCoord : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ChangePlayingBingoMissionCoord;

    public sealed class RequestParam : ARequestParam
    {
        public Coord playingMissionCoord;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (record!.bingoMissionData is not { UID: not 0 } bingo) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundMission };
        if (bingo.IsBingoMissionRewardedMax()) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission };
        if (bingo.GetPlayingMissionData() is { isRewarded: false } old && !old.IsAchieved()) old.progress = 0;
        bingo.playingMissionCoord = ((RequestParam)request).playingMissionCoord;
        return new ResponseParam { record = record };
    }
}

/// <summary>Pays the reward of one cell.</summary>
public sealed class Protocol_ClaimBingoMissionCellReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimBingoMissionCellReward;

    public sealed class RequestParam : ARequestParam
    {
        public uint bingoMissionUID;
        public Coord coord;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? rewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        if (record!.bingoMissionData is not { UID: not 0 } bingo || bingo.UID != own.bingoMissionUID)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundMission };
        if (own.coord.x >= BingoRules.BoardSize || own.coord.y >= BingoRules.BoardSize)
            return new ResponseParam { errorCode = ProtocolErrorCode.InvalidCoord };
        if (bingo.GetMissionData(own.coord) is not { } cell) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundBingoMissionCell };
        if (cell.isRewarded) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission };
        if (!cell.IsAchieved()) return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughMissionGoal };
        cell.isRewarded = true;
        return new ResponseParam { rewardData = record.PayReward(BingoRules.GetRewardID(cell)), record = record };
    }
}

/// <summary>Pays the rewards of all new full lines and of their cells. With the last line, all finished cells are paid.</summary>
public sealed class Protocol_ClaimBingoMissionReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClaimBingoMissionReward;

    public sealed class RequestParam : ARequestParam
    {
        public uint bingoMissionUID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public List<GameRewardData> lineRewardDataList = [], cellRewardDataList = [];
        public BingoMissionData? newBingoMission;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (record!.bingoMissionData is not { UID: not 0 } bingo || bingo.UID != ((RequestParam)request).bingoMissionUID)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundMission };
        var response = new ResponseParam { record = record };
        if (!Claim(record, bingo, response, now)) response.errorCode = ProtocolErrorCode.NotEnoughMissionGoal;
        response.newBingoMission = BingoRules.CheckRefreshBingoMission(record, now, record.level);
        return response;
    }

    static bool Claim(PlayerRecord record, BingoMissionData bingo, ResponseParam response, DateTime now)
    {
        var (constants, progress, lines) = (ConstDataManager.I.Data, BingoRules.GetBingoMissionProgressInfo(bingo), bingo.rewardedLineList ??= []);
        if (!bingo.HasBingoMissionLineReward()) return false;
        var paidLines = Math.Min(progress.GetCompletedCount(), constants.bingoLineRewardList.Length);
        for (var i = lines.Count; i < paidLines; i++)
            if (record.PayReward(constants.bingoLineRewardList[i]) is { } reward) response.lineRewardDataList.Add(reward);

        var (rows, columns) = (progress.completedButNotRewardedLineList_horizontal!, progress.completedButNotRewardedLineList_vertical!);
        lines.AddRange(rows.Select(static row => BingoRules.GetBingoLineValue(BingoLineType.Horizontal, row)));
        lines.AddRange(columns.Select(static column => BingoRules.GetBingoLineValue(BingoLineType.Vertical, column)));
        (bingo.rewardedTicks, bingo.playingMissionCoord) = (now.Ticks, Coord.none);

        var isComplete = paidLines >= constants.bingoMissionLineGoalCount;
        foreach (var cell in bingo.missionDataList ?? [])
        {
            if (cell.isRewarded || !isComplete && !rows.Contains(cell.coord.y) && !columns.Contains(cell.coord.x) || !cell.IsAchieved()) continue;
            cell.isRewarded = true;
            if (record.PayReward(BingoRules.GetRewardID(cell)) is { } reward) response.cellRewardDataList.Add(reward);
        }
        if (isComplete) record.contests.bingoClearCount++;
        return true;
    }
}

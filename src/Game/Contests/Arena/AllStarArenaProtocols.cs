namespace Fernwick;

/// <summary>Enters the player into an arena, or resets the last one.</summary>
public sealed class Protocol_AllStarArenaProgressSequence : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.AllStarArenaProgressSequence;

    public sealed class RequestParam : ARequestParam
    {
        public AllStarArenaSequence nextSeq;
        public DateTime arenaStart, arenaEnd, arenaEntered;
    }

    public sealed class ResponseParam : AResponseParam;

    /// <summary>False for a reset: the player's other computers reset the arena themselves when the player comes into the fair.</summary>
    protected override bool IsDeed(ARequestParam request, AResponseParam response) =>
        ((RequestParam)request).nextSeq == AllStarArenaSequence.IsPlaying;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, arena) = ((RequestParam)request, record!.contests.allStarData);
        var isInside = arena.sequence == AllStarArenaSequence.IsPlaying && arena.arenaStartTicks == own.arenaStart.Ticks;
        if (own.nextSeq == AllStarArenaSequence.IsPlaying && isInside) return new ResponseParam { record = record };
        if (own.nextSeq == AllStarArenaSequence.IsPlaying)
        {
            record.contests.deviceID = ContestManager.DeviceID;
            arena.sequence = AllStarArenaSequence.IsPlaying;
            (arena.arenaStartTicks, arena.arenaEndTicks) = (own.arenaStart.Ticks, own.arenaEnd.Ticks);
            arena.arenaEnteredTicks = own.arenaEntered.Ticks;
            Global.ChangeNotes(notes => notes.BeginAllStarArena(own.arenaStart.Ticks));
            if (DataManager.I.GetRewardData(record.allStarArenaPlayData?.joinRewardID ?? 0) is { } reward) record.ApplyRewardData(reward, false);
        }
        else
        {
            arena.ResetArena();
            AllStarArenaRules.CheckRefreshAllStarArena(record);
        }
        return new ResponseParam { record = record };
    }
}

public sealed class Protocol_AllStarArenaGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.AllStarArenaGetReward;

    public sealed class RequestParam : AContestPrizeRequest;

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (rank, arena) = (((RequestParam)request).rank, record!.contests.allStarData);
        if (arena.sequence == AllStarArenaSequence.None)
            return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission, record = record };
        var response = new ResponseParam { record = record };
        (arena.sequence, arena.lastRounds) = (AllStarArenaSequence.None, (record.allStarArenaPlayData?.currRound ?? 1) - 1);
        if (((RequestParam)request).beaten is { Length: > 0 } beaten) record.NoteFeat(Feat.Arena, beaten);
        if (AllStarArenaRules.GetAllStarArenaRewardData(record.allStarArenaPlayData?.rewardGroupID ?? 0, rank) is { } row)
        {
            response.rewardID = row.rewardID;
            record.PayReward(row.rewardID);
        }
        arena.championStrength = RivalStrength.After(arena.championStrength, rank, arena.competitorList.Count + 1);
        if (rank == ContestManager.WinnerRank) arena.arenaWinCount++;
        return response;
    }
}

public sealed class Protocol_AllStarArenaFetchUserData : AFetchCompetitorsProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.AllStarArenaFetchUserData;
    protected override int MostPlayers => Constants.allStarArenaParticipationMax;
    protected override List<Competitor> ListOf(PlayerRecord.ContestData contests) => contests.allStarData.competitorList ??= [];
    protected override int ResultOf(Competitor competitor) => competitor.currentTrophy;
    protected override void CopyStanding(Competitor from, Competitor to) => (to.currentTrophy, to.prevTrophy) = (from.currentTrophy, from.prevTrophy);
}

/// <summary>Pays the coins and trophies of the round that the player has just won.</summary>
public sealed class Protocol_GetAllStarArenaLevelReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetAllStarArenaLevelReward;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public int addedCoin, addedTrophy;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (run, contest) = (record!.allStarArenaPlayData, record.contests.allStarData);
        var (coin, trophy) = (record.remainObtainedCoin, run?.remainObtainedStar ?? 0);
        var response = new ResponseParam { addedCoin = coin, addedTrophy = trophy, record = record };
        record.CreditRemaining();
        if (run is not null) run.remainObtainedStar = 0;
        contest.currentTrophy += response.addedTrophy;
        contest.arenaAccumulatedTrophy += response.addedTrophy;
        contest.arenaMaxTrophyInCycle = Math.Max(contest.arenaMaxTrophyInCycle, contest.currentTrophy);
        // Ends the arena early if no rival can pass the player any more. Without known rivals, the arena goes on: the cloud may be away, and nobody
        // knows who else takes part.
        var isFirst = contest.competitorList.Count > 0 && !contest.competitorList.Exists(rival =>
            rival.currentTrophy >= contest.currentTrophy && rival.lastUpdateTicks <= contest.lastUpdateTicks);
        if (contest.sequence == AllStarArenaSequence.IsPlaying && contest.currentTrophy == AllStarArenaRules.MostTrophies && isFirst)
            contest.arenaEndTicks = Math.Min(contest.arenaEndTicks, ContestManager.SyncedUtcNow.Ticks);
        return response;
    }
}

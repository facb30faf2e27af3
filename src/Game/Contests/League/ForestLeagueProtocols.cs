namespace Fernwick;

/// <summary>Enters the player into a league, or resets the last one.</summary>
public sealed class Protocol_ForestLeagueProgressSequence : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueProgressSequence;

    public sealed class RequestParam : ARequestParam
    {
        public ForestLeagueSequence nextSeq;

        // Start and end of the league, in local time.
        public DateTime leagueStart, leagueEnd;

        /// <summary>True if a won level has already entered the player into the league. That level counts.</summary>
        public bool isAutoAttended;
    }

    public sealed class ResponseParam : AResponseParam;

    /// <summary>False for a reset: the player's other computers reset the league themselves when the player comes into the fair.</summary>
    protected override bool IsDeed(ARequestParam request, AResponseParam response) =>
        ((RequestParam)request).nextSeq == ForestLeagueSequence.IsPlaying;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, league) = ((RequestParam)request, record!.contests.forestLeagueData);
        var isInside = league.sequence == ForestLeagueSequence.IsPlaying && league.leagueStartTicks == own.leagueStart.Ticks;
        if (own.nextSeq == ForestLeagueSequence.IsPlaying && isInside) return new ResponseParam { record = record };
        if (own.nextSeq == ForestLeagueSequence.IsPlaying) Enter(own, record, league, now);
        else league.ResetLeague(record.forestLeagueScore);
        return new ResponseParam { record = record };
    }

    static void Enter(RequestParam own, PlayerRecord record, PlayerRecord.ForestLeagueData league, DateTime now)
    {
        record.contests.deviceID = ContestManager.DeviceID;
        (league.sequence, league.isRewarded, league.lastUpdateTicks) = (ForestLeagueSequence.IsPlaying, false, now.Ticks);
        (league.leagueStartTicks, league.leagueEndTicks, league.joinedTicks) = (own.leagueStart.Ticks, own.leagueEnd.Ticks, now.Ticks);
        league.forestLeagueLastCycleEndUtcTicks = GameTimeManager.ToUtc(league.leagueEndTicks);
        (league.startLevel, league.startScore, league.currentLevel, league.currentScore) = own.isAutoAttended
            ? (league.autoAttendedStartLevel, league.autoAttendedStartScore, league.autoAttendedCurrentLevel, league.autoAttendedCurrentScore)
            : (record.level, record.forestLeagueScore, record.level, record.forestLeagueScore);
        league.attendedCount++;
        Global.ChangeNotes(notes => notes.BeginForestLeague(own.leagueStart.Ticks));
        league.lastAttendedLeagueStartTicks = own.leagueStart.Ticks;
        record.PayReward(ConstDataManager.I.Data.forestLeagueStartRewardID);
    }
}

// ---- rewards

public sealed class Protocol_ForestLeagueGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueGetReward;

    public sealed class RequestParam : AContestPrizeRequest;

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;

        /// <summary>The rewards as they were paid: for the place, and for the streak.</summary>
        public GameRewardData? baseReward, additionalReward;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (rank, league) = (((RequestParam)request).rank, record!.contests.forestLeagueData);
        if (league.sequence == ForestLeagueSequence.None)
            return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission, record = record };
        var response = new ResponseParam { record = record };
        if (((RequestParam)request).beaten is { Length: > 0 } beaten) record.NoteFeat(Feat.League, beaten);
        if (DataManager.I.GetForestLeagueRankReward(rank) is { rewardID: >= 0 } row)
        {
            response.rewardID = row.rewardID;
            response.baseReward = record.PayReward(row.rewardID);
        }
        if (DataManager.I.GetForestLeagueStreakReward(rank, league.streak) is { } more) response.additionalReward = record.PayReward(more.rewardID);
        record.LayOutPrizes(DataManager.I.GetDatas<ForestLeagueRewardData>()
            .Select(static place => place.rewardID).Append(ConstDataManager.I.Data.forestLeagueStartRewardID));
        league.streak = DataManager.I.IsAmongFirstInForestLeague(rank) ? league.streak + 1 : 0;
        league.bestRank = league.bestRank == 0 ? rank : Math.Min(league.bestRank, rank);
        if (rank == ContestManager.WinnerRank) league.leagueWinCount++;
        var strength = RivalStrength.After(league.company, rank, ConstDataManager.I.Data.forestLeagueAttendUserCount);
        (league.companyChange, league.company) = (strength - league.company, strength);
        league.lastRewardedDate = now.Ticks;
        league.ResetLeague(record.forestLeagueScore);
        return response;
    }
}

public sealed class Protocol_ForestLeagueFetchScore : AFetchCompetitorsProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueFetchScore;
    protected override int MostPlayers => Constants.forestLeagueAttendUserCount;
    protected override List<Competitor> ListOf(PlayerRecord.ContestData contests) => contests.forestLeagueData.competitorList ??= [];
    protected override int ResultOf(Competitor competitor) => competitor.GetLeagueStars();
    protected override void CopyStanding(Competitor from, Competitor to) =>
        (to.currentScore, to.fakeTargetLevel) = (from.currentScore, from.fakeTargetLevel);
    protected override bool CanJoin(Competitor competitor, List<Competitor> others) => !others.Exists(other => other.GetID() == competitor.GetID());
}

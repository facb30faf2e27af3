namespace Fernwick;

/// The player enters a league, or leaves it.
public sealed class Protocol_ForestLeagueProgressSequence : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueProgressSequence;

    public sealed class RequestParam : ARequestParam
    {
        public ForestLeagueSequence nextSeq;

        // In the player's own time.
        public DateTime leagueStart, leagueEnd;

        /// The end of a level has entered it: that level counts already.
        public bool isAutoAttended;
    }

    public sealed class ResponseParam : AResponseParam;

    /// A league that nobody played in goes by itself when the player comes in.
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

// ---- rewards: for those who take part, and so only once

public sealed class Protocol_ForestLeagueGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueGetReward;

    public sealed class RequestParam : ARequestParam
    {
        public int rank;

        /// Who came in next, if the player is among the first.
        public string beaten = "";
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;

        /// As they were paid; the second one for leagues in a row among the first.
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
        record.LayOutPrizes(DataManager.I.GetDatas<ForestLeagueRewardData>(DataManager.Key.ForestLeagueRewardData)
            .Select(static place => place.rewardID).Append(ConstDataManager.I.Data.forestLeagueStartRewardID));
        league.streak = DataManager.I.IsAmongFirstInForestLeague(rank) ? league.streak + 1 : 0;
        league.bestRank = league.bestRank == 0 ? rank : Math.Min(league.bestRank, rank);
        if (rank == ContestManager.WINNER_RANK) league.leagueWinCount++;
        var company = Company.After(league.company, rank, ConstDataManager.I.Data.forestLeagueAttendUserCount);
        (league.companyChange, league.company) = (company - league.company, company);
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
    protected override int StandingOf(Competitor competitor) => competitor.GetLeagueStars();
    protected override void CopyStanding(Competitor from, Competitor to) =>
        (to.currentScore, to.fakeTargetLevel) = (from.currentScore, from.fakeTargetLevel);
    protected override bool CanJoin(Competitor competitor, List<Competitor> others) => !others.Exists(other => other.GetID() == competitor.GetID());
}

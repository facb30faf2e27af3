namespace Fernwick;

/// <summary>Enters or leaves a race.</summary>
public sealed class Protocol_PonyRaceProgressSequence : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PonyRaceProgressSequence;

    public sealed class RequestParam : ARequestParam
    {
        public PonyRaceSequence nextSeq;

        /// <summary>Start of the time window, in ticks. Several races can take place in one window.</summary>
        public long raceStartTicks;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, contests, race) = ((RequestParam)request, record!.contests, record.contests.ponyRaceData);
        race.sequence = own.nextSeq;
        if (own.nextSeq != PonyRaceSequence.IsPlaying) return new ResponseParam { record = record };
        contests.deviceID = ContestManager.DeviceID;
        (race.startLevel, race.currentLevel, race.startedArenaPlayCount) = (record.level, record.level, contests.totalAllStarArenaPlayCount);
        (race.isRewarded, race.lastUpdateTicks, race.way) = (false, now.Ticks, ConstDataManager.I.Data.ponyRaceObjectiveCount);
        var number = ++race.accumulatedAttendedCount;
        Global.ChangeNotes(notes => notes.BeginPonyRace(number));
        if (race.raceStartTicks == 0 || race.raceStartTicks != own.raceStartTicks)
            (race.raceStartTicks, race.cycleAttendedCount, race.rewardedDateList) = (own.raceStartTicks, 0, []);
        race.cycleAttendedCount++;
        PonyRaceRivals.PlayOn(record, hasWon: false);
        return new ResponseParam { record = record };
    }
}

public sealed class Protocol_PonyRaceGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PonyRaceGetReward;

    public sealed class RequestParam : AContestPrizeRequest;

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>The prize and the extra reward for victories in a row, as they were paid. Null if there was none.</summary>
        public GameRewardData? baseReward, additionalReward;

        /// <summary>IDs of `GameRewardData`; 0 for none.</summary>
        public int baseRewardID => baseReward?.ID ?? 0;
        public int additionalRewardID => additionalReward?.ID ?? 0;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (rank, race) = (((RequestParam)request).rank, record!.contests.ponyRaceData);
        if (race.sequence == PonyRaceSequence.None)
            return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission, record = record };
        var response = new ResponseParam { record = record };
        if (((RequestParam)request).beaten is { Length: > 0 } beaten) record.NoteFeat(Feat.Race, beaten);
        response.baseReward = Pay(record, DataManager.I.GetPonyRaceBaseRewardData(rank));
        if (rank == ContestManager.WinnerRank && response.baseReward is not null)
        {
            race.ponyRaceWinCount++;
            if (race.winnersStreak > 0)
                response.additionalReward = Pay(record, DataManager.I.GetPonyRaceRewardDataByWinnersStreak(race.winnersStreak));
            race.winnersStreak++;
            race.racesWithoutVictory = 0;
        }
        else (race.winnersStreak, race.racesWithoutVictory) = (0, race.racesWithoutVictory + 1);
        var strength = RivalStrength.After(race.company, rank, ConstDataManager.I.Data.ponyRaceParticipationMax);
        (race.companyChange, race.company) = (strength - race.company, strength);
        record.LayOutPrizes(DataManager.I.GetDatas<PonyRaceRewardData>().Select(static place => place.rewardID));
        race.rewardedDateList.Add(now.Ticks);
        race.isRewarded = true;
        race.ResetRace();
        return response;
    }

    static GameRewardData? Pay(PlayerRecord record, PonyRaceRewardData? row) => row is null ? null : record.PayReward(row.rewardID);
}

public sealed class Protocol_PonyRaceFetchUserData : AFetchCompetitorsProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PonyRaceFetchUserData;
    protected override int MostPlayers => Constants.ponyRaceParticipationMax;
    protected override List<Competitor> ListOf(PlayerRecord.ContestData contests) => contests.ponyRaceData.competitorList ??= [];
    protected override int ResultOf(Competitor competitor) => competitor.GetPonyRacePlayLevel();
    protected override void CopyStanding(Competitor from, Competitor to) =>
        (to.currentScore, to.currentAllStarPlayCount, to.fakeTargetLevel) = (from.currentScore, from.currentAllStarPlayCount, from.fakeTargetLevel);
}

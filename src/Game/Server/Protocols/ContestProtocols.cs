/*
 * Takes the player into and out of a league, a race and an arena, and pays for the rank reached in
 * each. The six protocols share the contest data in record.multiPlayData, where the sequence field
 * tells whether a contest is under way. A contest is entered first, which notes its times or
 * starting values; the levels won then move it on, and the reward protocol pays and closes it.
 * Each reward protocol refuses with AlreadyRewardedMission while the sequence is None.
 */
namespace Fernwick;

/// The player enters a league, or leaves it.
public sealed class Protocol_ForestLeagueProgressSequence : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueProgressSequence;

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>
        /// IsPlaying enters the league; any other value leaves it and resets it with the current
        /// score.
        /// </summary>
        public ForestLeagueSequence nextSeq;

        // In the player's own time.
        public DateTime leagueStart, leagueEnd;

        /// The end of a level has entered it: that level counts already.
        public bool isAutoAttended;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var (own, league) = ((RequestParam)request, record!.multiPlayData.forestLeagueData);
        if (own.nextSeq == ForestLeagueSequence.IsPlaying) Enter(own, record, league, now);
        else league.ResetLeague(record.forestLeagueScore);
        return new ResponseParam { serverUserData = record };
    }

    /// <summary>
    /// Sets up a league from its window and a starting point. After an automatic entry the start is
    /// what UpdateForestLeague noted before and after the winning level. If that level raised the
    /// score from 100 to 120, the league starts at 100 and stands at 120; taken from the record,
    /// both would be 120 and the level would not count.
    /// </summary>
    static void Enter(RequestParam own, ServerUserData record, ServerUserData.ForestLeagueData league, DateTime now)
    {
        ServerUserData.ForgetWhatWasShown(static user => user.forestLeagueLastShownRanking = -1);
        // One device ID serves all three contests, so entering any of them overwrites it.
        record.multiPlayData.deviceID = MultiPlayManager.DeviceID;
        (league.sequence, league.isRewarded, league.lastUpdateTick) = (ForestLeagueSequence.IsPlaying, false, now.Ticks);
        (league.leagueStartTimeTick, league.leagueEndTimeTick) = (own.leagueStart.Ticks, own.leagueEnd.Ticks);
        // Worked out from the end time stored just above, so it must follow that line. The request
        // brings local time, and this field holds UTC.
        league.forestLeagueLastCycleEndUtcTimeTick = GameTimeManager.ToUtc(league.leagueEndTimeTick);
        (league.startLevel, league.startScore, league.currentLevel, league.currentScore) = own.isAutoAttended
            ? (league.autoAttendedStartLevel, league.autoAttendedStartScore, league.autoAttendedCurrentLevel, league.autoAttendedCurrentScore)
            : (record.level, record.forestLeagueScore, record.level, record.forestLeagueScore);
        league.attendedCount++;
        league.lastAttendedLeagueStartTimeTick = own.leagueStart.Ticks;
        // Paid on each entry, automatic or not.
        record.PayReward(ConstDataManager.I.Data.forestLeagueStartRewardID);
    }
}

/// The player enters a race, or leaves it.
public sealed class Protocol_PonyRaceProgressSequence : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PonyRaceProgressSequence;

    public sealed class RequestParam : ARequestParam
    {
        public PonyRaceSequence nextSeq;

        /// Names the window: there may be several races in it.
        public long raceStartTick;
    }

    public sealed class ResponseParam : AResponseParam;

    /// <summary>
    /// Entering takes the player's level and the running total of arena plays as the starting point
    /// of the race. UpdateAllStarArena keeps raising that total, so the value noted here marks
    /// where it stood at the start.
    /// </summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var (own, contests, race) = ((RequestParam)request, record!.multiPlayData, record.multiPlayData.ponyRaceData);
        // Done on leaving as well as on entering, so a ranking shown for one race is not carried
        // over to the next.
        ServerUserData.ForgetWhatWasShown(static user => user.ponyRaceLastShownRanking = -1);
        race.sequence = own.nextSeq;
        // Leaving changes only the sequence. The counts, the window and the winning streak stay
        // for the next race.
        if (own.nextSeq != PonyRaceSequence.IsPlaying) return new ResponseParam { serverUserData = record };
        contests.deviceID = MultiPlayManager.DeviceID;
        (race.startLevel, race.currentLevel, race.startedArenaPlayCount) = (record.level, record.level, contests.totalAllStarArenaPlayCount);
        (race.isRewarded, race.lastUpdateTick) = (false, now.Ticks);
        race.accumulatedAttendedCount++;
        // A different start tick, or none stored yet, means a new window: its count and its list
        // of reward dates begin again. This must precede the increment below, so that the first
        // race of a window is number 1 and a second one with the same tick is number 2. The
        // accumulated count above runs on across windows.
        if (race.raceStartTimeTick == 0 || race.raceStartTimeTick != own.raceStartTick) (race.raceStartTimeTick, race.cycleAttendedCount, race.rewardedDateList) = (own.raceStartTick, 0, []);
        race.cycleAttendedCount++;
        return new ResponseParam { serverUserData = record };
    }
}

/// The player enters an arena, or leaves it.
public sealed class Protocol_AllStarArenaProgressSequence : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.AllStarArenaProgressSequence;

    public sealed class RequestParam : ARequestParam
    {
        public AllStarArenaSequence nextSeq;
        public DateTime arenaStart, arenaEnd, arenaEntered;
    }

    public sealed class ResponseParam : AResponseParam;

    /// <summary>
    /// IsPlaying stores the three times and gives the joining reward; any other value clears the
    /// arena.
    /// </summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var (own, arena) = ((RequestParam)request, record!.multiPlayData.allStarData);
        if (own.nextSeq == AllStarArenaSequence.IsPlaying)
        {
            record.multiPlayData.deviceID = MultiPlayManager.DeviceID;
            arena.sequence = AllStarArenaSequence.IsPlaying;
            (arena.arenaStartTimeTick, arena.arenaEndTimeTick, arena.arenaEnteredTimeTick) = (own.arenaStart.Ticks, own.arenaEnd.Ticks, own.arenaEntered.Ticks);
            // Without play data the ID looked up is 0. Where no reward is found the player still
            // enters, only without a gift.
            if (DataManager.I.GetRewardData(record.allStarArenaPlayData?.joinRewardID ?? 0) is { } reward) record.ApplyRewardData(reward, false);
        }
        else
        {
            // The reset comes first, so that the refresh works on an arena the player has already
            // left.
            arena.ResetArena();
            NetworkLogic.CheckRefreshAllStarArena(record);
        }
        return new ResponseParam { serverUserData = record };
    }
}

// ---- rewards: for those who take part, and so only once

public sealed class Protocol_ForestLeagueGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ForestLeagueGetReward;

    public sealed class RequestParam : ARequestParam
    {
        public int rank;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var (rank, league) = (((RequestParam)request).rank, record!.multiPlayData.forestLeagueData);
        // Stops before anything is paid or counted. The code is the same for a player who was
        // never in the league.
        if (league.sequence == ForestLeagueSequence.None) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission, serverUserData = record };
        var response = new ResponseParam { serverUserData = record };
        // A rank with no row, or with a negative reward ID, pays nothing and leaves rewardID at 0.
        // The league is reset all the same, and a first place still counts as a win.
        if (DataManager.I.GetForestLeagueRankReward(rank) is { rewardID: >= 0 } row)
        {
            response.rewardID = row.rewardID;
            record.PayReward(row.rewardID);
        }
        if (rank == Common.WINNER_RANK) league.leagueWinCount++;
        league.lastRewardedDate = GameTimeManager.Now.Ticks;
        league.ResetLeague(record.forestLeagueScore);
        return response;
    }
}

public sealed class Protocol_PonyRaceGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PonyRaceGetReward;

    public sealed class RequestParam : ARequestParam
    {
        public int rank;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int baseRewardID, additionalRewardID;
    }

    /// <summary>
    /// Pays the base reward of the rank, then settles the streak, and resets the race last. The
    /// streak is raised only after it has been used for the additional reward.
    /// </summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var (rank, race) = (((RequestParam)request).rank, record!.multiPlayData.ponyRaceData);
        if (race.sequence == PonyRaceSequence.None) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission, serverUserData = record };
        var response = new ResponseParam { serverUserData = record };
        response.baseRewardID = Pay(record, DataManager.I.GetPonyRaceBaseRewardData(rank));
        // A win needs both the winner's rank and a base reward that was found. Everything else, a
        // first place without such a reward included, sets the streak back to 0.
        if (rank == Common.WINNER_RANK && response.baseRewardID != 0)
        {
            race.ponyRaceWinCount++;
            // Looks at the streak before this win is added. The first win in a row finds 0 and
            // brings nothing extra, the second looks up the row for 1, the third the row for 2.
            if (race.winnersStreak > 0) response.additionalRewardID = Pay(record, DataManager.I.GetPonyRaceRewardDataByWinnersStreak(race.winnersStreak));
            race.winnersStreak++;
        }
        else race.winnersStreak = 0;
        ServerUserData.ForgetWhatWasShown(static user => user.ponyRaceRecordList.Clear());
        // The dates gather over the races of one window; entering a race of another window empties
        // the list.
        race.rewardedDateList.Add(now.Ticks);
        race.isRewarded = true;
        race.ResetRace();
        return response;
    }

    /// <summary>
    /// Pays the row and returns its reward ID. Where there is no row it returns 0, which the check
    /// for a win above reads as nothing paid.
    /// </summary>
    static int Pay(ServerUserData record, PonyRaceRewardData? row)
    {
        if (row is null) return 0;
        record.PayReward(row.rewardID);
        return row.rewardID;
    }
}

public sealed class Protocol_AllStarArenaGetReward : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.AllStarArenaGetReward;

    public sealed class RequestParam : ARequestParam
    {
        public int rank;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int rewardID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var (rank, arena) = (((RequestParam)request).rank, record!.multiPlayData.allStarData);
        if (arena.sequence == AllStarArenaSequence.None) return new ResponseParam { errorCode = ProtocolErrorCode.AlreadyRewardedMission, serverUserData = record };
        var response = new ResponseParam { serverUserData = record };
        // Closes the arena before paying, so a repeated request ends at the check above. Only the
        // sequence changes here: the times stay until the player leaves through the progress
        // protocol, which resets the arena.
        arena.sequence = AllStarArenaSequence.None;
        // Missing play data looks up group 0. Without a row the reward ID stays 0, and the win
        // below is counted regardless, unlike in the race.
        if (NetworkLogic.GetAllStarArenaRewardData(record.allStarArenaPlayData?.rewardGroupID ?? 0, rank) is { } row)
        {
            response.rewardID = row.rewardID;
            record.PayReward(row.rewardID);
        }
        if (rank == Common.WINNER_RANK) arena.arenaWinCount++;
        return response;
    }
}

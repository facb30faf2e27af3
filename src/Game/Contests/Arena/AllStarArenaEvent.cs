namespace Fernwick;

/// <summary>Keeps the arena up to date when a level ends, time passes or the clock changes. `allStarArenaPlayData` is the player's run of levels,
/// `allStarData` the contest with the rivals.</summary>
public sealed class AllStarArenaEvent : AFieldRunEvent<AllStarArenaPlayData>, IToldInLogs, IToldInReminders
{
    public void Describe(PlayerView player, PlayData log) => AllStarArenaLogs.DescribeAllStarArena(player, log);

    public ContentsOpenType Contents => ContentsOpenType.AllStarArena;

    /// <summary>True while the player has rounds left, or if the next arena has begun by this time.</summary>
    public bool HasOffer(PlayerView player, DateTime time) => player.AllStarArenaPlayData?.IsFinished() is false || time > FindEnd(player);

    public DateTime? FindEnd(PlayerView player) => player.AllStarArenaPlayData is not null
        && AllStarArenaStandings.GetAllStarArenaStage(player) is AllStarArenaStage.Open or AllStarArenaStage.Running or AllStarArenaStage.Closed
            ? GameTimeManager.At(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player)) : null;

    public TimeSpan Cycle => AllStarArenaRules.Length;

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.Played.levelCategoryID != LevelCategory.AllStarArena || !level.Played.applyContents || record.IsAbusingState()
            || !record.IsOpenContents(ContentsOpenType.AllStarArena)) return;
        var contest = record.contests;
        if (level.IsWon)
        {
            if (contest.IsEndedAllStarArena()) Log.Info("Protocol", "[AllStarArena]UpdateArena:End");
            else FairMoment.IsNew(ref contest.allStarData.lastUpdateTicks, ContestManager.SyncedUtcNow);
            contest.totalAllStarArenaPlayCount++;
            // The champion plays this round now, since the result of the level shows the player's place.
            if (contest.IsPlayingAllStarArena() && record.allStarArenaPlayData is { } run)
            {
                if (!run.IsFinished()) contest.allStarData.trophiesBeforeFinal = contest.allStarData.currentTrophy + run.remainObtainedStar;
                AllStarArenaChampion.PlayOn(contest.allStarData, contest.allStarData.competitorList, run.currRound - 1);
            }
        }
        level.Afterwards(static () => Global.ContestManager.AllStarArena.Fetch(FetchData.AfterLevel));
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (!AllStarArenaRules.CheckRefreshAllStarArena(record) && record.allStarArenaPlayData is { } run) KeepRewards(run);
        if (moment is EndedLevel) return;
        AllStarArenaRules.KeepLentSkills(record);
        // Reset an arena whose prize was paid.
        var contest = record.contests.allStarData;
        if (contest.isRewarded) contest.ResetArena();
        var start = contest.arenaStartTicks;
        if (Global.Notes is { } known && known.allStarArenaNoted != start) moment.Note(notes => notes.BeginAllStarArena(start));
    }

    /// <summary>Replaces rewards of the run that an update has removed from the tables.</summary>
    static void KeepRewards(AllStarArenaPlayData run)
    {
        if (DataManager.I.GetRewardData(run.joinRewardID) is null) AllStarArenaRules.RefreshAllStarArenaJoinReward(run);
        var groups = DataManager.I.GetDatas<AllStarArenaRewardData>();
        if (!Array.Exists(groups, row => row.groupID == run.rewardGroupID)) run.rewardGroupID = groups.FirstOrDefault()?.groupID ?? 0;
    }

    // ---- the clock

    /// <summary>Called when the clock was set back. Sets a saved time to `now` if it would lie in the future.</summary>
    public override void OnClockSetBack(PlayerRecord record, long now)
    {
        var contest = record.contests.allStarData;
        contest.lastUpdateTicks = Math.Min(contest.lastUpdateTicks, now);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        if (record.allStarArenaPlayData is { } run && run.startTicks > clock.Now) run.startTicks = run.endTicks = clock.Yesterday;
        if (record.contests.allStarData is { } contest && contest.arenaStartTicks > clock.Now)
            contest.arenaStartTicks = contest.arenaEndTicks = clock.Yesterday;
    }

    protected override ref AllStarArenaPlayData? FieldOf(PlayerRecord record) => ref record.allStarArenaPlayData;
    protected override ref AllStarArenaPlayData? FieldOf(PlayerRecord.OtherRunsData other) => ref other.arena;
}

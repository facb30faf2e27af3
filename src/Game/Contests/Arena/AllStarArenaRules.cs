namespace Fernwick;

/// <summary>Rules of the arena. As soon as one arena ends, the next one begins.
/// Each arena has a few rounds for the player, and prizes by place.</summary>
public static class AllStarArenaRules
{
    public static TimeSpan Length => TimeSpan.FromHours(GameBuild.IsReleaseModeMultiPlay()
        ? ConstDataManager.I.Data.allStarArenaLengthInHours : ConstDataManager.I.Data.allStarArenaDevLengthInHours);

    /// <summary>Finds the arena at this time. Returns false before the first one.</summary>
    public static bool GetAllStarArenaContentsCycleTime(DateTime targetTimeInUTC, out DateTime startTime, out DateTime endTime)
    {
        (startTime, endTime) = (default, default);
        var length = Length.Ticks;
        if (targetTimeInUTC < Crowd.FirstArena || length <= 0) return false;
        startTime = Crowd.FirstArena.AddTicks((targetTimeInUTC - Crowd.FirstArena).Ticks / length * length);
        endTime = startTime.AddTicks(length);
        return true;
    }

    /// <summary>Returns the number of the arena at this time, from 1; 0 before the first one.</summary>
    public static int GetCycleIDInAllStarArena(DateTime time) =>
        GetAllStarArenaContentsCycleTime(time, out var start, out var end) ? 1 + (int)((start - Crowd.FirstArena) / (end - start)) : 0;

    public static long GetAllStarArenaEndTimeTicks(AllStarArenaPlayData? data) =>
        data is null || data.startTicks < 1 ? 0 : Math.Max(data.endTicks, 0);

    // ---- runs

    /// <summary>Begins a new run if the old one is over, or draws new levels if the old run has none.
    /// Returns true if something has changed.</summary>
    public static bool CheckRefreshAllStarArena(PlayerRecord record)
    {
        if (!record.IsOpenContents(ContentsOpenType.AllStarArena) || CloudLink.I is not { Time.IsKnown: true }) return false;
        if (record.allStarArenaPlayData is not { UID: not 0 } run
            || GetAllStarArenaEndTimeTicks(run) < ContestManager.SyncedUtcNow.Ticks) return RefreshAllStarArena(record);
        if (record.contests.allStarData.sequence == AllStarArenaSequence.None) KeepToCalendar(run);
        return CheckRefreshAllStarArenaLevels(record);
    }

    /// <summary>Moves the run to the present arena, if an update has made arenas shorter.
    /// Not called for players who have already entered: they play their arena to its old end.</summary>
    static void KeepToCalendar(AllStarArenaPlayData run)
    {
        if (GetAllStarArenaContentsCycleTime(ContestManager.SyncedUtcNow, out var start, out var end) && run.endTicks > end.Ticks)
            (run.startTicks, run.endTicks) = (start.Ticks, end.Ticks);
    }

    /// <summary>Begins a run in the present arena. Returns false while the player still takes part in the last one,
    /// or without a connection.</summary>
    public static bool RefreshAllStarArena(PlayerRecord record)
    {
        if (!record.CanEnterNewAllStarArena(out var start, out var end))
        {
            Log.Info("Protocol", "Can't Refresh AllStarArena : Time or ServerSync");
            return false;
        }
        if (record.contests.allStarData.sequence == AllStarArenaSequence.IsPlaying)
        {
            Log.Info("Protocol", "Can't Refresh AllStarArena : sequence(isPlaying)");
            return false;
        }
        var run = record.allStarArenaPlayData ??= new();
        (run.levelCategoryID, run.currRound, run.remainObtainedStar) = (LevelCategory.AllStarArena, 1, 0);
        (run.startTicks, run.endTicks, run.mainCategoryLevelAtRefresh) = (start.Ticks, end.Ticks, record.level);
        run.IncreaseUID();
        // Lost tries of the last arena don't count in this one.
        record.GetUserPlayData(LevelCategory.AllStarArena).loseStreakCount = 0;
        RefreshAllStarArenaJoinReward(run);
        run.rewardGroupID = DataManager.I.GetDatas<AllStarArenaRewardData>().FirstOrDefault()?.groupID ?? 0;
        record.LayOutPrizes(DataManager.I.GetAllStarArenaRewardDataList(run.rewardGroupID).Select(static place => place.rewardID)
            .Append(run.joinRewardID));
        RefreshAllStarArenaLevels(record, run);
        return true;
    }

    /// <summary>Draws new levels if the run has rounds left, but no level for the current one. Returns true if levels were drawn.</summary>
    public static bool CheckRefreshAllStarArenaLevels(PlayerRecord record)
    {
        if (record.allStarArenaPlayData is not { } run || run.IsFinished() || run.GetCurrLevelData() is not null) return false;
        RefreshAllStarArenaLevels(record, run);
        return true;
    }

    /// <summary>Draws a level for each round that is left.</summary>
    public static void RefreshAllStarArenaLevels(PlayerRecord record, AllStarArenaPlayData run)
    {
        var lastLevels = run.GetReleaseLevelList();
        run.ClearLevels();
        new LevelDraw(record, run, "AllStarArena")
        {
            NearCurrLevelThreshold = ConstDataManager.I.Data.allStarArenaRandomLevelNearCurrLevelThreshold,
            MinReleaseLevel = ConstDataManager.I.Data.allStarArenaRandomLevelMinReleaseLevel, Direction = 1,
            IsFull = () => run.currRound + run.GetLevelCount() > ConstDataManager.I.Data.allStarArenaRoundMax,
            IsFree = (level, sequence) => !sequence.noAllStarArena && !lastLevels.Contains(level)
                && record.grandCarnivalPlayData?.ContainsReleaseLevel(level) != true,
            WasJustPlayed = level => record.grandCarnivalPlayData?.previousLevels.Contains(level) == true,
        }.Fill();
    }

    // ---- requirements and rewards

    /// <summary>Skills used to be lent in the arena, and are now won at the carnival.
    /// Players who have played in an arena before keep those skills.</summary>
    internal static void KeepLentSkills(PlayerRecord record)
    {
        var skills = record.userSkillData ??= new();
        if (skills.hasKeptLentSkills) return;
        skills.hasKeptLentSkills = true;
        if (record.contests.allStarData.arenaAccumulatedTrophy == 0) return;
        foreach (var place in DataManager.I.GetLevelCategoryStageLevelDataList(LevelCategory.AllStarArena)) record.UnlockSkill(place.skillID);
    }

    /// <summary>Returns how many levels the player must win before entering.
    /// `mainCategoryLevelAtRefresh`: the player's level when the arena began.</summary>
    public static int GetAllStarArenaRequiredClearCount(int mainCategoryLevelAtRefresh)
    {
        var rows = DataManager.I.GetDatas<AllStarArenaRequiredData>();
        if (rows.Where(row => row.fromLevel <= mainCategoryLevelAtRefresh).MaxBy(row => row.fromLevel) is { } required)
            return required.requiredClearCount;
        Log.Error("Record", $"Invalid AllStarArenaRequiredClearCount. allStarArenaStartLevel : {mainCategoryLevelAtRefresh}");
        return rows.MinBy(row => row.fromLevel)?.requiredClearCount ?? 0;
    }

    /// <summary>Chooses the reward for joining. The rewards in the list take turns.</summary>
    public static void RefreshAllStarArenaJoinReward(AllStarArenaPlayData arena) =>
        arena.joinRewardID = ConstDataManager.I.Data.allStarArenaEnterReward[arena.UID % ConstDataManager.I.Data.allStarArenaEnterReward.Length];

    /// <summary>Returns the reward for a place. A row counts for its `rank`, and for all better places without a row of their own.</summary>
    public static AllStarArenaRewardData? GetAllStarArenaRewardData(int rewardGroupID, int rank)
    {
        var rows = DataManager.I.GetAllStarArenaRewardDataList(rewardGroupID);
        if (rows.Count == 0) Log.Error("Protocol", $"Invalid AllStarArenaReward GroupID : {rewardGroupID}");
        return rows.Find(row => row.rank >= rank);
    }

    /// <summary>Trophies of a player who wins all rounds at the first try.</summary>
    public static int MostTrophies => GetAllStarArenaTrophyCount(1) * ConstDataManager.I.Data.allStarArenaRoundMax;

    /// <summary>Returns the trophies for a victory at this try, or -1 if the table has none.</summary>
    public static int GetAllStarArenaTrophyCount(int tryCount) =>
        DataManager.I.GetDatas<AllStarArenaTryCountData>()
        .Where(row => row.tryCount <= tryCount).MaxBy(static row => row.tryCount)?.trophyCount ?? -1;
}

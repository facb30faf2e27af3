namespace Fernwick;

/// The carnival: a course of levels for each week, from Monday to Monday. For those who have won the whole road the next one follows at once.
public static class GrandCarnivalRules
{
    /// Whether a new run has begun. The old one stays until its stars are collected.
    public static bool CheckRefreshGrandCarnival(PlayerRecord record, DateTime utcNow)
    {
        if (!record.IsOpenContents(ContentsOpenType.GrandCarnival)) return false;
        if (record.grandCarnivalPlayData is { } run)
        {
            if (run.stageDataList.Count == 0 && run.remainObtainedStar > 0)
                Log.Error("Record", "GrandCarnivalPlayData.stageDataList is empty.");
            var isRunning = run.UID != 0 && GetGrandCarnivalEndTimeTicks(run) >= utcNow.Ticks
                && !(run.IsFinished() && record.IsOverAllLevel(record.useReleaseLevel));
            if (run.stageDataList.Count > 0 && (isRunning || run.remainObtainedStar > 0)) return false;
        }
        return RefreshGrandCarnival(record, utcNow);
    }

    /// On this day.
    static bool HasWonLargePresents(GrandCarnivalPlayData run, DateTime utcNow) =>
        !Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(run.finishedTicks), utcNow);

    /// Something was won in its wagons, and there is more to win.
    public static bool IsUnderWay(PlayerRecord record) =>
        record.grandCarnivalPlayData is { } run && (run.currStage, run.currLevel) is not ((0, _) or (1, <= 1));

    public static bool RefreshGrandCarnival(PlayerRecord record, DateTime utcNow)
    {
        var run = record.grandCarnivalPlayData ??= new();
        run.hasSmallPresents = record.IsOverAllLevel(record.useReleaseLevel) && HasWonLargePresents(run, utcNow);
        (run.levelCategoryID, run.startTicks) = (LevelCategory.GRANDCARNIVAL, utcNow.Ticks);
        run.IncreaseUID();
        // Levels that were lost in the last train are no tries at this one.
        record.GetUserPlayData(LevelCategory.GRANDCARNIVAL).loseStreakCount = 0;
        run.ClearLevels();
        new LevelDraw(record, run, "GrandCarnival")
        {
            NearCurrLevelThreshold = ConstDataManager.I.Data.grandCarnivalRandomLevelNearCurrLevelThreshold,
            MinReleaseLevel = ConstDataManager.I.Data.grandCarnivalRandomLevelMinReleaseLevel, Direction = -1,
            HasSmallPresents = run.hasSmallPresents, WinCount = record.GetPace(),
            IsFree = (level, _) => record.allStarArenaPlayData?.ContainsReleaseLevel(level) != true,
            WasJustPlayed = level => record.allStarArenaPlayData?.previousLevels.Contains(level) == true,
        }.Fill();
        record.LayOutPrizes(run.stageDataList.SelectMany(static stage => stage.levelDataList).Select(static level => level.rewardID));
        return true;
    }

    /// Whether there is a level left to play, or to be paid for.
    public static bool IsGrandCarnivalPlaying(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.GrandCarnival) && !player.IsAbusingState() && player.GrandCarnivalPlayData is { UID: > 0 } run
            && !run.IsFinished();

    /// A won level waits there for its coins and its present.
    public static bool HasWonLevel(PlayerView player) => IsGrandCarnivalPlaying(player) && player.GrandCarnivalPlayData!.remainObtainedStar > 0;

    /// Until the next week.
    public static bool HasWonAll(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.GrandCarnival)
            && (player.GrandCarnivalPlayData is not { } run || run.remainObtainedStar == 0 && run.IsFinished());

    /// Its time has passed, and nothing of it waits to be handed over.
    public static bool IsGrandCarnivalOver(GrandCarnivalPlayData run) =>
        run.remainObtainedStar == 0 && GetGrandCarnivalEndTimeTicks(run) <= GameTimeManager.UtcNow.Ticks;

    /// The first Monday, 8 o'clock, after its start. Small presents are gone at midnight: new wagons bring all large ones, also to who has played on.
    public static long GetGrandCarnivalEndTimeTicks(GrandCarnivalPlayData data)
    {
        var hours = TimeSpan.FromHours(8).Ticks;
        if (data.startTicks <= hours) return 0;
        var monday = Calendar.GetWeekEndTimeTicks(data.startTicks - hours) + hours;
        if (!data.hasSmallPresents) return monday;
        return Math.Min(monday, Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(data.finishedTicks))).Ticks);
    }
}

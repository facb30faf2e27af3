namespace Fernwick;

/// The carnival: a course of levels for each week, from Monday to Monday. For those who have won the whole road the next one follows at once.
public static class GrandCarnivalRules
{
    /// So long after their end, wagons that were left half won are still remembered.
    static readonly TimeSpan longestBreak = TimeSpan.FromDays(14);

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
    public static bool IsUnderWay(GrandCarnivalPlayData? run) => run is not null && (run.currStage, run.currLevel) is not ((0, _) or (1, <= 1));

    /// The last level of the train carries it.
    public static ALevelCategoryPlayData.LevelData? FindGrandPrize(GrandCarnivalPlayData run) =>
        run.stageDataList.MaxBy(static stage => stage.stage)?.levelDataList.FindLast(static level => level.rewardID != 0);

    /// The next wagons begin where these were left.
    static bool IsWorthGoingOn(GrandCarnivalPlayData run, DateTime utcNow) => IsUnderWay(run) && !run.IsFinished() && !run.hasSmallPresents
        && GetGrandCarnivalEndTimeTicks(run) + longestBreak.Ticks >= utcNow.Ticks;

    public static bool RefreshGrandCarnival(PlayerRecord record, DateTime utcNow)
    {
        var run = record.grandCarnivalPlayData ??= new();
        var left = IsWorthGoingOn(run, utcNow) ? run.stageDataList.ToArray() : [];
        var (stage, level) = (run.currStage, run.currLevel);
        run.hasSmallPresents = record.IsOverAllLevel(record.useReleaseLevel) && HasWonLargePresents(run, utcNow);
        (run.levelCategoryID, run.startTicks) = (LevelCategory.GRANDCARNIVAL, utcNow.Ticks);
        run.IncreaseUID();
        // Levels that were lost in the last train are no tries at this one.
        record.GetUserPlayData(LevelCategory.GRANDCARNIVAL).loseStreakCount = 0;
        run.ClearLevels();
        run.stageDataList.AddRange(left.Where(won => won.stage < stage));
        new LevelDraw(record, run, "GrandCarnival")
        {
            NearCurrLevelThreshold = ConstDataManager.I.Data.grandCarnivalRandomLevelNearCurrLevelThreshold,
            MinReleaseLevel = ConstDataManager.I.Data.grandCarnivalRandomLevelMinReleaseLevel, Direction = -1,
            KnownLevels = ConstDataManager.I.Data.grandCarnivalRandomLevelKnownLevels,
            Themes = ConstDataManager.I.Data.grandCarnivalThemeElements,
            HasSmallPresents = run.hasSmallPresents, WinCount = record.GetPace(), FirstStage = left.Length == 0 ? 1 : stage,
            IsFree = (level, _) => record.allStarArenaPlayData?.ContainsReleaseLevel(level) != true,
            WasJustPlayed = level => record.allStarArenaPlayData?.previousLevels.Contains(level) == true,
        }.Fill();
        if (Array.Find(left, old => old.stage == stage) is { } open && run.GetStageData(stage) is { } next)
            (run.currStage, run.currLevel) = (stage, FindPlace(open, level, next));
        // What closed wagons have shown stays in them.
        record.LayOutPrizes(GetPrizes(run.stageDataList).Except(GetPrizes(left)));
        return true;
    }

    static IEnumerable<int> GetPrizes(IEnumerable<ALevelCategoryPlayData.StageData> stages) =>
        stages.SelectMany(static stage => stage.levelDataList).Select(static level => level.rewardID);

    /// In a wagon that may be longer or shorter than the old one: so far behind the last present that was won there, but not behind any other.
    static int FindPlace(ALevelCategoryPlayData.StageData old, int level, ALevelCategoryPlayData.StageData next)
    {
        var (won, presents) = (GetPresentLevels(old).FindAll(place => place < level), GetPresentLevels(next));
        if (won.Count >= presents.Count) return 1;
        return Math.Min(level + (won.Count == 0 ? 0 : presents[won.Count - 1] - won[^1]), presents[won.Count]);

        static List<int> GetPresentLevels(ALevelCategoryPlayData.StageData stage) =>
            stage.levelDataList.FindAll(static data => data.rewardID != 0).ConvertAll(static data => data.stageLevel);
    }

    /// What all levels of a wagon have among their goals; 0 for nothing.
    public static int FindTheme(PlayerRecord record, ALevelCategoryPlayData.StageData stage) =>
        Array.Find(ConstDataManager.I.Data.grandCarnivalThemeElements,
            theme => stage.levelDataList.TrueForAll(level => LevelFiles.HasGoal(record.levelGroupID, level.releaseLevel, theme)));

    /// Whether there is a level left to play, or to be paid for.
    public static bool IsGrandCarnivalPlaying(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.GrandCarnival) && !player.IsAbusingState() && player.GrandCarnivalPlayData is { UID: > 0 } run
            && !run.IsFinished();

    /// A won level waits there for its coins and its present.
    public static bool HasWonLevel(PlayerView player) => IsGrandCarnivalPlaying(player) && player.GrandCarnivalPlayData!.remainObtainedStar > 0;

    /// One was won, and it was not the last.
    public static bool HasNextLevel(PlayerView player) => HasWonLevel(player) && player.GrandCarnivalPlayData is { } run
        && run.GetPlace(run.currStage, run.currLevel) < run.GetLevelCount();

    /// A won level has brought no present, and the next one of its wagon can be paid.
    public static bool MayGoOn(PlayerView player) => HasWonLevel(player) && player.GrandCarnivalPlayData is { } run
        && run.GetCurrLevelData() is { rewardID: 0 } && run.GetCurrStageData()!.GetLevelData(run.currLevel + 1) is not null
        && GetGrandCarnivalEndTimeTicks(run) > GameTimeManager.UtcNow.Ticks && !LevelFare.Ticket.NotEnoughNow(player, GameTimeManager.UtcNow.Ticks);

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

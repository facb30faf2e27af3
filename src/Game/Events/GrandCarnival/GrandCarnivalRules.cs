namespace Fernwick;

/// <summary>Rules of the carnival: a new run each week, from Monday to Monday, whose levels are in wagons. Players who have won all main levels get a
/// new run as soon as they have finished the last one.</summary>
public static class GrandCarnivalRules
{
    /// <summary>Longest time after the end of an unfinished run in which the next run continues it.</summary>
    static readonly TimeSpan _longestBreak = TimeSpan.FromDays(14);

    /// <summary>Begins a new run if the old one is over, and returns true if it did. The old run stays until its won level is paid.</summary>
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

    /// <summary>True if the player has finished a run with large presents on this day.</summary>
    static bool HasWonLargePresents(GrandCarnivalPlayData run, DateTime utcNow) =>
        !Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(run.finishedTicks), utcNow);

    /// <summary>True if the player has won some levels of the run, but not all.</summary>
    public static bool IsUnderWay(GrandCarnivalPlayData? run) => run is not null && (run.currStage, run.currLevel) is not ((0, _) or (1, <= 1));

    /// <summary>Returns the level with the grand prize, which is the last one with a present.</summary>
    public static ALevelCategoryPlayData.LevelData? FindGrandPrize(GrandCarnivalPlayData run) =>
        run.stageDataList.MaxBy(static stage => stage.stage)?.levelDataList.FindLast(static level => level.rewardID != 0);

    /// <summary>True if the next run should begin where the player has stopped in this one.</summary>
    static bool IsWorthGoingOn(GrandCarnivalPlayData run, DateTime utcNow) => IsUnderWay(run) && !run.IsFinished() && !run.hasSmallPresents
        && GetGrandCarnivalEndTimeTicks(run) + _longestBreak.Ticks >= utcNow.Ticks;

    public static bool RefreshGrandCarnival(PlayerRecord record, DateTime utcNow)
    {
        var run = record.grandCarnivalPlayData ??= new();
        var left = IsWorthGoingOn(run, utcNow) ? run.stageDataList.ToArray() : [];
        var (stage, level) = (run.currStage, run.currLevel);
        run.hasSmallPresents = record.IsOverAllLevel(record.useReleaseLevel) && HasWonLargePresents(run, utcNow);
        (run.levelCategoryID, run.startTicks) = (LevelCategory.GrandCarnival, utcNow.Ticks);
        run.IncreaseUID();
        // Lost tries of the last run don't count in this one.
        record.GetUserPlayData(LevelCategory.GrandCarnival).loseStreakCount = 0;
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
        // Presents that the old wagons have shown keep their contents.
        record.LayOutPrizes(GetPrizes(run.stageDataList).Except(GetPrizes(left)));
        return true;
    }

    static IEnumerable<int> GetPrizes(IEnumerable<ALevelCategoryPlayData.StageData> stages) =>
        stages.SelectMany(static stage => stage.levelDataList).Select(static level => level.rewardID);

    /// <summary>Returns the level at which the player goes on in a new wagon, which may be longer or shorter than the old one. The player keeps the
    /// presents that were won, and the levels won after the last of them, but can't skip the next present.</summary>
    static int FindPlace(ALevelCategoryPlayData.StageData old, int level, ALevelCategoryPlayData.StageData next)
    {
        var (won, presents) = (GetPresentLevels(old).FindAll(place => place < level), GetPresentLevels(next));
        if (won.Count >= presents.Count) return 1;
        return Math.Min(level + (won.Count == 0 ? 0 : presents[won.Count - 1] - won[^1]), presents[won.Count]);

        static List<int> GetPresentLevels(ALevelCategoryPlayData.StageData stage) =>
            stage.levelDataList.FindAll(static data => data.rewardID != 0).ConvertAll(static data => data.stageLevel);
    }

    /// <summary>Returns the element that all levels of a wagon have among their goals; 0 for none.</summary>
    public static int FindTheme(PlayerRecord record, ALevelCategoryPlayData.StageData stage) =>
        Array.Find(ConstDataManager.I.Data.grandCarnivalThemeElements,
            theme => stage.levelDataList.TrueForAll(level => LevelFiles.HasGoal(record.levelGroupID, level.releaseLevel, theme)));

    /// <summary>True if a level is left to play, or to be paid.</summary>
    public static bool IsGrandCarnivalPlaying(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.GrandCarnival) && !player.IsAbusingState() && player.GrandCarnivalPlayData is { UID: > 0 } run
            && !run.IsFinished();

    /// <summary>True if a won level waits for its coins and its present.</summary>
    public static bool HasWonLevel(PlayerView player) => IsGrandCarnivalPlaying(player) && player.GrandCarnivalPlayData!.remainObtainedStar > 0;

    /// <summary>True if a won level waits, and it was not the last one.</summary>
    public static bool HasNextLevel(PlayerView player) => HasWonLevel(player) && player.GrandCarnivalPlayData is { } run
        && run.GetPlace(run.currStage, run.currLevel) < run.GetLevelCount();

    /// <summary>True if the player can begin the next level without seeing the carnival before. The won level must have no present, and the next one
    /// must be in the same wagon and affordable.</summary>
    public static bool MayGoOn(PlayerView player) => HasWonLevel(player) && player.GrandCarnivalPlayData is { } run
        && run.GetCurrLevelData() is { rewardID: 0 } && run.GetCurrStageData()!.GetLevelData(run.currLevel + 1) is not null
        && GetGrandCarnivalEndTimeTicks(run) > GameTimeManager.UtcNow.Ticks && !LevelFare.Ticket.NotEnoughNow(player, GameTimeManager.UtcNow.Ticks);

    /// <summary>True after the last level, until the next run begins.</summary>
    public static bool HasWonAll(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.GrandCarnival)
            && (player.GrandCarnivalPlayData is not { } run || run.remainObtainedStar == 0 && run.IsFinished());

    /// <summary>True if the time of the run is over, and no won level waits to be paid.</summary>
    public static bool IsGrandCarnivalOver(GrandCarnivalPlayData run) =>
        run.remainObtainedStar == 0 && GetGrandCarnivalEndTimeTicks(run) <= GameTimeManager.UtcNow.Ticks;

    /// <summary>Returns when the run ends, in UTC ticks: on the next Monday at 8:00 UTC. A run with small presents ends at midnight, since the next
    /// day brings a run with large ones.</summary>
    public static long GetGrandCarnivalEndTimeTicks(GrandCarnivalPlayData data)
    {
        var hours = TimeSpan.FromHours(8).Ticks;
        if (data.startTicks <= hours) return 0;
        var monday = Calendar.GetWeekEndTimeTicks(data.startTicks - hours) + hours;
        if (!data.hasSmallPresents) return monday;
        return Math.Min(monday, Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(data.finishedTicks))).Ticks);
    }
}

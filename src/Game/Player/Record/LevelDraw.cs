namespace Fernwick;

/// <summary>Fills the stages of a run with main levels that the player has won before. Each place asks for levels that are meant to take a certain
/// number of tries. If none of them is left, others are used, and in the end the same level twice: a run never has gaps.</summary>
sealed class LevelDraw(PlayerRecord record, ALevelCategoryPlayData run, string name)
{
    const int MostPasses = 3000;

    readonly int _maxLevel = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel ?? 1;
    readonly HashSet<int> _missingLevels = [];

    /// <summary>Number of levels just before the player's own that are left out.</summary>
    public int NearCurrLevelThreshold { get; init; }
    public int MinReleaseLevel { get; init; }

    /// <summary>Number of latest levels that the player still remembers, at most half of all. They are used only if no others are left.</summary>
    public int KnownLevels { get; init; }

    /// <summary>Direction in which the lists of levels are read: 1 or -1.</summary>
    public int Direction { get; init; }

    /// <summary>True for another run on the same day, which has smaller rewards.</summary>
    public bool HasSmallPresents { get; init; }

    /// <summary>Number of levels that the player wins during a parade.
    /// Places in the run that are meant for players with more wins are left out.</summary>
    public int WinCount { get; init; } = int.MaxValue;

    /// <summary>Stages before this one have their levels already.</summary>
    public int FirstStage { get; init; } = 1;

    /// <summary>IDs of elements that can be the theme of a stage: all its levels then have this element among their goals. Stages for which there are
    /// too few such levels get no theme. Each run begins with another theme.</summary>
    public int[] Themes { get; init; } = [];
    public Func<bool> IsFull { get; init; } = static () => false;

    /// <summary>Returns false for levels that another run uses, or that are not meant for this one.</summary>
    public Func<int, TryDifficultySequenceData, bool> IsFree { get; init; } = static (_, _) => true;

    /// <summary>Returns whether the player may just have met the level in another run. Such levels are used only if no others are left.</summary>
    public Func<int, bool> WasJustPlayed { get; init; } = static _ => false;

    public void Fill()
    {
        var places = DataManager.I.GetLevelCategoryStageLevelDataList(run.levelCategoryID)
            .FindAll(place => place.stage >= FirstStage && place.winCount <= WinCount);
        var known = Math.Min(KnownLevels, record.level / 2);
        FillWithThemes(places, level => record.level - level > known && IsNew(level));
        FillFromLists(places, level => record.level - level > known && IsNew(level));
        if (known > 0) FillFromLists(places, IsNew);
        FillFromLists(places, level => !run.ContainsReleaseLevel(level));
        if (places.Count > 0 && !IsFull())
        {
            if (DataManager.I.GetDatas<RandomLevelListData>().Length == 0) Report(places);
            FillFromAll(places);
            FillFromLists(places, static _ => true);
            Report(places);
        }
        for (var i = places.Count - 1; i >= 0 && !IsFull(); i--) Add(places[i], World.Current.Random.Range(1, _maxLevel));
        foreach (var stage in run.stageDataList)
        {
            stage.levelDataList.Sort(static (left, right) => left.stageLevel.CompareTo(right.stageLevel));
            for (var i = 0; i < stage.levelDataList.Count; i++) stage.levelDataList[i].stageLevel = i + 1;
        }
        run.stageDataList.Sort(static (left, right) => left.stage.CompareTo(right.stage));
        Log.Info("Protocol", $"{run}");

        bool IsNew(int level) => !run.ContainsReleaseLevel(level) && !WasJustPlayed(level);
    }

    static int[][] Lists => Array.ConvertAll(DataManager.I.GetDatas<RandomLevelListData>(),
        static row => row.randomLevelList);

    /// <summary>Fills whole stages with levels of the same theme. Stages for which there are too few stay empty.</summary>
    void FillWithThemes(List<LevelCategoryStageLevelData> places, Func<int, bool> mayTake)
    {
        var lists = Lists;
        if (lists.Length == 0 || Themes.Length == 0) return;
        var first = (int)(run.UID * (uint)places.Count % (uint)Themes.Length);
        var themes = Themes[first..].Concat(Themes[..first]).ToList();
        foreach (var stage in places.GroupBy(static place => place.stage).Select(static stage => stage.ToArray()).ToArray())
        {
            var levels = new List<int>();
            var theme = themes.Find(theme =>
            {
                levels.Clear();
                return Array.TrueForAll(stage, place =>
                {
                    if (FindInLists(place, lists, level => mayTake(level) && !levels.Contains(level)
                        && LevelFiles.HasGoal(record.levelGroupID, level, theme)) is not { } level) return false;
                    levels.Add(level);
                    return true;
                });
            });
            if (theme == 0) continue;
            themes.Remove(theme);
            foreach (var (place, level) in stage.Zip(levels)) Add(place, level);
            places.RemoveAll(stage.Contains);
        }
    }

    void FillFromLists(List<LevelCategoryStageLevelData> places, Func<int, bool> mayTake)
    {
        var lists = Lists;
        if (lists.Length == 0) return;
        for (var i = 0; i < places.Count && !IsFull(); i++)
        {
            if (FindInLists(places[i], lists, mayTake) is not { } level) continue;
            Add(places[i], level);
            places.RemoveAt(i--);
        }
    }

    /// <summary>Goes on at the position where the last search has stopped, at most once through all lists. Returns null if no level fits.</summary>
    int? FindInLists(LevelCategoryStageLevelData place, int[][] lists, Func<int, bool> mayTake)
    {
        for (var pass = Math.Min(MostPasses, lists.Sum(static list => list.Length)); pass > 0; pass--)
        {
            foreach (var tryCount in place.targetTryCounts)
            {
                var level = Walk(run.GetLastRandomLevelIndexData(tryCount), lists);
                if (level <= _maxLevel && level >= MinReleaseLevel && FindUsable(level) is { } sequence && sequence.targetTryCount == tryCount
                    && mayTake(level) && IsFree(level, sequence)) return level;
            }
        }
        return null;
    }

    int Walk(ALevelCategoryPlayData.LastRandomLevelIndexData cursor, int[][] lists)
    {
        if (cursor.lastRandomLevelListDataIndex < 0 || cursor.lastRandomLevelListDataIndex >= lists.Length)
        {
            Log.Error("Protocol", $"Invalid randomLevelListDatas index : {cursor.lastRandomLevelListDataIndex}");
            cursor.lastRandomLevelListDataIndex = 0;
        }
        cursor.index += Direction;
        if (cursor.index < 0 || cursor.index >= lists[cursor.lastRandomLevelListDataIndex].Length)
        {
            cursor.lastRandomLevelListDataIndex = (cursor.lastRandomLevelListDataIndex + 1) % lists.Length;
            cursor.index = Direction > 0 ? 0 : lists[cursor.lastRandomLevelListDataIndex].Length - 1;
        }
        return lists[cursor.lastRandomLevelListDataIndex].ElementAtOrDefault(cursor.index);
    }

    void FillFromAll(List<LevelCategoryStageLevelData> places)
    {
        var levels = new List<int>();
        for (var level = Math.Max(MinReleaseLevel, 1); level < _maxLevel; level++)
            if (FindUsable(level) is not null && !run.ContainsReleaseLevel(level)) levels.Add(level);
        while (places.Count > 0 && levels.Count > 0 && !IsFull()) Add(places.PopAt(0), levels.PopRandom());
    }

    /// <summary>Returns null for levels that are missing, not won yet, or too near to the player's own, and for levels with a lesson.</summary>
    TryDifficultySequenceData? FindUsable(int level)
    {
        if (record.level - level <= NearCurrLevelThreshold) return null;
        if (DataManager.I.FindTutorialData(LevelIDType.Release, record.levelGroupID, level, TutorialConditionType.InGamePlayStart) is not null)
            return null;
        if (DataManager.I.GetReleaseLevelData(record.levelGroupID, level) is not { } release)
            return Miss(level, $"Not found ReleaseLevelData. ReleaseLevelGroup : {record.levelGroupID}, ReleaseLevel : {level}");
        return DataManager.I.GetTryDifficultySequenceData(release.fileGroup, release.fileLevel)
            ?? Miss(level, $"Not found TryDifficultySequenceData. ReleaseLevelGroup : {release.fileGroup}, ReleaseLevel : {release.fileLevel}");
    }

    TryDifficultySequenceData? Miss(int level, string message)
    {
        if (_missingLevels.Add(level)) Log.Error("Protocol", message);
        return null;
    }

    void Add(LevelCategoryStageLevelData place, int releaseLevel)
    {
        if (run.GetStageData(place.stage) is not { } stage) run.stageDataList.Add(stage = new() { stage = place.stage });
        var (rewardID, box) = HasSmallPresents ? (place.smallRewardID, place.smallRewardBoxLevel) : (place.rewardID, place.rewardBoxLevel);
        stage.levelDataList.Add(new()
        {
            stageLevel = place.level, releaseLevel = releaseLevel, rewardID = rewardID, skillID = place.skillID, rewardBoxLevel = box,
        });
    }

    void Report(List<LevelCategoryStageLevelData> places)
    {
        if (places.Count == 0 || IsFull()) return;
        var left = places.Select(static place => $"stage : {place.stage}, level : {place.level}");
        Log.Error("Protocol", $"Not enough level pool for {name} random level. "
            + $"Remain StageLevelData count : {places.Count}\n{string.Join('\n', left)}");
    }
}

namespace Fernwick;

/// Fills the stages of a run with levels of the main line that lie behind the player. Each place asks for levels that take so many
/// tries; those of the last days are left out. Where no such level is left, others stand in, so that a run never has gaps. Only where a player
/// has come past too few of them, one is there twice.
sealed class LevelDraw(PlayerRecord record, ALevelCategoryPlayData run, string name)
{
    const int MostPasses = 3000;

    readonly int maxLevel = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel ?? 1;
    readonly HashSet<int> missingLevels = [];

    /// So many levels before the player's own are left out.
    public int NearCurrLevelThreshold { get; init; }
    public int MinReleaseLevel { get; init; }

    /// So many are still in the player's mind. They are taken where no others are left, and never make up more than half of the way.
    public int KnownLevels { get; init; }

    /// Which way the lists of levels are walked: 1 or -1.
    public int Direction { get; init; }

    /// Those for a further run on the same day.
    public bool HasSmallPresents { get; init; }

    /// Who wins less has none of the places for more.
    public int WinCount { get; init; } = int.MaxValue;

    /// Those before it are there already.
    public int FirstStage { get; init; } = 1;

    /// The levels of a stage have one of these among their goals, where there are enough of them. Each run begins with another one.
    public int[] Themes { get; init; } = [];
    public Func<bool> IsFull { get; init; } = static () => false;

    /// Whether other runs leave the level free.
    public Func<int, TryDifficultySequenceData, bool> IsFree { get; init; } = static (_, _) => true;

    /// Whether the player may have met the level elsewhere yesterday. It is taken where no other one is left.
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
            if (DataManager.I.GetDatas<RandomLevelListData>(DataManager.Key.RandomLevelListData).Length == 0) Report(places);
            FillFromAll(places);
            FillFromLists(places, static _ => true);
            Report(places);
        }
        for (var i = places.Count - 1; i >= 0 && !IsFull(); i--) Add(places[i], World.Current.Random.Range(1, maxLevel));
        foreach (var stage in run.stageDataList)
        {
            stage.levelDataList.Sort(static (left, right) => left.stageLevel.CompareTo(right.stageLevel));
            for (var i = 0; i < stage.levelDataList.Count; i++) stage.levelDataList[i].stageLevel = i + 1;
        }
        run.stageDataList.Sort(static (left, right) => left.stage.CompareTo(right.stage));
        Log.Info("Protocol", $"{run}");

        bool IsNew(int level) => !run.ContainsReleaseLevel(level) && !WasJustPlayed(level);
    }

    static int[][] Lists => Array.ConvertAll(DataManager.I.GetDatas<RandomLevelListData>(DataManager.Key.RandomLevelListData),
        static row => row.randomLevelList);

    /// A stage has its theme in all of its levels, or none.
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

    /// Walks on where the last run stopped, and not further than once through all lists.
    int? FindInLists(LevelCategoryStageLevelData place, int[][] lists, Func<int, bool> mayTake)
    {
        for (var pass = Math.Min(MostPasses, lists.Sum(static list => list.Length)); pass > 0; pass--)
        {
            foreach (var tryCount in place.targetTryCounts)
            {
                var level = Walk(run.GetLastRandomLevelIndexData(tryCount), lists);
                if (level <= maxLevel && level >= MinReleaseLevel && FindUsable(level) is { } sequence && sequence.targetTryCount == tryCount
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
        for (var level = Math.Max(MinReleaseLevel, 1); level < maxLevel; level++)
            if (FindUsable(level) is not null && !run.ContainsReleaseLevel(level)) levels.Add(level);
        while (places.Count > 0 && levels.Count > 0 && !IsFull()) Add(places.PopAt(0), levels.PopRandom());
    }

    /// None for levels that the player has met just now or not yet, that teach something, or that don't exist.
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
        if (missingLevels.Add(level)) Log.Error("Protocol", message);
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

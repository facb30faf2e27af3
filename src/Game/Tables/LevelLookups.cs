namespace Fernwick;

using Key = DataManager.Key;

/// Levels, and how hard they are.
public static class LevelLookups
{
    public static LevelCategoryData? GetLevelCategoryData(this DataManager dataManager, int id) =>
        dataManager.GetData<LevelCategoryData>(id);
    public static LevelOverrideBySkillData? GetLevelOverrideBySkillData(this DataManager dataManager, int skillID) =>
        dataManager.GetData<LevelOverrideBySkillData>(skillID);
    public static RandomLevelListData? GetRandomLevelListData(this DataManager dataManager, int id) =>
        dataManager.GetData<RandomLevelListData>(id);
    public static VersionData? GetVersionData(this DataManager dataManager, string version) =>
        dataManager.GetData<VersionData>(version);

    // ---- numbers of levels

    /// Returns the row of a level. For the special groups `ELEMENT_TEST` and `MODIFIED`, that is the row of the same file in the players' own count.
    public static ReleaseLevelData? GetReleaseLevelData(this DataManager dataManager, int releaseGroup, int releaseLevel)
    {
        if (releaseGroup is LevelGroup.ElementTest)
            return dataManager.FindReleaseLevelDataByFileLevel(SpecialLevels.GetElementTestLevelGroupID(releaseLevel, true),
                SpecialLevels.GetElementTestLevel(releaseLevel, false));
        if (releaseGroup is LevelGroup.Modified)
            return dataManager.FindReleaseLevelDataByFileLevel(SpecialLevels.GetModifiedLevelGroupID(releaseLevel, true),
                SpecialLevels.GetModifiedLevel(releaseLevel, false));
        return dataManager.GetData<ReleaseLevelData>(ReleaseLevelData.MakeID(releaseGroup, releaseLevel));
    }

    public static ReleaseLevelData? FindReleaseLevelDataByFileLevel(this DataManager dataManager, int fileGroup, int fileLevel) =>
        dataManager.FindData<ReleaseLevelData>(Key.ReleaseLevelData, row => row.fileGroup == fileGroup && row.fileLevel == fileLevel);

    public static List<ReleaseLevelData> GetReleaseLevelDataList(this DataManager dataManager, int releaseGroup) =>
        dataManager.FindDataList<ReleaseLevelData>(Key.ReleaseLevelData, row => row.releaseGroup == releaseGroup);

    // ---- difficulties

    public static TryDifficultySequenceData? GetTryDifficultySequenceData(this DataManager dataManager, int levelGroupID, int level) =>
        dataManager.GetData<TryDifficultySequenceData>(TryDifficultySequenceData.MakeID(levelGroupID, level));

    public static DifficultySequenceTemplateData? GetDifficultySequenceTemplateData(this DataManager dataManager, int id) =>
        dataManager.GetData<DifficultySequenceTemplateData>(id);
    public static DynamicDifficultyData? GetDynamicDifficultyData(this DataManager dataManager, int id) =>
        dataManager.GetData<DynamicDifficultyData>(id);
    public static DynamicDifficultyChangeDegreeData? GetDynamicDifficultyChangeDegreeData(this DataManager dataManager, int id) =>
        dataManager.GetData<DynamicDifficultyChangeDegreeData>(id);

    public static DisplayDifficultyData? FindDisplayDifficultyData(this DataManager dataManager, DisplayDifficultyType type) =>
        dataManager.FindData<DisplayDifficultyData>(Key.DisplayDifficultyData, row => row.displayDifficultyType == type);

    /// Returns how hard the screens call a level file. Null if a row is missing, which is logged.
    public static DisplayDifficultyData? GetDisplayDifficultyData(this DataManager dataManager, int fileGroup, int fileLevel)
    {
        if (dataManager.GetTryDifficultySequenceData(fileGroup, fileLevel) is not { displayDifficultyType: var type })
            Log.Error("Data", $"Not found TryDifficultySequenceData. fileGroup:{fileGroup}, fileLevel:{fileLevel}");
        else if (dataManager.FindDisplayDifficultyData(type) is { } row) return row;
        else Log.Error("Data", $"Not found DisplayDifficultyData. displayDifficultyType:{type}");
        return null;
    }

    /// Hard levels count more in the main line only.
    public static int GetLevelDifficultyBonusRate(this DataManager dataManager, int levelCategoryID, int fileGroup, int fileLevel) =>
        levelCategoryID == LevelCategory.Main ? dataManager.GetDisplayDifficultyData(fileGroup, fileLevel)?.rewardRate ?? 1 : 1;

    // Tables with a row for each ID and each number of colours (`pieceCount`).
    public static TryDifficultyData? GetTryDifficultyData(this DataManager dataManager, int id, int pieceCount) =>
        dataManager.GetOfColors<TryDifficultyData>(Key.TryDifficultyData, id, pieceCount);
    public static PieceInitRateData? GetPieceInitRateData(this DataManager dataManager, int id, int pieceCount) =>
        dataManager.GetOfColors<PieceInitRateData>(Key.PieceInitRateData, id, pieceCount);
    public static PieceEarlySpawnChanceData? GetPieceEarlySpawnChanceData(this DataManager dataManager, int id, int pieceCount) =>
        dataManager.GetOfColors<PieceEarlySpawnChanceData>(Key.PieceEarlySpawnChanceData, id, pieceCount);
    public static PieceSpawnChanceData? GetPieceSpawnChanceData(this DataManager dataManager, int id, int pieceCount) =>
        dataManager.GetOfColors<PieceSpawnChanceData>(Key.PieceSpawnChanceData, id, pieceCount);

    public static StartDifficultyData? GetStartDifficultyData(this DataManager dataManager, int id, int pieceCount) =>
        dataManager.GetOfColors<StartDifficultyData>(Key.StartDifficultyData, id, pieceCount);
    public static GeneralDifficultyData? GetGeneralDifficultyData(this DataManager dataManager, int id, int pieceCount) =>
        dataManager.GetOfColors<GeneralDifficultyData>(Key.GeneralDifficultyData, id, pieceCount);

    static T? GetOfColors<T>(this DataManager dataManager, Key key, int id, int pieceCount) where T : APieceCountData =>
        dataManager.GetData<T>(key, APieceCountData.MakeID(id, pieceCount));

    // ---- how results and absence change the difficulty

    public static AccessTimeDiffData? GetAccessTimeDiffData(this DataManager dataManager, int id) =>
        dataManager.GetData<AccessTimeDiffData>(id);
    public static LoseDegreeWeightData? GetLoseDegreeWeightData(this DataManager dataManager, int id) =>
        dataManager.GetData<LoseDegreeWeightData>(id);
    public static WinDegreeWeightData? GetWinDegreeWeightData(this DataManager dataManager, int id) =>
        dataManager.GetData<WinDegreeWeightData>(id);
    public static LoseStreakThresholdData? GetLoseStreakThresholdData(this DataManager dataManager, int id) =>
        dataManager.GetData<LoseStreakThresholdData>(id);
    public static WinStreakThresholdData? GetWinStreakThresholdData(this DataManager dataManager, int id) =>
        dataManager.GetData<WinStreakThresholdData>(id);
    public static HardWinStreakThresholdData? GetHardWinStreakThresholdData(this DataManager dataManager, int id) =>
        dataManager.GetData<HardWinStreakThresholdData>(id);

    /// Returns the row of the longest absence that the player has reached.
    public static AccessTimeDiffData? FindAccessTimeDiffData(this DataManager dataManager, float hours) =>
        FindHighest(dataManager.GetDatas<AccessTimeDiffData>(), static row => row.accessTimeDiff, reached => reached <= hours);

    public static LoseStreakThresholdData? FindLoseStreakThresholdDataByLoseStreakScore(this DataManager dataManager, int score) =>
        dataManager.FindReached<LoseStreakThresholdData>(Key.LoseStreakThresholdData, score);
    public static WinStreakThresholdData? FindWinStreakThresholdDataByWinStreakScore(this DataManager dataManager, int score) =>
        dataManager.FindReached<WinStreakThresholdData>(Key.WinStreakThresholdData, score);
    public static HardWinStreakThresholdData? FindHardWinStreakThresholdDataByScore(this DataManager dataManager, int score) =>
        dataManager.FindReached<HardWinStreakThresholdData>(Key.HardWinStreakThresholdData, score);

    static T? FindReached<T>(this DataManager dataManager, Key key, int score) where T : AStreakThresholdData =>
        FindHighest(dataManager.GetDatas<T>(key), static row => row.threshold, threshold => threshold <= score);

    /// Returns the sum of the steps of all thresholds between `oldScore` and `score`, and the ID of the last one. Both are 0 if there are none.
    public static (int Steps, int LastID) SumPassed<T>(this DataManager dataManager, Key key, int oldScore, int score)
        where T : AStreakThresholdData
    {
        var passed = dataManager.GetDatas<T>(key).Where(row => oldScore < row.threshold && row.threshold <= score).ToArray();
        return (passed.Sum(static row => row.Steps), passed.MaxBy(static row => row.threshold)?.ID ?? 0);
    }

    /// Returns the row with the highest minimum below this value. A minimum below 0 fits every value.
    public static LoseDegreeWeightData? GetLoseDegreeWeightDataByBlockerScorePermyriad(this DataManager dataManager, int blockerScorePermyriad)
    {
        var rows = dataManager.GetDatas<LoseDegreeWeightData>();
        if (FindHighest(rows, static row => row.blockerScorePermyriadMin, min => min < blockerScorePermyriad || min < 0) is { } found) return found;
        Log.Error("Data", $"Invalid blockerScorePermyriad : {blockerScorePermyriad}");
        return rows.MinBy(static row => row.blockerScorePermyriadMin);
    }

    public static WinDegreeWeightData? GetWinDegreeWeightDataByRemainMoveCount(this DataManager dataManager, int remainMoveCount)
    {
        var rows = dataManager.GetDatas<WinDegreeWeightData>();
        if (FindHighest(rows, static row => row.remainMoveMin, min => min < remainMoveCount || min < 0) is { } found) return found;
        Log.Error("Data", $"Invalid remainMoveCount : {remainMoveCount}");
        return rows.MinBy(static row => row.remainMoveMin);
    }

    /// Returns the row with the highest value of all that fit.
    static T? FindHighest<T>(T[] rows, Func<T, int> valueOf, Predicate<int> fits) where T : AData =>
        rows.Where(row => fits(valueOf(row))).MaxBy(valueOf);

    // ---- categories

    public static LevelCategoryStageLevelData? GetLevelCategoryStageLevelData(this DataManager dataManager, int levelCategoryID, int stage,
        int level) =>
        dataManager.GetData<LevelCategoryStageLevelData>(LevelCategoryStageLevelData.MakeID(levelCategoryID, stage, level));

    /// Returns the levels of a category in the order of play.
    public static List<LevelCategoryStageLevelData> GetLevelCategoryStageLevelDataList(this DataManager dataManager, int levelCategoryID) =>
        [.. dataManager.GetDatas<LevelCategoryStageLevelData>().Where(row => row.levelCategoryID == levelCategoryID)
            .OrderBy(static row => row.stage).ThenBy(static row => row.level)];

    /// Returns the row for the nearest `targetTryCount`. If there are several: the lowest `maxMoves` that is enough for the level, or else the
    /// highest.
    public static LevelCategoryAddMovesData? GetLevelCategoryAddMovesData(this DataManager dataManager, int levelCategoryID, int targetTryCount,
        int moves)
    {
        var rows = dataManager.FindDataList<LevelCategoryAddMovesData>(Key.LevelCategoryAddMovesData, row => row.ID == levelCategoryID);
        if (rows.Count == 0) return null;
        var nearest = rows.MinBy(row => Math.Abs(row.targetTryCount - targetTryCount))!.targetTryCount;
        rows.RemoveAll(row => row.targetTryCount != nearest);
        return rows.Where(row => row.maxMoves >= moves).MinBy(static row => row.maxMoves) ?? rows.MaxBy(static row => row.maxMoves);
    }

    /// Returns the row of this version of the game. Early versions began with a 0 instead of the major number of the release.
    public static VersionData? GetReleaseVersionData(string? version)
    {
        if (string.IsNullOrEmpty(version)) return null;
        return DataManager.I.GetVersionData(version[0] == '0' ? $"{ConstDataManager.I.Data.releaseMajorLevel}{version[1..]}" : version);
    }
}

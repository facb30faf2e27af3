namespace Fernwick;

using Key = DataManager.Key;

/// <summary>Finds the difficulty of levels, and the rules that make them harder or easier for a player.</summary>
public static class DifficultyLookups
{
    public static DisplayDifficultyData? FindDisplayDifficultyData(this DataManager dataManager, DisplayDifficultyType type) =>
        dataManager.FindData<DisplayDifficultyData>(Key.DisplayDifficultyData, row => row.displayDifficultyType == type);

    /// <summary>Returns the difficulty that the screens show for a level file. If a row is missing, logs an error and returns null.</summary>
    public static DisplayDifficultyData? GetDisplayDifficultyData(this DataManager dataManager, int fileGroup, int fileLevel)
    {
        if (dataManager.GetTryDifficultySequenceData(fileGroup, fileLevel) is not { displayDifficultyType: var type })
            Log.Error("Data", $"Not found TryDifficultySequenceData. fileGroup:{fileGroup}, fileLevel:{fileLevel}");
        else if (dataManager.FindDisplayDifficultyData(type) is { } row) return row;
        else Log.Error("Data", $"Not found DisplayDifficultyData. displayDifficultyType:{type}");
        return null;
    }

    /// <summary>Returns how many times a win counts. Hard levels count more, but only in the main line.</summary>
    public static int GetLevelDifficultyBonusRate(this DataManager dataManager, int levelCategoryID, int fileGroup, int fileLevel) =>
        levelCategoryID == LevelCategory.Main ? dataManager.GetDisplayDifficultyData(fileGroup, fileLevel)?.rewardRate ?? 1 : 1;

    // ---- changes of the difficulty by results and absence

    /// <summary>Returns the row of the longest absence that the player has reached.</summary>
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

    /// <summary>Returns the sum of the steps of all thresholds between `oldScore` and `score`, and the ID of the last one.
    /// Both are 0 if there are none.</summary>
    public static (int Steps, int LastID) SumPassed<T>(this DataManager dataManager, Key key, int oldScore, int score)
        where T : AStreakThresholdData
    {
        var passed = dataManager.GetDatas<T>(key).Where(row => oldScore < row.threshold && row.threshold <= score).ToArray();
        return (passed.Sum(static row => row.Steps), passed.MaxBy(static row => row.threshold)?.ID ?? 0);
    }

    /// <summary>Returns the row with the highest minimum below this value. A minimum below 0 fits every value.</summary>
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

    /// <summary>Returns the row with the highest value of all that fit.</summary>
    static T? FindHighest<T>(T[] rows, Func<T, int> valueOf, Predicate<int> fits) where T : AData =>
        rows.Where(row => fits(valueOf(row))).MaxBy(valueOf);

    // ---- rows by their ID

    public static TryDifficultySequenceData? GetTryDifficultySequenceData(this DataManager dataManager, int levelGroupID, int level) =>
        dataManager.GetData<TryDifficultySequenceData>(TryDifficultySequenceData.MakeID(levelGroupID, level));
    public static DifficultySequenceTemplateData? GetDifficultySequenceTemplateData(this DataManager dataManager, int id) =>
        dataManager.GetData<DifficultySequenceTemplateData>(id);
    public static DynamicDifficultyData? GetDynamicDifficultyData(this DataManager dataManager, int id) =>
        dataManager.GetData<DynamicDifficultyData>(id);
    public static DynamicDifficultyChangeDegreeData? GetDynamicDifficultyChangeDegreeData(this DataManager dataManager, int id) =>
        dataManager.GetData<DynamicDifficultyChangeDegreeData>(id);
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

    // ---- rows by their ID and the number of colours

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
}

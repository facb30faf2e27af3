namespace Fernwick;

/// <summary>The difficulty of the running level: the weights of its colours. They are chosen at the start.
/// In a level that adapts to its player, they change after each move.</summary>
public sealed partial class LevelDifficulty(InGameLogic logic) : ALevelRules(logic)
{
    public const int UsualEarlySpawnMoveCount = 3;

    TryDifficultyData? _tryDifficultyData;
    PieceInitRateData? _pieceInitRateData;
    PieceEarlySpawnChanceData? _pieceEarlySpawnChanceData;
    PieceSpawnChanceData? _pieceSpawnChanceData;

    /// <summary>IDs of the difficulties that an adapting level can have, from the hardest to the easiest.</summary>
    List<int> _tryDifficultyIDListForDynamicDifficulty = [];
    NormalizedDynamicDifficultyData? _normalizedDynamicDifficultyData;

    /// <summary>Moves with an easy difficulty. After too many of them the level gets harder, and the count starts again.</summary>
    int _easyDifficultyMoveCount;

    /// <summary>Settings of this level that don't depend on its current difficulty.</summary>
    public TryDifficultySequenceData? SequenceData { get; private set; }

    public bool IsSet => _tryDifficultyData is not null;
    public int StartDifficultyID { get; private set; }
    public int GetCurrTryDifficultyID() => _tryDifficultyData?.ID ?? 0;
    public NormalizedDynamicDifficultyData? NormalizedDynamicDifficultyData => _normalizedDynamicDifficultyData;

    // In parts of 10,000. `InitPieceConnectionPermyriad`: share of the pieces on the first board that touch a piece of their own colour.
    // `PowerUpLineDirBlockerTargetPermyriad`: chance that a new firecracker points in the direction with more goals. `Consecutive...`: how often
    // a new piece lands on its own colour; 5000 is as often as by chance. `...ToBoard`: the same for pieces that land on the visible board.
    public int InitPieceConnectionPermyriad { get; set; }
    public int PowerUpLineDirBlockerTargetPermyriad { get; private set; }
    public int ConsecutivePieceSpawnProbability { get; private set; }
    public int ConsecutivePieceSpawnProbabilityToBoard { get; private set; }

    /// <summary>Number of moves at the start that have colour weights of their own.</summary>
    public int EarlySpawnMoveCount { get; private set; }

    // ---- the weight of each colour, by its index in the level; null if the tables lack it

    public int? GetInitRateAt(int index) => _pieceInitRateData?.GetInitRateAt(index);
    public int? GetEarlySpawnChanceAt(int index) => _pieceEarlySpawnChanceData?.GetEarlySpawnChanceAt(index);
    public int? GetSpawnChanceAt(int index) => _pieceSpawnChanceData?.GetSpawnChanceAt(index);

    // ---- the start of a level

    public void Reset()
    {
        InitPieceConnectionPermyriad = PowerUpLineDirBlockerTargetPermyriad = 0;
        EarlySpawnMoveCount = -1;
        _tryDifficultyData = null;
        _pieceInitRateData = null;
        _pieceEarlySpawnChanceData = null;
        _pieceSpawnChanceData = null;
        _easyDifficultyMoveCount = 0;
        MoveProgressStatusUnitList.Clear();
    }

    /// <summary>Called before the spawn entries are made, which take their weights from here.</summary>
    public void InitDifficulty()
    {
        var constants = Manager.ConstData;
        InitPieceConnectionPermyriad = constants.defaultInitPieceConnectionPermyriad;
        PowerUpLineDirBlockerTargetPermyriad = constants.defaultPowerUpLineDirBlockerTargetPermyriad;
        ConsecutivePieceSpawnProbability = constants.defaultConsecutivePieceSpawnProbability;
        ConsecutivePieceSpawnProbabilityToBoard = constants.defaultConsecutivePieceSpawnProbabilityToBoard;

        SequenceData = DataManager.I.GetTryDifficultySequenceData(Manager.StartInfo.fileLevelGroupID, Manager.StartInfo.fileLevelID);
        EarlySpawnMoveCount = SequenceData?.earlySpawnMoveCount ?? UsualEarlySpawnMoveCount;
        StartDifficultyID = FindStartDifficultyID();
        ChangeTryDifficulty(StartDifficultyID);
    }

    int FindStartDifficultyID()
    {
        var id = Manager.StartInfo.dynamicDifficultyID;
        if (id == 0) return Manager.StartInfo.tryDifficultyID;
        if (DataManager.I.GetDynamicDifficultyData(id) is not { } row) return 0;
        var steps = GetSteps(row);
        if (steps.Count == 0)
        {
            Log.Error("Level", $"Invalid DynamicDifficultyData. ID : {id}, PieceColorCount : {Logic.Spawner.GetAvailableColorCount()}");
            return 0;
        }
        return steps[Math.Clamp(steps.Count * row.startDifficultyIndexPermyriad / Numbers.Permyriad, 0, steps.Count - 1)];
    }

    List<int> GetSteps(DynamicDifficultyData row)
    {
        var steps = new List<int>();
        foreach (var id in ConstDataManager.I.Data.GetTryDifficultyIDListForDynamicDifficulty(Logic.Spawner.GetAvailableColorCount()))
            if ((row.minDifficultyID == 0 || id >= row.minDifficultyID) && (row.maxDifficultyID == 0 || id <= row.maxDifficultyID)) steps.Add(id);
        return steps;
    }

    /// <summary>Called when the board is built. `dynamicDifficultyID`: 0 if the level keeps its difficulty.</summary>
    internal void SetDynamicDifficulty(int maxMove, int maxBlockerScore, int dynamicDifficultyID)
    {
        _tryDifficultyIDListForDynamicDifficulty = [];
        _normalizedDynamicDifficultyData = null;
        if (dynamicDifficultyID == 0) return;
        if (DataManager.I.GetDynamicDifficultyData(dynamicDifficultyID) is not { } row)
        {
            Log.Error("Level", $"Not found DynamicDifficultyData. ID : {dynamicDifficultyID}");
            return;
        }
        _tryDifficultyIDListForDynamicDifficulty = GetSteps(row);
        Log.Info("Level", $"Difficulty ID list for DynamicDifficulty\n{string.Join(", ", _tryDifficultyIDListForDynamicDifficulty)}");
        _normalizedDynamicDifficultyData = NormalizedDynamicDifficultyData.CreateInstance(maxMove, maxBlockerScore, dynamicDifficultyID);
    }

    // ---- changes

    public void ChangeTryDifficulty(int tryDifficultyID) => ChangeTryDifficulty(tryDifficultyID, tryDifficultyID);

    /// <summary>`idOfValues`: the difficulty whose values are used. It may differ from `tryDifficultyID`, which is logged.</summary>
    void ChangeTryDifficulty(int tryDifficultyID, int idOfValues)
    {
        _tryDifficultyData = FindDifficulty(tryDifficultyID);
        if (_tryDifficultyData is null && tryDifficultyID != 0)
            Log.Error("Level",
                $"Not found TryDifficultyData. ID : {tryDifficultyID}, PieceCount : {Logic.Spawner.GetAvailableColorCount()}, "
                    + $"FileGroupID : {Manager.StartInfo.fileLevelGroupID}, FileLevel : {Manager.StartInfo.fileLevelID}");
        if (FindDifficulty(idOfValues) is { } values) ApplyDifficulty(values);

        TryDifficultyData? FindDifficulty(int id) => DataManager.I.GetTryDifficultyData(id, Logic.Spawner.GetAvailableColorCount());
    }

    void ApplyDifficulty(TryDifficultyData values)
    {
        InitPieceConnectionPermyriad = values.initPieceConnection;
        PowerUpLineDirBlockerTargetPermyriad = values.powerUpLineDirBlockerTarget;
        ConsecutivePieceSpawnProbability = values.consecutivePieceSpawnProbability;
        ConsecutivePieceSpawnProbabilityToBoard = values.consecutivePieceSpawnProbabilityToBoard;

        var data = DataManager.I;
        _pieceInitRateData = data.GetPieceInitRateData(values.defaultPieceInitRate, values.pieceCount);
        _pieceEarlySpawnChanceData = data.GetPieceEarlySpawnChanceData(values.defaultPieceEarlySpawnChance, values.pieceCount);
        _pieceSpawnChanceData = data.GetPieceSpawnChanceData(values.defaultPieceSpawnChance, values.pieceCount);

        var index = 0;
        foreach (var info in Logic.Spawner.SpawnInfos)
        {
            if (!info.isPiece) continue;
            // Keep the old weights if the tables lack a row.
            info.earlySpawnChance = _pieceEarlySpawnChanceData?.GetEarlySpawnChanceAt(index) ?? info.earlySpawnChance;
            info.spawnChance = _pieceSpawnChanceData?.GetSpawnChanceAt(index) ?? info.spawnChance;
            index++;
        }
    }

    // ---- after each move, in levels that adapt

    public void CheckDynamicDifficulty()
    {
        var remainMove = Goals.MoveCount;
        if (_normalizedDynamicDifficultyData?.GetMoveData(remainMove) is not { } expected) return;
        var steps = _tryDifficultyIDListForDynamicDifficulty;
        if (steps.Count == 0) return;

        var current = Math.Max(steps.IndexOf(GetCurrTryDifficultyID()), 0);
        var next = steps[Math.Clamp(current + TakeDifficultyChange(expected.blockerScore), 0, steps.Count - 1)];
        if (next != 0)
        {
            // The last move has the values of the easiest difficulty, whatever is logged.
            if (remainMove == 1 && steps[^1] != 0) ChangeTryDifficulty(next, steps[^1]);
            else ChangeTryDifficulty(next);
        }
        if (_tryDifficultyData?.ID >= ConstDataManager.I.Data.easyThresholdForDynamicDifficulty) _easyDifficultyMoveCount++;
    }

    /// <summary>Returns the steps by which the difficulty changes now.
    /// After too many moves at an easy one, it is changed once by a fixed number.</summary>
    int TakeDifficultyChange(int expectedScore)
    {
        var constants = ConstDataManager.I.Data;
        if (_easyDifficultyMoveCount >= constants.easyThresholdExceedToleranceCount)
        {
            _easyDifficultyMoveCount = 0;
            return DataManager.I.GetDynamicDifficultyChangeDegreeData(constants.difficultyChangeForEasyThreshold)?.difficultyChange ?? 0;
        }
        var goals = Goals;
        float expected = expectedScore, start = goals.StartBlockerScore,
            weight = (float)constants.dynamicDifficultyChangeDegreeWeightPermyriad / Numbers.Permyriad;
        var deviation =
            NormalizedDynamicDifficultyData.Truncate((goals.RemainBlockerScorePowerUpAdjusted - expected) / start * (weight
            + expected / start * (1 - weight)) * Numbers.Permyriad);

        DynamicDifficultyChangeDegreeData? reached = null;
        foreach (var row in DataManager.I.GetDatas<DynamicDifficultyChangeDegreeData>())
            if (row.threshold <= deviation && (reached is null || row.threshold >= reached.threshold)) reached = row;
        return reached?.difficultyChange ?? 0;
    }
}

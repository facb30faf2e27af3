namespace Fernwick;

/// How hard the running level is: the weights of its colours, chosen at the start, and changed after each move where the level
/// adapts to its player.
public sealed partial class InGameLogic
{
    TryDifficultySequenceData? _tryDifficultySequenceData;
    TryDifficultyData? _tryDifficultyData;
    PieceInitRateData? _pieceInitRateData;
    PieceEarlySpawnChanceData? _pieceEarlySpawnChanceData;
    PieceSpawnChanceData? _pieceSpawnChanceData;

    /// The steps along which an adapting level becomes harder or easier.
    List<int> _tryDifficultyIDListForDynamicDifficulty = [];
    NormalizedDynamicDifficultyData? _normalizedDynamicDifficultyData;

    /// Moves on easy steps since the last time that there were too many of them.
    int _easyDifficultyMoveCount;

    public int StartDifficultyID { get; private set; }
    public int GetCurrTryDifficultyID() => _tryDifficultyData?.ID ?? 0;
    public NormalizedDynamicDifficultyData? NormalizedDynamicDifficultyData => _normalizedDynamicDifficultyData;

    // ---- the start of a level

    /// Before the entries of the spawns are made: they take their weights from here.
    void InitDifficulty()
    {
        var constants = _igm.ConstData;
        InitPieceConnectionPermyriad = constants.defaultInitPieceConnectionPermyriad;
        PowerUpLineDirBlockerTargetPermyriad = constants.defaultPowerUpLineDirBlockerTargetPermyriad;
        ConsecutivePieceSpawnProbability = constants.defaultConsecutivePieceSpawnProbability;
        ConsecutivePieceSpawnProbabilityToBoard = constants.defaultConsecutivePieceSpawnProbabilityToBoard;

        _tryDifficultySequenceData = DataManager.I.GetTryDifficultySequenceData(_igm.StartInfo.fileLevelGroupID, _igm.StartInfo.fileLevelID);
        EarlySpawnMoveCount = _tryDifficultySequenceData?.earlySpawnMoveCount ?? EARLY_SPAWN_MOVE_COUNT;
        StartDifficultyID = FindStartDifficultyID();
        ChangeTryDifficulty(StartDifficultyID);
    }

    int FindStartDifficultyID()
    {
        var id = _igm.StartInfo.dynamicDifficultyID;
        if (id == 0) return _igm.StartInfo.tryDifficultyID;
        if (DataManager.I.GetDynamicDifficultyData(id) is not { } row) return 0;
        var steps = GetSteps(row);
        if (steps.Count == 0)
        {
            Log.Error("Level", $"Invalid DynamicDifficultyData. ID : {id}, PieceColorCount : {GetAvailableColorCount()}");
            return 0;
        }
        return steps[Math.Clamp(steps.Count * row.startDifficultyIndexPermyriad / Numbers.PERMYRIAD, 0, steps.Count - 1)];
    }

    List<int> GetSteps(DynamicDifficultyData row)
    {
        var steps = new List<int>();
        foreach (var id in ConstDataManager.I.Data.GetTryDifficultyIDListForDynamicDifficulty(GetAvailableColorCount()))
            if ((row.minDifficultyID == 0 || id >= row.minDifficultyID) && (row.maxDifficultyID == 0 || id <= row.maxDifficultyID)) steps.Add(id);
        return steps;
    }

    /// Once the board stands. Without an ID, the level keeps its difficulty.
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

    /// May play with the values of another difficulty than the one that is shown and recorded.
    void ChangeTryDifficulty(int tryDifficultyID, int idOfValues)
    {
        _tryDifficultyData = FindDifficulty(tryDifficultyID);
        if (_tryDifficultyData is null && tryDifficultyID != 0)
            Log.Error("Level",
                $"Not found TryDifficultyData. ID : {tryDifficultyID}, PieceCount : {GetAvailableColorCount()}, "
                    + $"FileGroupID : {_igm.StartInfo.fileLevelGroupID}, FileLevel : {_igm.StartInfo.fileLevelID}");
        if (FindDifficulty(idOfValues) is { } values) ApplyDifficulty(values);

        TryDifficultyData? FindDifficulty(int id) => DataManager.I.GetTryDifficultyData(id, GetAvailableColorCount());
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
        foreach (var info in _spawnInfoList)
        {
            if (!info.isPiece) continue;
            // A row that the tables lack leaves the weights as they are.
            info.earlySpawnChance = _pieceEarlySpawnChanceData?.GetEarlySpawnChanceAt(index) ?? info.earlySpawnChance;
            info.spawnChance = _pieceSpawnChanceData?.GetSpawnChanceAt(index) ?? info.spawnChance;
            index++;
        }
    }

    // ---- after each move, in levels that adapt

    public void CheckDynamicDifficulty()
    {
        var remainMove = _igm.GoalManager.MoveCount;
        if (_normalizedDynamicDifficultyData?.GetMoveData(remainMove) is not { } expected) return;
        var steps = _tryDifficultyIDListForDynamicDifficulty;
        if (steps.Count == 0) return;

        var current = Math.Max(steps.IndexOf(GetCurrTryDifficultyID()), 0);
        var next = steps[Math.Clamp(current + GetDifficultyChange(expected.blockerScore), 0, steps.Count - 1)];
        if (next != 0)
        {
            // The last move plays as hard as it gets, whatever is recorded.
            if (remainMove == 1 && steps[^1] != 0) ChangeTryDifficulty(next, steps[^1]);
            else ChangeTryDifficulty(next);
        }
        if (_tryDifficultyData?.ID >= ConstDataManager.I.Data.easyThresholdForDynamicDifficulty) _easyDifficultyMoveCount++;
    }

    int GetDifficultyChange(int expectedScore)
    {
        var constants = ConstDataManager.I.Data;
        if (_easyDifficultyMoveCount >= constants.easyThresholdExceedToleranceCount)
        {
            _easyDifficultyMoveCount = 0;
            return DataManager.I.GetDynamicDifficultyChangeDegreeData(constants.difficultyChangeForEasyThreshold)?.difficultyChange ?? 0;
        }
        var goals = _igm.GoalManager;
        float expected = expectedScore, start = goals.StartBlockerScore,
            weight = (float)constants.dynamicDifficultyChangeDegreeWeightPermyriad / Numbers.PERMYRIAD;
        var deviation =
            NormalizedDynamicDifficultyData.Truncate((goals.RemainBlockerScorePowerUpAdjusted - expected) / start * (weight
            + expected / start * (1 - weight)) * Numbers.PERMYRIAD);

        DynamicDifficultyChangeDegreeData? reached = null;
        foreach (var row in DataManager.I.GetDatas<DynamicDifficultyChangeDegreeData>(DataManager.Key.DynamicDifficultyChangeDegreeData))
            if (row.threshold <= deviation && (reached is null || row.threshold >= reached.threshold)) reached = row;
        return reached?.difficultyChange ?? 0;
    }
}

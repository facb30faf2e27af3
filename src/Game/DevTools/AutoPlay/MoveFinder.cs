namespace Fernwick;

/// <summary>Tries all sequences of moves, called lines, on the board itself with the game's own rules, and takes them back. The best line is the one
/// with the least work left after any of its moves.</summary>
public sealed partial class MoveFinder : AMoveFinder
{
    /// <summary>Number of moves that the search looks ahead.</summary>
    readonly int _depth = 4;

    /// <summary>True if no new pieces fall while moves are tried, because new pieces are a matter of luck.</summary>
    readonly bool _lockSpawn = true;
    readonly float[] _defaultBlockerScoreWeightsForDepth = [1, 1, 1, 1, 1];

    float[] _blockerScoreWeightsForDepth = [];
    bool _optimizeCCCombination;

    List<SimulationResultInfo>? _simulationResultInfoList;
    Trial? _trial;
    int _randomCount, _moveCountWhenStartReadyToRequest;

    /// <summary>Number of moves that the last search has tried.</summary>
    public int VisitedCount { get; private set; }

    InGameManager Manager => World.Get<InGameManager>();

    /// <summary>A move of a line.</summary>
    public sealed class SimulationResultInfo
    {
        public Coord coord;

        /// <summary>`goalValue`: work that is left after the move (see `GetRemainingWork`). `goalValueRate`: the same work, multiplied by the weight
        /// of the move's position in the line.</summary>
        public int goalValue = int.MaxValue;
        public float goalValueRate = float.MaxValue;

        /// <summary>The power-up that the move has set off.</summary>
        public PowerUpType powerUpType;
    }

    /// <summary>Best sequence of moves that was found at one depth of the search.</summary>
    sealed class SimulationResultInfoListContainer
    {
        internal List<SimulationResultInfo>? list;
        internal float minGoalValueRate = float.MaxValue;
    }

    protected override void OnCreate() => Init(null);

    public override void Init(AAutoConfig? config)
    {
        _optimizeCCCombination = config?.optimizeCCCombination is true;
        _blockerScoreWeightsForDepth = [.. _defaultBlockerScoreWeightsForDepth];
        var added = config?.addBlockerScoreWeights ?? [];
        for (var i = 0; i < Math.Min(added.Length, _blockerScoreWeightsForDepth.Length); i++) _blockerScoreWeightsForDepth[i] = 1 + added[i];
    }

    public override void Reset()
    {
        // The board has been built anew, so there is nothing to take back.
        _trial?.Keep();
        StopRoutines();
        IsReadyToRequest = IsPlaying = false;
        _simulationResultInfoList = null;
    }

    public override void ReadyToRequest()
    {
        if (IsPlaying)
        {
            Log.Error("AutoPlay", "Already playing");
            return;
        }
        _simulationResultInfoList = null;
        _randomCount = 2;
        IsReadyToRequest = false;
        IsPlaying = true;
        StartRoutine(ProcessReadyToRequest());
    }

    public override bool Run()
    {
        var (logic, goals) = (Manager.Logic, Manager.GoalManager);
        if (_simulationResultInfoList is not { Count: > 0 } line)
        {
            Log.Error("AutoPlay",
                $"No valid input coord. Cannot continue game. FileLevelGroupID : {Manager.StartInfo.fileLevelGroupID}, "
                    + $"FileLevel : {Manager.StartInfo.fileLevelID}");
            IsReadyToRequest = false;
            return false;
        }
        var move = line[0];
        if (Manager.Board.GetBaseElement(move.coord) is not { } element)
        {
            line.RemoveAt(0);
            Log.Warning("AutoPlay", $"AI. Not found baseElement. Coord : {move.coord}, Move : {goals.MoveCount}, ExpectGoalValue : {move.goalValue}");
            return false;
        }
        Log.Debug("AutoPlay",
            $"AI. Coord : {move.coord}, BE ID : {element.ID}, Move : {goals.MoveCount}, ExpectGoalValue : {line[^1].goalValue}, "
                + $"VisitedCount : {VisitedCount}");
        Manager.InputController.Touch_NormalMode(move.coord);
        _simulationResultInfoList = null;
        IsReadyToRequest = false;
        return true;
    }

    // ---- the search

    IEnumerator<Wait> ProcessReadyToRequest()
    {
        var manager = Manager;
        VisitedCount = 0;
        _moveCountWhenStartReadyToRequest = manager.GoalManager.MoveCount;
        var best = new SimulationResultInfoListContainer();
        try
        {
            // If the search is interrupted, `using` takes back the moves that were tried.
            using (_trial = new(manager, _lockSpawn))
            {
                yield return Wait.For(ProcessRecurReadyToRequest(_depth, best));
                _trial.Keep();
            }
            _simulationResultInfoList = best.list;
            IsReadyToRequest = true;
        }
        finally
        {
            _trial = null;
            IsPlaying = false;
        }
    }

    /// <summary>Tries every move of the board, except those with the same effect as another.</summary>
    IEnumerator<Wait> ProcessRecurReadyToRequest(int remainDepth, SimulationResultInfoListContainer result)
    {
        var before = remainDepth == _depth ? _trial!.Before : Manager.Logic.GetSnapshot();
        foreach (var coord in FindMoves())
        {
            var line = new SimulationResultInfoListContainer();
            yield return Wait.For(ProcessTry(remainDepth, coord, before, line));
            if (line.list is null || !IsBetter(line, result, remainDepth)) continue;
            (result.list, result.minGoalValueRate) = (line.list, line.minGoalValueRate);
            if (line.list is [{ goalValue: 0 }]) break;
        }
    }

    IEnumerator<Wait> ProcessTry(int remainDepth, Coord coord, InGameSnapshot before, SimulationResultInfoListContainer result)
    {
        var (manager, logic, goals) = (Manager, Manager.Logic, Manager.GoalManager);
        var move = new SimulationResultInfo { coord = coord };
        VisitedCount++;
        logic.PowerUps.OnResultPowerUpLaunched += Note;
        var isMove = manager.InputController.Touch_NormalMode(coord);
        logic.PowerUps.OnResultPowerUpLaunched -= Note;
        if (!isMove) yield break;
        while (logic.IsPlayingOrWaiting() || TopDimmer.I?.IsEnabled() is true) yield return Wait.NextFrame;

        move.goalValue = GetRemainingWork();
        var earlierMoves = _moveCountWhenStartReadyToRequest - goals.MoveCount - 2;
        move.goalValueRate = move.goalValue * (earlierMoves >= 0 ? _blockerScoreWeightsForDepth[earlierMoves] : 1);
        if (move.goalValue > 0 && goals.HasMoveCount() && remainDepth > 1) yield return Wait.For(ProcessRecurReadyToRequest(remainDepth - 1, result));
        (result.list ??= []).Insert(0, move);
        result.minGoalValueRate = Math.Min(result.minGoalValueRate, move.goalValueRate);
        logic.SetInfo(before);

        void Note(PowerUpType type) => move.powerUpType = type;
    }

    /// <summary>Returns the work that is left: the blockers, and the pieces that are goals.</summary>
    int GetRemainingWork()
    {
        var work = Manager.Logic.BlockerScores.CalcRemainBlockerScore();
        foreach (var goal in Manager.GoalManager.GoalInfos) if (ElementIDs.IsPieceID(goal.ID)) work += Math.Max(0, goal.remainingCount);
        return work;
    }

    // ---- comparing lines

    bool IsBetter(SimulationResultInfoListContainer line, SimulationResultInfoListContainer best, int remainDepth)
    {
        if (best.list is null) return true;
        if (line.minGoalValueRate != best.minGoalValueRate) return line.minGoalValueRate < best.minGoalValueRate;
        if (line.minGoalValueRate == 0 && line.list!.Count < best.list.Count) return true;

        // The best moves of both lines are equal: compare the second best, then the third.
        float[] rates = SortRates(line.list!), bestRates = SortRates(best.list);
        for (var i = 1; i < Math.Min(rates.Length, bestRates.Length); i++) if (rates[i] != bestRates[i]) return rates[i] < bestRates[i];

        int lines = CountLines(line.list!), bestLines = CountLines(best.list);
        if (lines != bestLines) return lines < bestLines;
        if (line.list!.Count < best.list.Count) return true;
        var isChosen = World.Random.Value < 1f / _randomCount;
        if (remainDepth == _depth) _randomCount++;
        return isChosen;
    }

    static float[] SortRates(List<SimulationResultInfo> line)
    {
        var rates = line.ConvertAll(static move => move.goalValueRate).ToArray();
        Array.Sort(rates);
        return rates;
    }

    static int CountLines(List<SimulationResultInfo> line) => line.Count(static move => move.powerUpType == PowerUpType.Line);
}

namespace Fernwick;

/// <summary>The goals of the level in play, its moves, and how much work is left.</summary>
public sealed partial class InGameGoalManager : Component
{
    readonly List<GoalInfo> _goalInfoList = [];
    InGameManager _manager = null!;

    // ---- moves

    public int StartMoveCount { get; private set; } = -1;

    /// <summary>Moves left.</summary>
    public int MoveCount { get; private set; } = -1;

    /// <summary>Moves spent.</summary>
    public int ElapsedMoveCount { get; private set; } = -1;

    /// <summary>Most pieces that a single move has cleared. `_clearedInMove`: pieces that the current move has cleared.</summary>
    public int MostClearedInMove { get; private set; }
    int _clearedInMove;

    /// <summary>`ContinueCount`: how often the player has continued after the last move.
    /// `Continues`: the moves that these continues have brought, and how they were paid for.</summary>
    public int ContinueCount { get; private set; } = -1;
    public LevelContinues Continues { get; set; } = new();

    /// <summary>Like `ContinueCount`, but includes the free moves of the host.</summary>
    public int RescueCount => ContinueCount + (Continues.hasHostHelped ? 1 : 0);

    // ---- blocker scores: at the start, now, and adjusted for power-ups

    public int StartBlockerScore { get; private set; }
    public int RemainBlockerScore { get; private set; }
    public int RemainBlockerScorePowerUpAdjusted { get; private set; }

    public event Action<int>? OnGoalDisabled;
    public event Action<int, int>? OnGoalUpdated;
    public event Action<int>? OnMoveCountUpdated;

    InGameLogic Logic => _manager.Logic;
    Board Board => _manager.Board;

    public void Init()
    {
        _manager = World.Get<InGameManager>();
        var brief = _manager.LevelData_Brief;
        StartMoveCount = MoveCount = brief.moveCount;
        ContinueCount = ElapsedMoveCount = MostClearedInMove = _clearedInMove = 0;
        Continues = new();
        _goalInfoList.Clear();
        foreach (var goal in brief.goalDataList ?? [])
            _goalInfoList.Add(new() { ID = goal.ID, goalType = goal.goalType, startCount = goal.count, remainingCount = goal.count, enabled = true });
    }

    public void AddInitMove(int addMove)
    {
        StartMoveCount += addMove;
        MoveCount += addMove;
    }

    public void SetStartBlockerScore(int score) => StartBlockerScore = score;
    public void SetRemainBlockerScore(int score) => RemainBlockerScore = score;
    public void SetRemainBlockerScorePowerUpAdjusted(int score) => RemainBlockerScorePowerUpAdjusted = score;

    // ---- moves: counted before a tap is tried, and given back if the tap was no move

    public bool HasMoveCount() => MoveCount > 0;

    public void PreDecreaseMoveCount()
    {
        MoveCount--;
        ElapsedMoveCount++;
        ResetClearedPieces();
    }

    public void ResetClearedPieces() => _clearedInMove = 0;

    /// <summary>Counts a cleared piece for `MostClearedInMove`, except during bonus time.</summary>
    public void NoteClearedPiece()
    {
        if (_manager.State == InGameState.Play) MostClearedInMove = Math.Max(MostClearedInMove, ++_clearedInMove);
    }

    public void RollbackDecreaseMoveCount()
    {
        MoveCount++;
        ElapsedMoveCount--;
    }

    public void CallOnMoveCountUpdated()
    {
        if (ElapsedMoveCount > 0) _manager.NotePlayed();
        OnMoveCountUpdated?.Invoke(MoveCount);
    }

    public void SetMoveCount(int moveCount)
    {
        MoveCount = moveCount;
        CallOnMoveCountUpdated();
    }

    public void DecreaseMoveCount() => SetMoveCount(MoveCount - 1);

    /// <summary>Called when the player continues after the last move. Sets the number of moves.</summary>
    public void Continue(int moveCount, bool byVideo)
    {
        SetMoveCount(moveCount);
        ContinueCount++;
        Continues.lastMoves = moveCount;
        Continues.allMoves += moveCount;
        Continues.lastType = byVideo ? "RewardedVideo" : "Coin";
        Continues.seenVideos = 0;
    }

    /// <summary>Sets the free moves of the host. They don't count as a continue, so the price of the next continue stays the same.</summary>
    public void SetMovesFromHost(int moveCount)
    {
        SetMoveCount(moveCount);
        (Continues.hasHostHelped, Continues.lastMoves) = (true, moveCount);
        Continues.allMoves += moveCount;
    }

    // ---- goals

    public List<GoalInfo> GoalInfos => _goalInfoList;
    public List<GoalInfo> OpenGoals => _goalInfoList.FindAll(static goal => goal.remainingCount > 0);
    public List<GoalInfo> GetGoalInfoListClone() => _goalInfoList.ConvertAll(static goal => goal.Clone());
    public GoalInfo? GetGoalInfo(int goalID) => _goalInfoList.GetGoalInfo(goalID);
    public GoalInfo? GetGoalInfo(int goalID, int groupGoalID) => _goalInfoList.GetGoalInfo(goalID, groupGoalID);
    public int GetRemainGoal(int goalID) => GetGoalInfo(goalID)?.remainingCount ?? 0;

    /// <summary>Returns -1 if neither ID is a goal.</summary>
    public int GetRemainGoal(int goalID, int groupGoalID) => GetGoalInfo(goalID, groupGoalID)?.remainingCount ?? -1;

    public int GetRemainGoalTotal()
    {
        var total = 0;
        foreach (var goal in _goalInfoList) total += goal.remainingCount;
        return total;
    }

    /// <summary>Returns the hits that the goal still needs. A sleeping bear needs several hits,
    /// and an element under ice also needs those that clear the ice.</summary>
    public int CountHitsLeft(GoalInfo goal) => goal.remainingCount + ThingsOf(goal).Select(element => CountHitsLeft(element) - 1)
        .Order().Take(goal.remainingCount).Sum();

    IEnumerable<AElement> ThingsOf(GoalInfo goal) =>
        Board.Elements.Where(element => element.ID == goal.ID || element.GroupGoalID == goal.ID);

    public int CountHitsLeft(AElement element) => element.CountHitsLeft()
        + (element is ABaseElement && Board.GetCoverElement(element.Coord) is { } cover && !cover.IsValidBEBoosterHit() ? cover.CountHitsLeft() : 0);

    public int CountHitsLeft() => OpenGoals.Sum(CountHitsLeft);

    /// <summary>True if a single tap can win the level: no power-up has to be made first, and nothing has to sink.</summary>
    public bool IsOneTapLeft => OpenGoals is [{ remainingCount: 1 } goal] && CountHitsLeft(goal) == 1
        && (ElementResManager.GetElementResource(goal.ID)?.IsPiece() is true || ThingsOf(goal).Any(static thing =>
            thing.IsValidMatchHitType(MatchHitType.Normal) || thing.IsValidMatchHitType(MatchHitType.Color)
                || thing is ACoverElement cover && cover.IsValidBEMatch()));

    /// <summary>Returns the last element for this goal, if the goal needs only one more and the board has only one. Otherwise returns null.</summary>
    public AElement? FindLastThing(GoalInfo goal) => goal.remainingCount == 1 && ThingsOf(goal).Take(2).ToArray() is [var thing] ? thing : null;

    /// <summary>True if elements that count for an open goal can still spread.</summary>
    public bool IsGrowing => OpenGoals.Exists(goal => ThingsOf(goal).Any(static thing => thing.IsValidSpread()));

    public bool HasGoal()
    {
        foreach (var goal in _goalInfoList) if (goal.enabled || goal.remainingCount > 0) return true;
        return false;
    }

    public static int GetGroupGoalID(int elementID) => ElementResManager.GetElementResource(elementID)?.GroupGoalID ?? 0;

    /// <summary>Subtracts 1 from the number that the goal still needs. Called by all other methods that count a goal.
    /// Returns false if neither ID is an open goal.</summary>
    public bool ObtainGoal(int goalID, int groupGoalID)
    {
        if (GetGoalInfo(goalID, groupGoalID) is not { enabled: true } goal) return false;
        goal.remainingCount = Math.Max(0, goal.remainingCount - 1);
        if (goal.remainingCount == 0) CheckAfterCompleteGoal(goal.ID);
        return true;
    }

    public void SetGoalCount(int goalID, int goalCount)
    {
        if (GetGoalInfo(goalID) is not { } goal) return;
        goal.remainingCount = Math.Max(0, goalCount);
        if (goal.remainingCount == 0) CheckAfterCompleteGoal(goal.ID);
        OnGoalUpdated?.Invoke(goal.ID, goal.remainingCount);
    }

    // ---- settling

    /// <summary>Recounts the goals of type `AllInView`, and closes the goals that are reached.
    /// Repeats that, because a closed goal may let others close.</summary>
    public void UpdateInfo(bool updateEnabled)
    {
        for (var pass = 0; pass < _goalInfoList.Count && UpdateOnce(updateEnabled); pass++) { }
    }

    bool UpdateOnce(bool updateEnabled)
    {
        var hasClosed = false;
        foreach (var goal in _goalInfoList)
        {
            if (goal.goalType == GoalType.AllInView)
            {
                goal.remainingCount = CountOnBoard(goal.ID);
                OnGoalUpdated?.Invoke(goal.ID, goal.remainingCount);
            }
            if (!updateEnabled || !goal.enabled || goal.remainingCount > 0 || _manager.Board.Products.IsGenerating() || Logic.IsStrictPlaying
                && Logic.IsPlayingExceptFalling) continue;
            if (goal.goalType == GoalType.AllInView && HasGoalGenerator(goal.ID)) continue;
            goal.enabled = false;
            hasClosed = true;
            OnGoalDisabled?.Invoke(goal.ID);
        }
        return hasClosed;
    }

    /// <summary>Counts this element in the cells, under roofs, and in the queues of elements that will fall in.
    /// Parts of a larger thing, such as a film strip, count one by one.</summary>
    int CountOnBoard(int id)
    {
        var count = 0;
        foreach (var cell in Board.Cells)
        {
            if (IsIt(cell.BaseElement?.ID) || IsIt(cell.CoverElement?.ID)) count++;
            if (cell.CoverElement?.GetCover2Element(cell.Coord) is { } below && IsIt(below.elementID)) count++;
        }
        foreach (var queue in Board.ReservedSpawns.Values) foreach (var spawn in queue) if (IsIt(spawn.beID)) count++;
        return count;

        bool IsIt(int? elementID) => elementID == id || elementID is > 0 and { } part && GetGroupGoalID(part) == id;
    }

    /// <summary>Returns true if anything in the level can still create elements for this goal.</summary>
    public bool HasGoalGenerator(int goalID)
    {
        foreach (var element in Board.Elements) if (element.offspringData.possibleGoals.Contains(goalID)) return true;
        foreach (var queue in Board.ReservedSpawns.Values)
            foreach (var spawn in queue)
                if (ElementResManager.GetElementResource(spawn.beID)?.offspringData.possibleGoals.Contains(goalID) is true) return true;
        foreach (var info in Logic.Spawner.SpawnInfos)
            if (info.possibleGoalIDListExceptAllInView.Contains(goalID)
                && !(info.limitByGoal && GetGoalInfo(info.ID, info.groupGoalID) is { enabled: false })) return true;
        return false;
    }

    // ---- snapshots

    public SS_Goal GetSnapshot() => new()
    {
        moveCount = MoveCount, elapsedMoveCount = ElapsedMoveCount, continueCount = ContinueCount, remainBlockerScore = RemainBlockerScore,
        remainBlockerScorePowerUpAdjusted = RemainBlockerScorePowerUpAdjusted, goalInfoList = GetGoalInfoListClone(), biggestBang = MostClearedInMove,
    };

    public void SetInfo(SS_Goal snapshot)
    {
        (MoveCount, ElapsedMoveCount, ContinueCount) = (snapshot.moveCount, snapshot.elapsedMoveCount, snapshot.continueCount);
        (RemainBlockerScore, RemainBlockerScorePowerUpAdjusted) = (snapshot.remainBlockerScore, snapshot.remainBlockerScorePowerUpAdjusted);
        MostClearedInMove = snapshot.biggestBang;
        _goalInfoList.Clear();
        foreach (var goal in snapshot.goalInfoList)
        {
            _goalInfoList.Add(goal.Clone());
            OnGoalUpdated?.Invoke(goal.ID, goal.remainingCount);
        }
        CallOnMoveCountUpdated();
    }
}

/// <summary>Moves that the continues of this level have brought, and how they were paid for.</summary>
public sealed class LevelContinues
{
    public int lastMoves, allMoves;
    public string lastType = "";

    /// <summary>Videos that the player has watched for a continue whose moves are still to come.</summary>
    public int seenVideos;

    public bool hasHostHelped;
}

public sealed class SS_Goal
{
    public int moveCount;
    public int elapsedMoveCount;
    public int continueCount;
    public int remainBlockerScore;
    public int remainBlockerScorePowerUpAdjusted;
    public int biggestBang;
    public List<GoalInfo> goalInfoList = [];
}

namespace Fernwick;

/// <summary>Plays level after level with the moves that `_moveFinder` finds, and counts the results.</summary>
public sealed class Auto_InGame_Thinking : AAutoPlayer
{
    const int RecentResultMax = 100, GoalCountMax = 4;

    readonly AMoveFinder _moveFinder = null!;
    readonly List<bool> _recentResultList = [];

    // Remaining counts of the level's first goals: `_goals` at the start of the level, `_currGoals` before the last move.
    readonly int[] _goals = new int[GoalCountMax], _currGoals = new int[GoalCountMax];
    InGameManager? _inGameManager;
    double _startTime;

    public override int Version => 8;

    /// <summary>True while a level is played.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>True while moves are only tried on the board, and taken back afterwards.</summary>
    public bool IsTrying => _moveFinder.IsPlaying;

    // Number of levels that have ended, and how many of them were won and lost.
    public int TotalCount { get; set; }
    public int SuccessCount { get; set; }
    public int FailCount { get; set; }

    /// <summary>Progress of the goals in the current level. Each goal adds up to 1.</summary>
    public float AddReward { get; private set; }

    public override void Init(AAutoConfig? config) => _moveFinder.Init(config);

    protected override void OnAwake()
    {
        base.OnAwake();
        StartRoutine(ProcessPlay());
    }

    protected override void OnDestroy()
    {
        _moveFinder.Reset();
        if (_inGameManager is not null) _inGameManager.OnResult -= OnResult;
        base.OnDestroy();
    }

    IEnumerator<Wait> ProcessPlay()
    {
        while (true)
        {
            yield return Wait.NextFrame;
            yield return Wait.NextFrame;
            if (TopDimmer.I?.IsEnabled() is true) continue;
            if (InGameManager.I is not { State: InGameState.Play } manager)
            {
                IsRunning = false;
                continue;
            }
            if (!manager.InputController.Enabled) continue;
            if (!IsRunning) BeginLevel(manager);
            else if (CanPlay(manager) && !Play() && _moveFinder.StopAtBug) yield break;
        }
    }

    void BeginLevel(InGameManager manager)
    {
        IsRunning = true;
        if (manager != _inGameManager)
        {
            _inGameManager = manager;
            manager.OnResult += OnResult;
        }
        _moveFinder.Reset();
        _startTime = World.Clock.RealNow;
        AddReward = 0;
        for (var i = 0; i < GoalCountMax; i++) _goals[i] = _currGoals[i] = GetRemaining(i);
        // Moves can be tried only while the board is at rest.
        manager.Logic.ImpatientInput = false;
    }

    int GetRemaining(int index) => _inGameManager!.GoalManager.GoalInfos is { } goals && index < goals.Count ? goals[index].remainingCount : 0;

    bool CanPlay(InGameManager manager) =>
        !World.Pointer.IsOverUI && manager.GoalManager.HasMoveCount() && manager.GoalManager.HasGoal() && !manager.Logic.IsPlayingOrWaiting()
            && manager.Logic.IsValidPlay() && !_moveFinder.IsPlaying;

    bool Play()
    {
        if (!_moveFinder.IsReadyToRequest)
        {
            _moveFinder.ReadyToRequest();
            return true;
        }
        CheckGoalReward();
        return _moveFinder.Run();
    }

    void CheckGoalReward()
    {
        for (var i = 0; i < GoalCountMax; i++)
        {
            if (_goals[i] == 0) continue;
            var remaining = GetRemaining(i);
            AddReward += (_currGoals[i] - remaining) / (float)_goals[i];
            _currGoals[i] = remaining;
        }
    }

    void OnResult(ResultID resultID)
    {
        IsRunning = false;
        TotalCount++;
        if (resultID == ResultID.Fail)
        {
            FailCount++;
            Log.Info("Level", $"Fail reward : {GetFailReward()}");
        }
        else if (resultID == ResultID.Clear) SuccessCount++;
        if (resultID != ResultID.None) _recentResultList.Add(resultID == ResultID.Clear);
        if (_recentResultList.Count > RecentResultMax) _recentResultList.RemoveAt(0);
        Log.Info("Level", $"Auto_InGame_Thinking. Total:{TotalCount}, Success:{SuccessCount}, Fail:{FailCount}");
        Log.Info("Level", $"Auto_InGame_Thinking. Current:{_recentResultList.Count(static won => won)}/{_recentResultList.Count}");
        Log.Info("Level", $"Auto_InGame_Thinking. Time : {World.Clock.RealNow - _startTime}");
    }

    /// <summary>Returns the missing part of the goals as a negative number: -1 if nothing was reached, 0 if everything was.</summary>
    public float GetFailReward()
    {
        var remaining = 0;
        for (var i = 0; i < GoalCountMax; i++) remaining += GetRemaining(i);
        return -remaining / (float)_goals.Sum();
    }
}

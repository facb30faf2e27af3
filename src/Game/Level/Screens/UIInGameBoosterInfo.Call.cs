namespace Fernwick;

/// <summary>Lets the host point at the booster of the hint when few moves are left.</summary>
public sealed partial class UIInGameBoosterInfo
{
    /// <summary>The host speaks when this number of moves is left: `MovesForEarlyCall` if the player's boosters can reach all
    /// goals, otherwise `MovesForCall`.</summary>
    const int MovesForCall = 2, MovesForEarlyCall = 3;

    /// <summary>Hits that a good move can bring. If more is missing than the boosters and the moves can bring, the host says nothing.</summary>
    const int MostForMove = 6;

    /// <summary>Seconds between two checks near the end, where the player may make the last move at once.</summary>
    const float TermForCall = 0.1f;

    Node _call = null!, _callTail = null!;
    Text _callText = null!;

    /// <summary>`_callMargin`: how much wider the bubble is than its text.
    /// `_callStart` and `_callEnd`: left and right limits for the bubble.</summary>
    float _callMargin = 190, _callStart = -20, _callEnd = 1010;

    int _calledBoosterID;

    /// <summary>The booster to use next after the last move; 0 for none.</summary>
    int _pointedBoosterID;

    /// <summary>Seconds after a move until the game shows a tap that would win. With one move left, the tap is shown at once.</summary>
    const float SecondsToSeeTap = 4;
    double _lastMoveTime;

    bool MayBeNearlyOut => _level.GoalManager.MoveCount is > 0 and <= MovesForEarlyCall;
    bool IsNearlyOut => MayBeNearlyOut && (_level.GoalManager.MoveCount <= MovesForCall || IsInReach());

    bool IsCallDue => IsNearlyOut && _level is { State: InGameState.Play, Logic.Boosters.ReadyBoosterData: null } && _level.GoalManager.HasGoal()
        && BehaviorTreeManager.I is not { IsRunning: true };

    /// <summary>Called after each move, to open the bubble again.</summary>
    void OnMove(int moveCount)
    {
        _lastMoveTime = World.Clock.Now;
        if (_level.GoalManager.ElapsedMoveCount > 0) Global.TemporaryInfoManager.touchOfNext = null;
        _call.Active = false;
        if (IsNearlyOut) UpdateBoosterHint();
        UpdateCall();
    }

    public void PointAt(int boosterID)
    {
        _pointedBoosterID = boosterID;
        UpdateCall();
    }

    void UpdateCall()
    {
        if (_pointedBoosterID != 0) _calledBoosterID = _pointedBoosterID;
        else if (!IsCallDue) _calledBoosterID = 0;
        // Players who go on tapping while elements are falling must see the hint, too.
        else if (!_level.Logic.IsPlayingOrWaiting()) _calledBoosterID = _hintedBoosterID;
        else if (_calledBoosterID == 0 && !IsWonByTap()) _calledBoosterID = FindHelp(isLate: true);
        var isCalled = _pointedBoosterID != 0
            || _calledBoosterID != 0 && !IsWonByTap() && IsAtHand(_calledBoosterID) && IsInReach(_level.GoalManager.MoveCount);
        if (isCalled) Call(GetBoosterButton(_calledBoosterID)!);
        _call.Active = isCalled;
        foreach (var button in _boosterButtonList) button.IsCalled = isCalled && button.Data.ID == _calledBoosterID;
    }

    /// <summary>Opens the bubble above the button, but within its limits.</summary>
    void Call(UIInGameBoosterButton button)
    {
        // With one move left, the host says so: after the last move, boosters can be used only if they are enough to win.
        var words = _level.GoalManager.MoveCount == 1 ? "booster.last_call" : button.Data.callID;
        if (_call.Active && _callText.Key == words) return;
        _callText.Key = words;
        var (width, place) = (_callText.Measure(0).X + _callMargin, button.Node.Parent!.Rect!.AnchoredPosition.X);
        var start = Math.Max(_callStart, Math.Min(place, _callEnd - width / 2) - width / 2);
        _call.Rect!.SizeDelta = _call.Rect.SizeDelta with { X = width };
        _call.Rect.AnchoredPosition = _call.Rect.AnchoredPosition with { X = start };
        _callTail.Rect!.AnchoredPosition = _callTail.Rect.AnchoredPosition with { X = place - start };
    }
}

namespace Fernwick;

/// When hardly a move is left, the host calls for the booster that the hint is about.
public sealed partial class UIInGameBoosterInfo
{
    /// Moves that are left. It is one more when the boosters at hand can do all that is missing.
    const int MovesForCall = 2, MovesForEarlyCall = 3;

    /// What a good move may bring. Where more is missing, a booster would be wasted, and the host says nothing.
    const int MostForMove = 6;

    /// Seconds between two looks then: a hasty hand makes the last move at once.
    const float TermForCall = 0.1f;

    Node _call = null!, _callTail = null!;
    Text _callText = null!;

    /// What the bubble is wider than its words, and between which places in the row of buttons it stays.
    float _callMargin = 190, _callStart = -20, _callEnd = 1010;

    int _calledBoosterID;

    /// The moves are gone, and this one comes next; 0 for none.
    int _pointedBoosterID;

    /// A tap that wins needs no booster, and is shown to who doesn't find it by then, and at once if it is the last.
    const float SecondsToSeeTap = 4;
    double _lastMoveTime;

    bool MayBeNearlyOut => _level.GoalManager.MoveCount is > 0 and <= MovesForEarlyCall;
    bool IsNearlyOut => MayBeNearlyOut && (_level.GoalManager.MoveCount <= MovesForCall || IsInReach());

    bool IsCallDue => IsNearlyOut && _level is { State: InGameState.Play, Logic.Boosters.ReadyBoosterData: null } && _level.GoalManager.HasGoal()
        && BehaviorTreeManager.I is not { IsRunning: true };

    /// With each move that goes, the bubble pops up anew.
    void OnMove(int moveCount)
    {
        _lastMoveTime = World.Clock.Now;
        if (_level.GoalManager.ElapsedMoveCount > 0) Global.TemporaryInfoManager.touchOfNext = null;
        _call.Active = false;
        if (IsNearlyOut) CheckBoosterNoti();
        CheckCall();
    }

    public void PointAt(int boosterID)
    {
        _pointedBoosterID = boosterID;
        CheckCall();
    }

    void CheckCall()
    {
        if (_pointedBoosterID != 0) _calledBoosterID = _pointedBoosterID;
        else if (!IsCallDue) _calledBoosterID = 0;
        // Who taps on while things fall hears it, too.
        else if (!_level.Logic.IsPlayingOrWaiting()) _calledBoosterID = _notiBoosterID;
        else if (_calledBoosterID == 0 && !IsWonByTap()) _calledBoosterID = FindHelp(isLate: true);
        var isCalled = _pointedBoosterID != 0
            || _calledBoosterID != 0 && !IsWonByTap() && IsAtHand(_calledBoosterID) && IsInReach(_level.GoalManager.MoveCount);
        if (isCalled) Call(GetBoosterButton(_calledBoosterID)!);
        _call.Active = isCalled;
        foreach (var button in _boosterButtonList) button.IsCalled = isCalled && button.Data.ID == _calledBoosterID;
    }

    /// Above the button, as far as the screen has room.
    void Call(UIInGameBoosterButton button)
    {
        // Without a move, boosters can be used only where they are enough.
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

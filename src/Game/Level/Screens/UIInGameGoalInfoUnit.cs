namespace Fernwick;

/// One goal: its picture and how many are left, or a check mark.
public sealed class UIInGameGoalInfoUnit : Component
{
    Image _icon = null!;
    Text _countText = null!;
    Node _countObject = null!, _reachedObject = null!, _effect = null!;
    TweenAnimation _shake = null!;

    /// What is on the screen; it follows the icons that arrive, not the board.
    int _count = -1;

    /// Counted on the board already, and not yet here.
    int _onTheirWay;

    public int GoalID { get; private set; }
    public Picture? Icon => _icon.Picture;

    public void Init(int goalID)
    {
        GoalID = goalID;
        if (ElementResManager.GetElementResource(goalID)?.GetFlyingGoalIcon() is { } icon) _icon.Picture = icon;
        else Log.Error("Level", $"Goal icon is null. Goal ID : {goalID}");
        _reachedObject.Active = false;
    }

    /// What the board still asks for.
    public void UpdateInfo(int count) => Show(count + _onTheirWay + World.Get<InGameManager>().DieActionElementManager.CountUnseen(GoalID));

    void Show(int count)
    {
        _count = Math.Max(0, count);
        _countText.SetNumber(_count);
        UpdateReached();
    }

    /// Reached once the level says so too: what counts on the board may come back.
    public void UpdateReached()
    {
        var level = World.Get<InGameManager>();
        var isReached = _count < 1 && level.GoalManager.GetGoalInfo(GoalID) is not { enabled: true };
        if (isReached && !_reachedObject.Active)
        {
            World.Sounds.Play("sfx_element_goal_complete");
            // Nothing more is wanted down there.
            if (ElementResManager.GetElementResource(GoalID)?.ContainsSink() is true) level.Board.ResetSinkhole();
        }
        _reachedObject.Active = isReached;
        _countObject.Active = !isReached;
    }

    /// One more sets off.
    public void Expect() => _onTheirWay++;

    /// One comes straight from the board, or arrives as expected.
    public void ObtainGoal(bool wasExpected)
    {
        if (wasExpected) _onTheirWay--;
        Show(_count - 1);
        var level = World.Get<InGameManager>();
        if (level.Logic.IsFastMode() || wasExpected && !level.FlyingGoalManager.CanShowEffect(GoalID)) return;
        _shake.Restart();
        _effect.Active = false;
        _effect.Active = true;
    }

    /// Tells what the picture means, and where it is to be found.
    void OnBtn()
    {
        var level = World.Get<InGameManager>();
        if (level.State != InGameState.Play || level.Logic.IsStrictPlayingOrWaiting() || !level.GoalManager.HasGoal()
            || !level.GoalManager.HasMoveCount()) return;
        UIInGameGoalInfoUnitTooltip.Show(this);
    }
}

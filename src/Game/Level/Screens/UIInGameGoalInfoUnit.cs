namespace Fernwick;

/// <summary>One goal: its picture and how many are left, or a check mark.</summary>
public sealed class UIInGameGoalInfoUnit : Component
{
    Image _icon = null!;
    Text _countText = null!;
    Node _countObject = null!, _reachedObject = null!, _effect = null!;
    TweenAnimation _shake = null!;

    /// <summary>The number on the screen. It follows the icons that arrive, not the board.</summary>
    int _count = -1;

    /// <summary>Icons that are still flying here. The board has counted them already.</summary>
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

    /// <summary>`count`: how many the level still needs.</summary>
    public void UpdateInfo(int count) => Show(count + _onTheirWay + World.Get<InGameManager>().DieActionElementManager.GetCounterCorrection(GoalID));

    void Show(int count)
    {
        _count = Math.Max(0, count);
        _countText.SetNumber(_count);
        UpdateReached();
    }

    /// <summary>Shows the check mark if the count is 0 and the level has closed the goal.
    /// While the goal is open, more of its elements may appear on the board.</summary>
    public void UpdateReached()
    {
        var level = World.Get<InGameManager>();
        var isReached = _count < 1 && level.GoalManager.GetGoalInfo(GoalID) is not { enabled: true };
        if (isReached && !_reachedObject.Active)
        {
            World.Sounds.Play("sfx_element_goal_complete");
            // No sinkers are needed any more: hide the holes below the board.
            if (ElementResManager.GetElementResource(GoalID)?.ContainsSink() is true) level.Board.ResetSinkhole();
        }
        _reachedObject.Active = isReached;
        _countObject.Active = !isReached;
    }

    /// <summary>Called when an icon sets off to this counter.</summary>
    public void Expect() => _onTheirWay++;

    /// <summary>Counts the goal down by one. `wasExpected`: true if an icon has arrived for it, false if there was no icon.</summary>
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

    /// <summary>Explains the goal, and shows where it is on the board.</summary>
    void OnBtn()
    {
        var level = World.Get<InGameManager>();
        if (level.State != InGameState.Play || level.Logic.IsStrictPlayingOrWaiting() || !level.GoalManager.HasGoal()
            || !level.GoalManager.HasMoveCount()) return;
        UIInGameGoalInfoUnitTooltip.Show(this);
    }
}

namespace Fernwick;

/// Whoever has made the wish of the day looks on while a level is played, and counts what a win would bring them. When that is all they want, they
/// can hardly wait.
public sealed class UIWishOnlooker : Component
{
    Node _who = null!, _done = null!;
    Image _thing = null!;
    Text _countText = null!;
    TweenAnimation _hop = null!;
    InGameManager _level = null!;

    const float SecondsBetweenLooks = 0.2f;

    int _count;

    protected override void OnCreate() => _level = World.Get<InGameManager>();
    protected override void OnEnable() => _level.OnStateChanged += OnStateChanged;
    protected override void OnDisable() => _level.OnStateChanged -= OnStateChanged;

    void OnStateChanged(InGameState state)
    {
        StopRoutines();
        if (state < InGameState.Play) _who.Active = false;
        if (state == InGameState.Play) StartRoutine(Process());
    }

    IEnumerator<Wait> Process()
    {
        var seen = -1;
        while (true)
        {
            var move = _level.GoalManager.ElapsedMoveCount;
            if (move != seen && _level.Logic.IsAtRest && FindWish() is { } wish)
            {
                seen = move;
                Count(wish.GetRow()!, LevelCalls.AfterMissionsOf(_level, Global.Player!).Wish!.progress);
            }
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }

    /// Who has yet to say what they want does that first.
    PlayerRecord.MissionData? FindWish() => _level.StartInfo is { applyContents: true, levelCategoryID: LevelCategory.MAIN }
        && Global.Player?.GetOpenWish() is { } wish && !wish.IsAchieved() && !Global.Notes!.ShowRefreshSingleQuest(wish.UID) ? wish : null;

    void Count(MissionData wish, int count)
    {
        var (isFirstLook, isDone) = (!_who.Active, count >= wish.missionGoalCount);
        if (!isFirstLook && count > _count) _hop.Restart();
        (_count, _who.Active, _thing.Picture) = (count, true, wish.GetIcon());
        _countText.Value = $"{count}/{wish.missionGoalCount}";
        if (isDone && !_done.Active && !isFirstLook)
        {
            World.Sounds.Play("sfx_common_complete");
            Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _thing.Node);
        }
        _done.Active = isDone;
    }
}

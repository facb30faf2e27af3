namespace Fernwick;

/// Whoever has made the wish of the day looks on while a level is played that has what they want, and counts what it has brought them of that. When
/// it is all they want, they can hardly wait.
public sealed class UIWishOnlooker : Component
{
    Node _who = null!, _done = null!;
    Image _thing = null!;
    Text _countText = null!;
    TweenAnimation _hop = null!;

    int _count;
    bool _isThere;

    /// What they wish for, if the level can bring it. Who has yet to say that does so first.
    public static bool IsIn(InGameStartInfo level, PlayerView player) =>
        level is { applyContents: true, levelCategoryID: LevelCategory.MAIN } && player.GetOpenWish() is { } wish && !wish.IsAchieved()
            && !Global.Notes!.ShowRefreshSingleQuest(wish.UID)
            && LevelFiles.HasWhatIsWanted(level.fileLevelGroupID, level.fileLevelID, wish.GetRow()!);

    public void Leave() => _isThere = _who.Active = false;

    /// The host speaks where they stand.
    protected override void OnUpdate() => _who.Active = _isThere && BehaviorTreeManager.I is not { IsShowing: true };

    /// A win alone counts once it is one.
    public void Count(LostLevel level)
    {
        var wish = level.Player.Wish!;
        var count = wish.progress + level.AfterWin.Wish!.progress - level.AfterBareWin.Wish!.progress;
        var (row, isFirstLook) = (wish.GetRow()!, !_isThere);
        var isDone = count >= row.missionGoalCount;
        if (!isFirstLook && count > _count) _hop.Restart();
        (_count, _isThere, _thing.Picture) = (count, true, row.GetIcon());
        _countText.Value = $"{count}/{row.missionGoalCount}";
        if (isDone && !_done.Active && !isFirstLook)
        {
            World.Sounds.Play("sfx_common_complete");
            Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _thing.Node);
        }
        _done.Active = isDone;
    }
}

namespace Fernwick;

/// <summary>Shows the visitor with the wish of the day if the level can fulfil this wish, with the count that the player has reached.</summary>
public sealed class UIWishOnlooker : Component
{
    Node _who = null!, _done = null!;
    Image _thing = null!;
    Text _countText = null!;
    TweenAnimation _hop = null!;

    int _count;
    bool _isThere;

    /// <summary>Returns true if the level can bring what the visitor wishes for, and the player has read the wish.</summary>
    public static bool IsIn(InGameStartInfo level, PlayerView player) =>
        level is { applyContents: true, levelCategoryID: LevelCategory.Main } && player.GetOpenWish() is { } wish && !wish.IsAchieved()
            && !Global.Notes!.ShowRefreshSingleQuest(wish.UID)
            && LevelFiles.HasWhatIsWanted(level.fileLevelGroupID, level.fileLevelID, wish.GetRow()!);

    public void Leave() => _isThere = _who.Active = false;

    /// <summary>Hides the visitor while the host speaks, who stands in the same place.</summary>
    protected override void OnUpdate() => _who.Active = _isThere && BehaviorTreeManager.I is not { IsShowing: true };

    /// <summary>Shows the progress of the wish, with what this level has brought so far.
    /// Progress for the win itself is left out until the win.</summary>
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

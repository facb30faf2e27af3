namespace Fernwick;

/// <summary>Shown in the arena to players without a skill. From time to time, a bubble opens by itself and explains how to win a skill.</summary>
public sealed class UIInGameAllStarArenaSkillLocked : Component
{
    /// <summary>The skill that the icon shows.</summary>
    public const int SkillID = 1;

    const string CallID = "UIInGameAllStarArenaSkillLocked.OnBtnLocked";

    Node _alertBadge = null!;

    protected override void OnEnable() => _alertBadge.Active = true;

    public void CheckForceShowTooltip()
    {
        if (GameTimeManager.HasPassed(Global.Notes?.lastSkillLockTooltipShow ?? 0, ConstDataManager.I.Data.skillLockTooltipForceShowCooltime))
            ShowTooltip(isAsked: false);
    }

    void ShowTooltip(bool isAsked)
    {
        var (text, box) = (StringDataManager.I.GetString("all_star_arena.popup.unlock_skill.desc"), Picture.Get("skills/firecracker_box_full"));
        if (isAsked) UIMsgModeless.Show(text, Node, DirectionFlag.Bottom, CallID, icon: box);
        else UIMsgModeless.Tell(text, Node, DirectionFlag.Bottom, CallID, box);
        _alertBadge.Active = false;
        Global.ChangeNotes(static notes => notes.lastSkillLockTooltipShow = GameTimeManager.UtcNow.Ticks);
    }

    /// <summary>Explains the skill, but only while the level waits for a tap.</summary>
    void OnBtnLocked()
    {
        var level = World.Get<InGameManager>();
        if (level.State == InGameState.Play && !level.Logic.IsStrictPlayingOrWaiting() && level.GoalManager.HasGoal()) ShowTooltip(isAsked: true);
    }
}

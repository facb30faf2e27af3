namespace Fernwick;

/// <summary>Shows what this try of an arena round is worth: large at first, and then in its place above the level.</summary>
public sealed class UIInGameAllStarArenaInfo : Component
{
    const string BigTrophyPath = "UI/Screens/Page/InGame/AllStarArena/ani_AllStarArenaTryCount";

    Node _bigTryCountParent = null!;
    UIAllStarArenaTrophyInfo _smallTrophyInfo = null!;
    TweenAnimation _smallTrophyTweener = null!;
    UIInGameAllStarArenaSkillLocked _skillLocked = null!;

    float _delayBeforeMove = 0.2f, _moveSeconds = 0.35f, _smallScale = 0.25f, _forceShowSkillLockTooltipDelay = 0.5f;

    public void SetInfo(InGameStartInfo info)
    {
        Node.Active = info.levelCategoryID == LevelCategory.AllStarArena;
        _smallTrophyInfo.Node.Active = false;
        _skillLocked.Node.Active = info.inGameSkillID == 0 && Global.Player?.HasSkill(UIInGameAllStarArenaSkillLocked.SkillID) is not true;
    }

    /// <summary>Called at the start of the level, which waits for it.</summary>
    public IEnumerator<Wait> ProcessShowTryCount(int tryCount)
    {
        if (!Node.Active) yield break;
        if (DataManager.I.GetAllStarArenaTryCountData(tryCount) is not null) yield return Wait.For(ProcessBigTrophy(tryCount));
        _smallTrophyInfo.Node.Active = true;
        _smallTrophyInfo.SetInfo(tryCount);
        _smallTrophyTweener.Restart();
        if (!_skillLocked.Node.Active) yield break;
        yield return Wait.Seconds(_forceShowSkillLockTooltipDelay);
        _skillLocked.CheckForceShowTooltip();
    }

    IEnumerator<Wait> ProcessBigTrophy(int tryCount)
    {
        var trophy = Template.Get(BigTrophyPath).Instantiate(World, _bigTryCountParent);
        trophy.Require<UIAllStarArenaTrophyInfo>().SetInfo(tryCount);
        var animation = trophy.Require<ClipPlayer>();
        animation.Play();
        while (animation.IsPlaying) yield return Wait.NextFrame;
        yield return Wait.Seconds(_delayBeforeMove);
        World.Sounds.Play("sfx_allStarArena_inGame_moveTrophy");
        trophy.ScaleTo(_smallScale, _moveSeconds).Ease(Ease.InQuad);
        yield return trophy.MoveTo(trophy.Parent!.ToLocal(_smallTrophyInfo.Node.WorldPosition), _moveSeconds).Ease(Ease.InQuad);
        trophy.Destroy();
        World.Sounds.Play("sfx_allStarArena_inGame_placeTrophy");
        var sparks = Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _smallTrophyInfo.Node.Parent!);
        sparks.WorldPosition = _smallTrophyInfo.Node.WorldPosition;
    }
}

namespace Fernwick;

/// <summary>A roof over several cells, with a chimney that collects pieces.</summary>
public sealed class ElementView_Roof : ElementView
{
    /// <summary>One view for each cell that the roof covers.</summary>
    readonly List<ElementView_RoofSingleView> _singleViewList = [];
    readonly Node? _core = null;
    readonly StatePlayer? _chimneyAnimator = null;
    readonly int _chimneyAnimRemoteGoalMax = 3;
    readonly string _animNameIdle = "idle", _animNameLow = "low", _animNameReadyToDie = "ready_to_die", _animNamePieceHit = "hit",
        _subPathCoreDestroy = "", _subPathPieceHitEffect = "";

    public string ReadyToDieAudioName { get; set; } = "";
    public string FinalDestroyAudioName { get; set; } = "";
    bool _isDead;

    protected override void OnInit()
    {
        _isDead = false;
        if (_core is not null) _core.Active = true;
        _chimneyAnimator?.Play(_animNameIdle);
    }

    public override void SetConnectedObject(Coord coord, List<MaskedDirection> neighbours)
    {
        for (var i = 0; i < Math.Min(_singleViewList.Count, neighbours.Count); i++)
            _singleViewList[i].Set(neighbours[i]);
    }

    public override void SetRemoteGoal(int remoteGoalMax, int remainRemoteGoal)
    {
        base.SetRemoteGoal(remoteGoalMax, remainRemoteGoal);
        ShowRemaining(remainRemoteGoal);
    }

    void ShowRemaining(int remain)
    {
        if (!_isDead && remain > 0) _chimneyAnimator?.Play(remain > _chimneyAnimRemoteGoalMax ? _animNameIdle : _animNameLow);
    }

    public override void OnHitByRemoteGoal(int remainRemoteGoal)
    {
        base.OnHitByRemoteGoal(remainRemoteGoal);
        if (_isDead) return;
        if (_subPathPieceHitEffect != "" && _core is not null) World.Find<InGameManager>()?.ShowEffect(_subPathPieceHitEffect, _core.WorldPosition);
        StartRoutine(ShowHit(remainRemoteGoal));
    }

    /// <summary>Plays the hit animation, and then the animation for the remaining count.</summary>
    IEnumerator<Wait> ShowHit(int remain)
    {
        if (_chimneyAnimator is null) yield break;
        _chimneyAnimator.Play(_animNamePieceHit);
        yield return Wait.Seconds(_chimneyAnimator.Length);
        ShowRemaining(remain);
    }

    public void PlayRoofCoreReadyDestroyAnim()
    {
        _isDead = true;
        _chimneyAnimator?.Play(_animNameReadyToDie);
        if (ReadyToDieAudioName != "") World.Sounds.Play(ReadyToDieAudioName);
    }

    public void PlayRoofCoreDestroyAnim()
    {
        if (_core is null) return;
        _core.Active = false;
        if (_subPathCoreDestroy != "") World.Find<InGameManager>()?.ShowEffect(_subPathCoreDestroy, _core.WorldPosition);
    }

    public void PlayWallDestroyAnim()
    {
        foreach (var single in _singleViewList) single.PlayDestroyAnim();
    }
}

/// <summary>The part of a roof over one cell. Its picture depends on the cell's place: left end, middle or right end, and upper row or not.</summary>
public sealed class ElementView_RoofSingleView : Component
{
    readonly Sprite _renderer = null!;
    readonly string _dieEffectSubPath = "Effect/ElementMisc/eff_wall_destroy";

    // Pictures for the left end, the middle and the right end of a row. `_top`: pictures for the upper row.
    readonly List<Picture> _normal = [], _top = [];

    public void Set(MaskedDirection near)
    {
        var (left, right) = (near.ContainsFlag(MaskedDirection.Left), near.ContainsFlag(MaskedDirection.Right));
        var pictures = near.ContainsFlag(MaskedDirection.Top) ? _normal : _top;
        _renderer.Picture = pictures[left == right ? 1 : left ? 2 : 0];
    }

    public void PlayDestroyAnim() => World.Find<InGameManager>()?.ShowEffect(_dieEffectSubPath, Node.WorldPosition);
}

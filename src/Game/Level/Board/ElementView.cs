namespace Fernwick;

/// The usual view: a picture for each stage, and animations that play by their names. Whatever the template leaves out is skipped quietly.
public class ElementView : AElementView
{
    const string PREFIX_TRIGGER_IDLE_STAGE = "idle_stage_";
    const string PREFIX_TRIGGER_MOVE_STAGE = "move_stage_";
    const string PREFIX_TRIGGER_RECOVER_STAGE = "recover_stage_";
    const string TRIGGER_FALLING = "falling";
    const string TRIGGER_DISABLE = "disable";
    const string TRIGGER_DISABLED = "disabled";
    const string TRIGGER_SETELEMENT = "set_element";
    const string TRIGGER_YAWN = "yawn_{0}_stage_{1}";
    const string TRIGGER_FLYINGGOAL = "flyingGoal";
    const string TRIGGER_JUMPUP = "jump_up";
    const string TRIGGER_REMOTEMATCHHIT = "remote_match_hit";

    /// So long after the command the jump has surely begun.
    const int FramesUntilJump = 5;

    // ---- authored

    Node? _disabledObject = null;
    bool _disableStageObjectsForDisabled = false;
    Node? _flyingGoalIconPos = null, _throwPos = null;
    AGauge? _remoteGoalGauge = null;
    Node? _matchActionShadow = null, _matchConnectedShadow = null;
    protected StatePlayer? _animator = null;

    /// One for each stage, from 0 on; the last one serves all further stages.
    readonly List<StateMachine> _animatorControllers = [];
    readonly List<EffectInfo> _stageHitEffectInfos = [], _stageRecoverEffectInfos = [];
    readonly List<string> _stageHitAudioNames = [], _stageRecoverAudioNames = [], _jumpAudioNames = [];

    public float FlyingIconScale_Start { get; set; } = 1;
    public float FlyingIconScale_End { get; set; } = 1;
    public string SetElementAudioName { get; set; } = "";
    public string SetElementEffectThemeSubPath { get; set; } = "";
    public string DieAudioName { get; set; } = "";
    public string DisableAudioName { get; set; } = "";
    public string RemoteHitAudioName { get; set; } = "";

    Routine? _processJumpUp;

    public override string GetSetElementAudioName() => SetElementAudioName;
    public override string GetSetElementEffectThemeSubPath() => SetElementEffectThemeSubPath;
    public override string GetDieAudioName() => DieAudioName;
    public override string GetDisableAudioName() => DisableAudioName;
    public override float GetFlyingIconScale_Start() => FlyingIconScale_Start;
    public override float GetFlyingIconScale_End() => FlyingIconScale_End;
    public override Vector2 GetFlyingGoalIconPos() => (_flyingGoalIconPos ?? Node).WorldPosition;
    public override Vector2 GetThrowPos() => (_throwPos ?? Node).WorldPosition;

    public override EffectInfo? GetStageHitEffectInfo(int stage) => OfStage(_stageHitEffectInfos, stage);
    public override EffectInfo? GetStageRecoverEffectInfo(int stage) => OfStage(_stageRecoverEffectInfos, stage);
    public override string? GetStageHitAudioName(int stage) => OfStage(_stageHitAudioNames, stage);
    public override string? GetStageRecoverAudioName(int stage) => OfStage(_stageRecoverAudioNames, stage);
    public override string? GetJumpAudioName(int stage) => OfStage(_jumpAudioNames, stage);

    /// Stages beyond the end of a list use its last entry.
    static T? OfStage<T>(List<T> list, int stage) where T : class => stage <= 0 || list.Count == 0 ? null : list[Math.Min(stage, list.Count) - 1];

    // ---- stages

    public override void SetStage(int stage, bool disabled)
    {
        if (stage == 0 || disabled)
        {
            ShowDisabled(TRIGGER_DISABLED, stage);
            return;
        }
        if (GetAnimator(stage) is not null) Remember(PREFIX_TRIGGER_IDLE_STAGE + stage, stage, stage, true, _forceUseIdleAnimState);
        ShowStage(stage);
    }

    public override void MoveStage(int stage, bool disabled) => ChangeStage(PREFIX_TRIGGER_MOVE_STAGE, stage, disabled);
    public override void RecoverStage(int stage) => ChangeStage(PREFIX_TRIGGER_RECOVER_STAGE, stage, false);

    void ChangeStage(string prefix, int stage, bool disabled)
    {
        if (stage == 0 || disabled)
        {
            ShowDisabled(TRIGGER_DISABLE, stage);
            return;
        }
        Remember(prefix + stage, stage, stage, false, false);
        ShowStage(stage);
    }

    /// Another stage's animator may play it.
    protected void Remember(string trigger, int stage, int animatorStage, bool randomTiming, bool forceUseAnimState)
    {
        SetLastStageTrigger(trigger);
        SetLastStage(stage);
        SetAnimTrigger(trigger, animatorStage, randomTiming, forceUseAnimState);
    }

    protected void ShowDisabled(string trigger, int stage)
    {
        if (_disabledObject is not null) _disabledObject.Active = true;
        SetAnimTrigger(trigger, stage);
        if (_disableStageObjectsForDisabled) foreach (var stageObject in _stageObjects) stageObject.Active = false;
    }

    protected void HideDisabledObject()
    {
        if (_disabledObject is not null) _disabledObject.Active = false;
    }

    protected virtual void ShowStage(int stage)
    {
        HideDisabledObject();
        for (var i = 0; i < _stageObjects.Count; i++) _stageObjects[i].Active = i + 1 == stage;
    }

    // ---- animations

    protected virtual StatePlayer? GetAnimator(int stage)
    {
        if (_animator is not null && _animatorControllers.Count > 0)
            _animator.Machine = _animatorControllers[Math.Min(stage, _animatorControllers.Count - 1)];
        return _animator;
    }

    /// False when there is nothing to play it with.
    protected override bool SetAnimTrigger(string? trigger, int stage, bool randomTiming = false, bool forceUseAnimState = false)
    {
        _processJumpUp?.Stop();
        if (string.IsNullOrEmpty(trigger) || GetAnimator(stage) is not { IsActive: true } animator) return false;
        if (forceUseAnimState || !_useTrigger) animator.Play(trigger, randomTiming ? Random.Shared.NextSingle() : 0);
        else animator.SetTrigger(trigger);
        return true;
    }

    public override void PlaySetElementAnim(int stage)
    {
        if (GetAnimator(stage) is not { } animator) return;
        animator.Node.Active = false;
        animator.Node.Active = true;
        SetAnimTrigger(TRIGGER_SETELEMENT, stage);
    }

    public override bool PlayAnim_LastStage() => SetAnimTrigger(LastStageTrigger, LastStage);
    public override bool PlayAnim_Falling(int stage) => SetAnimTrigger(TRIGGER_FALLING, stage);
    public override bool PlayAnim_Landing(int stage) => SetAnimTrigger(TRIGGER_LANDING, stage);
    public override bool PlayAnim_Die(int stage) => SetAnimTrigger(TRIGGER_DIE, stage);
    public override bool PlayAnim_RemoteMatchHit() => SetAnimTrigger(TRIGGER_REMOTEMATCHHIT, 0, false, true);
    public override void PlayFlyingGoalAnim() => SetAnimTrigger(TRIGGER_FLYINGGOAL, 0, false, true);

    public override bool PlayAnim_Idle()
    {
        SetLastStageTrigger(PREFIX_TRIGGER_IDLE_STAGE + LastStage);
        return SetAnimTrigger(LastStageTrigger, LastStage, true, _forceUseIdleAnimState);
    }

    public override bool PlayAnim_JumpUp(int stage)
    {
        if (GetAnimator(stage) is not { IsActive: true }) return false;
        _processJumpUp = StartRoutine(ProcessJumpUp());
        return true;
    }

    IEnumerator<Wait> ProcessJumpUp()
    {
        if (_useTrigger) _animator!.SetTrigger(TRIGGER_JUMPUP);
        else _animator!.Play(TRIGGER_JUMPUP);
        for (var i = 0; i < FramesUntilJump || _animator.CurrentState() == TRIGGER_JUMPUP; i++) yield return Wait.NextFrame;
        _processJumpUp = null;
        PlayAnim_Idle();
    }

    public override void OnAnimEvent(string param)
    {
        // Another state may have taken over from the landing.
        if (param != TRIGGER_LANDING || _animator?.CurrentState() == TRIGGER_LANDING) base.OnAnimEvent(param);
    }

    public override bool HasYawnAnim(int stage) => _animator is not null && base.HasYawnAnim(stage);

    public override bool PlayRandomYawnAnim(int stage)
    {
        if (GetAnimator(stage) is null || GetYawnAnimCount(stage) < 1) return false;
        SetAnimTrigger(string.Format(TRIGGER_YAWN, Random.Shared.Next(1, GetYawnAnimCount(stage) + 1), stage), stage);
        return true;
    }

    // ---- others

    public override void ShowMatchActionShadow(bool show)
    {
        if (_matchActionShadow is not null) _matchActionShadow.Active = show;
    }

    public override void ShowMatchConnectedShadow(bool show)
    {
        if (_matchConnectedShadow is not null) _matchConnectedShadow.Active = show;
    }

    public override void SetRemoteGoal(int remoteGoalMax, int remainRemoteGoal) => _remoteGoalGauge?.SetValue(remoteGoalMax, remainRemoteGoal);

    public override void OnHitByRemoteGoal(int remainRemoteGoal)
    {
        if (RemoteHitAudioName != "") World.Sounds.Play(RemoteHitAudioName);
    }
}

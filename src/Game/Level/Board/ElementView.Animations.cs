namespace Fernwick;

/// <summary>Plays animations by their names. The methods return false if the view can't play them.</summary>
public partial class ElementView
{
    const string PrefixTriggerIdleStage = "idle_stage_";
    const string PrefixTriggerMoveStage = "move_stage_";
    const string PrefixTriggerRecoverStage = "recover_stage_";
    const string TriggerFalling = "falling";
    protected const string TriggerDisable = "disable";
    protected const string TriggerDisabled = "disabled";
    const string TriggerSetElement = "set_element";
    const string TriggerYawn = "yawn_{0}_stage_{1}";
    const string TriggerFlyingGoal = "flyingGoal";
    const string TriggerJumpUp = "jump_up";
    const string TriggerRemoteMatchHit = "remote_match_hit";
    const string TriggerLanding = "landing";
    protected const string TriggerDie = "die";

    /// <summary>Frames that the jump animation needs to start, at most.</summary>
    const int FramesUntilJump = 5;

    /// <summary>Seconds after which a die animation counts as finished: an interrupted animation doesn't report its end.</summary>
    const float LongestDieAnimation = 3;

    // ---- fields set by templates

    StatePlayer? _animator = null;

    /// <summary>Animations for each stage, beginning with stage 0. The last entry is also used for all higher stages.</summary>
    readonly List<StateMachine> _animatorControllers = [];

    bool _forceUseIdleAnimState = false;
    public bool ForceUseIdleAnimState => _forceUseIdleAnimState;

    /// <summary>Number of yawn animations at stage 1, 2 and so on.</summary>
    int[] _yawnAnimCounts = [];

    /// <summary>Seconds from the yawn of this element to the next yawn on the board; 0 for the default.</summary>
    public RangeFloat YawnTermRange { get; set; } = new();

    Routine? _processJumpUp;

    public event Action? OnEndAnim_Die;

    /// <summary>Pushes the view for a moment. The view always returns to its own place, even after several calls in a row.</summary>
    public void Nudge(Vector2 push) => Node.Shake(push, 0.24f).From(Vector2.Zero);

    /// <summary>Shows that a touch or a hit had no effect.</summary>
    public void ShakeHead() => Nudge(new(0.1f, 0));

    protected virtual StatePlayer? GetAnimator(int stage)
    {
        if (_animator is not null && _animatorControllers.Count > 0)
            _animator.Machine = _animatorControllers[Math.Min(stage, _animatorControllers.Count - 1)];
        return _animator;
    }

    /// <summary>Plays the animation for this trigger. Returns false if there is no trigger, or no animator for this stage.</summary>
    protected bool SetAnimTrigger(string? trigger, int stage, bool randomTiming = false)
    {
        _processJumpUp?.Stop();
        if (string.IsNullOrEmpty(trigger) || GetAnimator(stage) is not { IsActive: true } animator) return false;
        animator.Play(trigger, randomTiming ? Random.Shared.NextSingle() : 0);
        return true;
    }

    public virtual void PlaySetElementAnim(int stage)
    {
        if (GetAnimator(stage) is not { } animator) return;
        animator.Node.Active = false;
        animator.Node.Active = true;
        SetAnimTrigger(TriggerSetElement, stage);
    }

    public bool PlayAnim_LastStage() => SetAnimTrigger(LastStageTrigger, LastStage);
    public bool PlayAnim_Falling(int stage) => SetAnimTrigger(TriggerFalling, stage);
    public bool PlayAnim_Landing(int stage) => SetAnimTrigger(TriggerLanding, stage);
    public bool PlayAnim_Die(int stage) => SetAnimTrigger(TriggerDie, stage);
    public virtual bool PlayAnim_RemoteMatchHit() => SetAnimTrigger(TriggerRemoteMatchHit, 0);
    public void PlayFlyingGoalAnim() => SetAnimTrigger(TriggerFlyingGoal, 0);

    public virtual bool PlayAnim_Idle()
    {
        LastStageTrigger = PrefixTriggerIdleStage + LastStage;
        return SetAnimTrigger(LastStageTrigger, LastStage, randomTiming: _forceUseIdleAnimState);
    }

    public bool PlayAnim_JumpUp(int stage)
    {
        if (GetAnimator(stage) is not { IsActive: true } animator) return false;
        _processJumpUp = StartRoutine(ProcessJumpUp(animator));
        return true;
    }

    IEnumerator<Wait> ProcessJumpUp(StatePlayer animator)
    {
        animator.Play(TriggerJumpUp);
        for (var i = 0; i < FramesUntilJump || animator.CurrentState == TriggerJumpUp; i++) yield return Wait.NextFrame;
        _processJumpUp = null;
        PlayAnim_Idle();
    }

    /// <summary>Called by events in the animations.</summary>
    public virtual void OnAnimEvent(string param)
    {
        if (param == TriggerDie) OnEndAnim_Die?.Invoke();
        // Ignore the event if another animation has replaced the landing.
        else if (param == TriggerLanding && _animator?.CurrentState == TriggerLanding) PlayAnim_LastStage();
    }

    /// <summary>Plays the die animation to its end.</summary>
    public IEnumerator<Wait> PlayDieAnimation()
    {
        var isOver = false;
        void End() => isOver = true;
        OnEndAnim_Die += End;
        if (PlayAnim_Die(0)) for (var time = 0f; !isOver && time < LongestDieAnimation; time += World.Clock.Delta) yield return Wait.NextFrame;
        OnEndAnim_Die -= End;
    }

    // ---- yawning

    public bool HasYawnAnim() => Array.Exists(_yawnAnimCounts, static count => count > 0);
    public virtual bool HasYawnAnim(int stage) => _animator is not null && GetYawnAnimCount(stage) > 0;
    protected int GetYawnAnimCount(int stage) => stage >= 1 && stage <= _yawnAnimCounts.Length ? _yawnAnimCounts[stage - 1] : 0;

    public virtual bool PlayRandomYawnAnim(int stage)
    {
        if (GetAnimator(stage) is null || GetYawnAnimCount(stage) < 1) return false;
        SetAnimTrigger(string.Format(TriggerYawn, Random.Shared.Next(1, GetYawnAnimCount(stage) + 1), stage), stage);
        return true;
    }
}

namespace Fernwick;

/// Shows as many parts as there are stages left, each with animations of its own.
public sealed class ElementView_AccumulatedStages : ElementView
{
    /// The parts, from the one that goes last.
    readonly List<StageInfo> _stageInfos = [];
    readonly StatePlayer? _bgAnimator = null;

    protected override StatePlayer? GetAnimator(int stage) => stage == 0 ? _bgAnimator : PartOf(stage)?.animator;

    StageInfo? PartOf(int stage) => (uint)(stage - 1) < (uint)_stageInfos.Count ? _stageInfos[stage - 1] : null;

    public override EffectInfo? GetStageHitEffectInfo(int stage) => PartOf(stage)?.hitEffectInfo;
    public override EffectInfo? GetStageRecoverEffectInfo(int stage) => PartOf(stage)?.recoverEffectInfo;
    public override string? GetStageHitAudioName(int stage) => PartOf(stage)?.hitAudioName;
    public override string? GetStageRecoverAudioName(int stage) => PartOf(stage)?.recoverAudioName;

    public override void SetStage(int stage, bool disabled)
    {
        if (stage == 0 || disabled)
        {
            ShowDisabled("disabled", stage);
            return;
        }
        Remember("idle", stage, stage, true, _forceUseIdleAnimState);
        for (var other = 1; other <= _stageObjects.Count; other++)
            if (other != stage) SetAnimTrigger(other > stage ? "moved_idle" : LastStageTrigger, other, true, _forceUseIdleAnimState);
        ShowStage(stage);
    }

    /// The part above the new stage goes.
    public override void MoveStage(int stage, bool disabled)
    {
        if (stage == 0 || disabled) ShowDisabled("disable", stage);
        else if (stage != _stageInfos.Count)
        {
            Remember("move", stage, stage + 1, false, false);
            ShowStage(stage);
        }
    }

    public override void RecoverStage(int stage)
    {
        if (stage == 0)
        {
            ShowDisabled("disable", 0);
            return;
        }
        ShowStage(stage);
        Remember("recover", stage, stage, false, false);
        GetAnimator(stage)?.Advance(0);
    }

    protected override void ShowStage(int stage)
    {
        HideDisabledObject();
        for (var i = 0; i < _stageObjects.Count; i++) _stageObjects[i].Active = i < stage;
    }

    public override void OnDie(Coord coord) => SetAnimTrigger("die", 0);

    public override bool HasYawnAnim(int stage) => GetYawnAnimCount(stage) >= 1 && GetAnimator(stage) is not null;

    public override bool PlayRandomYawnAnim(int stage)
    {
        var part = Random.Shared.Next(1, stage + 1);
        return HasYawnAnim(part) && SetAnimTrigger($"yawn_{Random.Shared.Next(1, GetYawnAnimCount(part) + 1)}", part);
    }

    public sealed class StageInfo
    {
        public StatePlayer? animator;
        public EffectInfo? hitEffectInfo, recoverEffectInfo;
        public string hitAudioName = "", recoverAudioName = "";
    }
}

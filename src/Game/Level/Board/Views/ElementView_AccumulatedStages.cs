namespace Fernwick;

/// <summary>A pile with one part for each stage that is left. Each part has its own animations.</summary>
public sealed class ElementView_AccumulatedStages : ElementView
{
    /// <summary>Parts of the pile by stage. The first part disappears last.</summary>
    readonly List<StageInfo> _stageInfos = [];
    readonly StatePlayer? _bgAnimator = null;

    StageInfo? PartOf(int stage) => (uint)(stage - 1) < (uint)_stageInfos.Count ? _stageInfos[stage - 1] : null;
    protected override StatePlayer? GetAnimator(int stage) => stage == 0 ? _bgAnimator : PartOf(stage)?.animator;

    public override EffectInfo? GetStageHitEffectInfo(int stage) => PartOf(stage)?.HitEffectInfo;
    public override EffectInfo? GetStageRecoverEffectInfo(int stage) => PartOf(stage)?.RecoverEffectInfo;
    public override string? GetStageHitAudioName(int stage) => PartOf(stage)?.hitAudioName;
    public override string? GetStageRecoverAudioName(int stage) => PartOf(stage)?.recoverAudioName;

    public override void SetStage(int stage, bool disabled)
    {
        if (stage == 0 || disabled)
        {
            ShowDisabled(TriggerDisabled, stage);
            return;
        }
        ShowStage(stage);
        for (var part = 1; part <= stage; part++) Remember("idle", part, randomTiming: true);
    }

    /// <summary>Removes the part above the new stage.</summary>
    public override void MoveStage(int stage, bool disabled)
    {
        if (stage == 0 || disabled) ShowDisabled(TriggerDisable, stage);
        else if (stage != _stageInfos.Count)
        {
            ShowStage(stage);
            Remember("move", stage);
        }
    }

    public override void RecoverStage(int stage)
    {
        if (stage == 0)
        {
            ShowDisabled(TriggerDisable, 0);
            return;
        }
        ShowStage(stage);
        Remember("recover", stage);
    }

    protected override void ShowStage(int stage)
    {
        HideDisabledObject();
        for (var i = 0; i < _stageObjects.Count; i++) _stageObjects[i].Active = i < stage;
    }

    /// <summary>Shows the effect at the part that was removed.</summary>
    public override void OnHit(int stage, EffectInfo? effectInfo, Vector2 effectPos) =>
        base.OnHit(stage, effectInfo, PartOf(stage + 1)?.hitEffectPos?.WorldPosition ?? effectPos);

    /// <summary>Shows the effect at the part that has appeared again.</summary>
    public override void OnRecover(int stage, EffectInfo? effectInfo, Vector2 effectPos) =>
        base.OnHit(stage, effectInfo, PartOf(stage)?.hitEffectPos?.WorldPosition ?? effectPos);

    public override void OnDie(Coord coord) => SetAnimTrigger(TriggerDie, 0);

    public override bool HasYawnAnim(int stage) => GetYawnAnimCount(stage) > 0 && GetAnimator(stage) is not null;

    /// <summary>Lets a random part of the pile yawn.</summary>
    public override bool PlayRandomYawnAnim(int stage)
    {
        var part = Random.Shared.Next(1, stage + 1);
        return HasYawnAnim(part) && SetAnimTrigger($"yawn_{Random.Shared.Next(1, GetYawnAnimCount(part) + 1)}", part);
    }

    public sealed class StageInfo
    {
        public StatePlayer? animator;
        public string hitAudioName = "", recoverAudioName = "";
        public EffectInfo? HitEffectInfo, RecoverEffectInfo;
        public Node? hitEffectPos;
    }
}

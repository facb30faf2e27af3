namespace Fernwick;

/// <summary>The look and the sounds of an element: a picture for each stage, and animations that are played by their names. Elements also work
/// without a view. Parts that the template leaves out are skipped.</summary>
public partial class ElementView : Component
{
    readonly record struct SpriteRendererInfo(Drawable Renderer, int Layer, int SortingLayer, int SortingOrder);

    // ---- fields set by templates

    Node? _disabledObject = null;
    bool _disableStageObjectsForDisabled = false;
    Node? _flyingGoalIconPos = null, _throwPos = null;
    AGauge? _remoteGoalGauge = null;
    Node? _matchActionShadow = null, _matchConnectedShadow = null;
    readonly List<EffectInfo> _stageHitEffectInfos = [], _stageRecoverEffectInfos = [];
    readonly List<string> _stageHitAudioNames = [], _stageRecoverAudioNames = [], _jumpAudioNames = [];

    public float FlyingIconScale_Start { get; set; } = 1;
    public float FlyingIconScale_End { get; set; } = 1;
    public string SetElementAudioName { get; set; } = "";
    public string SetElementEffectThemeSubPath { get; set; } = "";
    public string DieAudioName { get; set; } = "";
    public string DisableAudioName { get; set; } = "";
    public string RemoteHitAudioName { get; set; } = "";

    /// <summary>The nodes that are shown at stage 1, 2 and so on.</summary>
    protected List<Node> _stageObjects = [];
    public IReadOnlyList<Node> StageObjects => _stageObjects;

    // ---- state

    SpriteRendererInfo[] _spriteRendererInfos = [];
    ElementViewObjManager? _pool;

    public int ID { get; private set; }

    /// <summary>Animation of the current stage, which is played again after a landing.</summary>
    string? LastStageTrigger { get; set; }
    public int LastStage { get; protected set; }

    protected override void OnCreate()
    {
        _spriteRendererInfos = [.. Node.FindAll<Drawable>()
            .Select(static r => new SpriteRendererInfo(r, r.Node.Layer, r.SortingLayer, r.SortingOrder))];
        OnAwake();
    }

    protected virtual void OnAwake() { }

    public void Init(int id, ElementViewObjManager pool)
    {
        (ID, _pool, OnEndAnim_Die, LastStageTrigger, LastStage) = (id, pool, null, null, 0);
        ShowMatchActionShadow(false);
        ShowMatchConnectedShadow(false);
        ResetLayer();
        ResetSortingLayer();
        Show();
        OnInit();
    }

    protected virtual void OnInit() { }

    /// <summary>Returns the view to its pool.</summary>
    public new void Destroy() => _pool?.DestroyElementView(this);

    public void Show() => Node.Active = true;
    public void Hide() => Node.Active = false;
    public bool IsShowing() => Node.Active;

    // ---- layers

    public void ChangeSortingLayer(int[] from, int[] to)
    {
        for (var i = 0; i < Math.Min(from.Length, to.Length); i++) ChangeSortingLayer(from[i], to[i]);
    }

    public virtual void ChangeSortingLayer(int from, int to)
    {
        foreach (var info in _spriteRendererInfos) if (info.Renderer.SortingLayer == from) info.Renderer.SortingLayer = to;
    }

    /// <summary>Draws the element above others while it moves or acts.</summary>
    public void RaiseAboveOthers()
    {
        ChangeSortingLayer(SortingLayers.BE, SortingLayers.BEAction);
        ChangeSortingLayer(SortingLayers.CEArray, SortingLayers.CEActionArray);
    }

    public virtual void SetSortingLayer(int sortingLayer)
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.SortingLayer = sortingLayer;
    }

    public virtual void ResetSortingLayer()
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.SortingLayer = info.SortingLayer;
    }

    /// <summary>Adds `order` to the sorting order of each part.</summary>
    public virtual void SetSortingOrder(int order)
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.SortingOrder = order + info.SortingOrder;
    }

    public void ChangeLayer(int layer)
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.Node.Layer = layer;
    }

    public void ResetLayer()
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.Node.Layer = info.Layer;
    }

    public void SetAlpha(float alpha)
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.Alpha = alpha;
    }

    // ---- pausing particles

    readonly List<Emitter> _pausedParticles = [];

    public void CacheAndStopParticleState()
    {
        _pausedParticles.Clear();
        _pausedParticles.AddRange(Node.FindAll<Emitter>().Where(static emitter => emitter.IsPlaying));
        foreach (var emitter in _pausedParticles) emitter.Stop();
    }

    public void RestartParticles()
    {
        foreach (var emitter in _pausedParticles) emitter.Play();
    }

    // ---- stages

    public virtual void SetStage(int stage, bool disabled)
    {
        if (stage == 0 || disabled)
        {
            ShowDisabled(TriggerDisabled, stage);
            return;
        }
        if (GetAnimator(stage) is not null) Remember(PrefixTriggerIdleStage + stage, stage, _forceUseIdleAnimState);
        ShowStage(stage);
    }

    public virtual void MoveStage(int stage, bool disabled) => ChangeStage(PrefixTriggerMoveStage, stage, disabled);
    public virtual void RecoverStage(int stage) => ChangeStage(PrefixTriggerRecoverStage, stage, false);

    void ChangeStage(string prefix, int stage, bool disabled)
    {
        if (stage == 0 || disabled)
        {
            ShowDisabled(TriggerDisable, stage);
            return;
        }
        Remember(prefix + stage, stage);
        ShowStage(stage);
    }

    protected void Remember(string trigger, int stage, bool randomTiming = false)
    {
        (LastStageTrigger, LastStage) = (trigger, stage);
        SetAnimTrigger(trigger, stage, randomTiming);
    }

    protected void ShowDisabled(string trigger, int stage)
    {
        if (_disabledObject is not null) _disabledObject.Active = true;
        SetAnimTrigger(trigger, stage);
        if (_disableStageObjectsForDisabled) foreach (var stageObject in _stageObjects) stageObject.Active = false;
    }

    protected virtual void ShowStage(int stage)
    {
        HideDisabledObject();
        for (var i = 0; i < _stageObjects.Count; i++) _stageObjects[i].Active = i + 1 == stage;
    }

    protected void HideDisabledObject()
    {
        if (_disabledObject is not null) _disabledObject.Active = false;
    }

    // ---- events of the element

    public virtual void InitCoord(Coord coord) { }
    public virtual void OnDie(Coord coord) { }
    public virtual void OnBEFallingUnderCE() { }

    /// <summary>True if the look depends on neighbours of the same kind.</summary>
    public virtual bool JoinsNeighbours => false;

    /// <summary>`neighbours`: for each covered cell, the sides on which an element of the same kind lies.</summary>
    public virtual void SetConnectedObject(Coord coord, List<MaskedDirection> neighbours) { }

    public void ShowMatchActionShadow(bool show)
    {
        if (_matchActionShadow is not null) _matchActionShadow.Active = show;
    }

    public void ShowMatchConnectedShadow(bool show)
    {
        if (_matchConnectedShadow is not null) _matchConnectedShadow.Active = show;
    }

    public virtual void SetRemoteGoal(int remoteGoalMax, int remainRemoteGoal) => _remoteGoalGauge?.SetValue(remoteGoalMax, remainRemoteGoal);

    public virtual void OnHitByRemoteGoal(int remainRemoteGoal)
    {
        if (RemoteHitAudioName != "") World.Sounds.Play(RemoteHitAudioName);
    }

    public virtual Node? InstantiateDieEffect() => World.Find<InGameManager>()?.ElementDieEffectObjManager.InstantiateElementDieEffect(ID);

    /// <summary>Plays the effect and the animation of a hit.</summary>
    public virtual void OnHit(int stage, EffectInfo? effectInfo, Vector2 effectPos)
    {
        if (effectInfo is null) return;
        if (effectInfo.effectThemeSubPath != "") World.Find<InGameManager>()?.ShowEffect(effectInfo.effectThemeSubPath, effectPos);
        SetAnimTrigger(effectInfo.animTrigger, stage);
    }

    public virtual void OnRecover(int stage, EffectInfo? effectInfo, Vector2 effectPos) => OnHit(stage, effectInfo, effectPos);

    // ---- sounds, effects, and starting points of flights

    public Vector2 GetFlyingGoalIconPos() => (_flyingGoalIconPos ?? Node).WorldPosition;
    public Vector2 GetThrowPos() => (_throwPos ?? Node).WorldPosition;

    public virtual EffectInfo? GetStageHitEffectInfo(int stage) => OfStage(_stageHitEffectInfos, stage);
    public virtual EffectInfo? GetStageRecoverEffectInfo(int stage) => OfStage(_stageRecoverEffectInfos, stage);
    public virtual string? GetStageHitAudioName(int stage) => OfStage(_stageHitAudioNames, stage);
    public virtual string? GetStageRecoverAudioName(int stage) => OfStage(_stageRecoverAudioNames, stage);
    public string? GetJumpAudioName(int stage) => OfStage(_jumpAudioNames, stage);

    /// <summary>Stages beyond the end of a list use its last entry.</summary>
    static T? OfStage<T>(List<T> list, int stage) where T : class => stage <= 0 || list.Count == 0 ? null : list[Math.Min(stage, list.Count) - 1];

    public sealed class EffectInfo
    {
        public string animTrigger = "";
        public string effectThemeSubPath = "";
    }
}

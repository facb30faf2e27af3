namespace Fernwick;

/// How an element looks and sounds. The logic never draws: an element calls its view, and does as well without one.
public abstract class AElementView : Component
{
    protected const string TRIGGER_LANDING = "landing", TRIGGER_DIE = "die";

    readonly record struct SpriteRendererInfo(Drawable Renderer, int Layer, int SortingLayer, int SortingOrder);

    SpriteRendererInfo[] _spriteRendererInfos = [];
    ElementViewObjManager? _pool;

    public int ID { get; private set; }

    /// Seconds until it may yawn again.
    public RangeFloat YawnTermRange { get; set; } = new();

    /// What is shown at stage 1, 2 and so on.
    protected List<Node> _stageObjects = [];
    public IReadOnlyList<Node> StageObjects => _stageObjects;

    /// Animations start by trigger, or else by playing the state of that name.
    protected bool _useTrigger = true;
    protected bool _forceUseIdleAnimState;
    public bool ForceUseIdleAnimState => _forceUseIdleAnimState;

    /// How many yawns there are at stage 1, 2 and so on.
    protected int[] _yawnAnimCounts = [];

    /// The animation of its stage, to return to after a landing.
    public string? LastStageTrigger { get; private set; }
    public int LastStage { get; private set; }
    public void SetLastStageTrigger(string? trigger) => LastStageTrigger = trigger;
    public void SetLastStage(int stage) => LastStage = stage;

    public event Action? OnEndAnim_Die;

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

    /// Hands it back to its pool.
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

    /// While it moves or acts.
    public void RaiseAboveOthers()
    {
        ChangeSortingLayer(SortingLayers.BE, SortingLayers.BEACTION);
        ChangeSortingLayer(SortingLayers.CE_ARRAY, SortingLayers.CEACTION_ARRAY);
    }

    public virtual void SetSortingLayer(int sortingLayer)
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.SortingLayer = sortingLayer;
    }

    public virtual void ResetSortingLayer()
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.SortingLayer = info.SortingLayer;
    }

    /// Each part keeps its own place above the given order.
    public virtual void SetSortingOrder(int order)
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.SortingOrder = order + info.SortingOrder;
    }

    public virtual void ChangeLayer(int layer)
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.Node.Layer = layer;
    }

    public virtual void ResetLayer()
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.Node.Layer = info.Layer;
    }

    /// A short tremble round its own place, however often it is startled meanwhile.
    public void Startle(Vector2 push) => Node.Shake(push, 0.24f).From(Vector2.Zero);

    // ---- what happens to the element

    public virtual void InitCoord(Coord coord) { }
    public virtual void SetStage(int stage, bool disabled) { }
    public virtual void RecoverStage(int stage) { }
    public virtual void MoveStage(int stage, bool disabled) { }
    public virtual void OnDie(Coord coord) { }
    public virtual void OnBEFallingUnderCE() { }
    /// For each cell that it covers, on which sides its own kind goes on.
    public virtual void SetConnectedObject(Coord coord, List<MaskedDirection> neighbours) { }
    public virtual void ShowMatchActionShadow(bool show) { }
    public virtual void ShowMatchConnectedShadow(bool show) { }
    public virtual void SetRemoteGoal(int remoteGoalMax, int remainRemoteGoal) { }
    public virtual void OnHitByRemoteGoal(int remainRemoteGoal) { }
    public virtual Node? InstantiateDieEffect() => World.Find<InGameManager>()?.ElementDieEffectObjManager.InstantiateElementDieEffect(ID);

    /// Shows a hit, or a recovery: the effect, and the animation that goes with it.
    public void OnHit(int stage, EffectInfo? effectInfo, Vector2 effectPos)
    {
        if (effectInfo is null) return;
        if (effectInfo.effectThemeSubPath != "") World.Find<InGameManager>()?.ShowEffect(effectInfo.effectThemeSubPath, effectPos);
        SetAnimTrigger(effectInfo.animTrigger, stage);
    }

    // ---- animations; the answer tells whether there is one

    protected virtual bool SetAnimTrigger(string? trigger, int stage, bool randomTiming = false, bool forceUseAnimState = false) => false;
    public virtual void PlaySetElementAnim(int stage) { }
    public virtual bool PlayAnim_LastStage() => false;
    public virtual bool PlayAnim_Falling(int stage) => false;
    public virtual bool PlayAnim_Landing(int stage) => false;
    public virtual bool PlayAnim_JumpUp(int stage) => false;
    public virtual bool PlayAnim_Idle() => false;
    public virtual bool PlayAnim_Die(int stage) => false;
    public virtual bool PlayAnim_RemoteMatchHit() => false;
    public virtual void PlayFlyingGoalAnim() { }

    /// Bound to the animations: they tell here what they have come to.
    public virtual void OnAnimEvent(string param)
    {
        if (param == TRIGGER_LANDING) PlayAnim_LastStage();
        else if (param == TRIGGER_DIE) OnEndAnim_Die?.Invoke();
    }

    // ---- yawning

    public bool HasYawnAnim()
    {
        foreach (var count in _yawnAnimCounts) if (count > 0) return true;
        return false;
    }

    public int GetYawnAnimCount(int stage) => stage >= 1 && stage <= _yawnAnimCounts.Length ? _yawnAnimCounts[stage - 1] : 0;
    public virtual bool HasYawnAnim(int stage) => GetYawnAnimCount(stage) > 0;
    public virtual bool PlayRandomYawnAnim(int stage) => true;

    // ---- sounds, effects, and where things fly from

    public abstract string? GetSetElementAudioName();
    public abstract string? GetSetElementEffectThemeSubPath();
    public abstract string? GetDieAudioName();
    public abstract string? GetDisableAudioName();
    public virtual EffectInfo? GetStageHitEffectInfo(int stage) => null;
    public virtual EffectInfo? GetStageRecoverEffectInfo(int stage) => null;
    public virtual string? GetStageHitAudioName(int stage) => null;
    public virtual string? GetStageRecoverAudioName(int stage) => null;
    public virtual string? GetJumpAudioName(int stage) => null;
    public abstract float GetFlyingIconScale_Start();
    public abstract float GetFlyingIconScale_End();
    public virtual Vector2 GetFlyingGoalIconPos() => Node.WorldPosition;
    public virtual Vector2 GetThrowPos() => Node.WorldPosition;

    public sealed class EffectInfo
    {
        public string animTrigger = "";
        public string effectThemeSubPath = "";
    }
}

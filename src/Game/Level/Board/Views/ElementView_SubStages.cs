namespace Fernwick;

/// <summary>A box with a ring of coloured slots, which hits remove one by one.</summary>
public class ElementView_SubStages : ElementView
{
    const string TriggerIdle = "idle", TriggerShake = "shake";

    protected readonly List<ColorInfo> _colorInfos = [];
    readonly StatePlayer? _subStageBoxAnimator = null;

    /// <summary>Slots that are left, in their order.</summary>
    readonly List<ColorInfo> _remainColorInfoList = [];

    protected override void OnInit()
    {
        _remainColorInfoList.Clear();
        _remainColorInfoList.AddRange(_colorInfos);
        foreach (var info in _colorInfos) info.Show(true);
    }

    /// <summary>Shows only the slots of these colours. If two slots have the same colour, the first one disappears first.</summary>
    public void SetRemainColors(List<PieceColorType> colorTypeList)
    {
        var remain = new List<PieceColorType>(colorTypeList);
        _remainColorInfoList.Clear();
        for (var i = _colorInfos.Count - 1; i >= 0; i--)
        {
            var info = _colorInfos[i];
            var stands = remain.Remove(info.colorType);
            if (stands) _remainColorInfoList.Insert(0, info);
            info.animator?.Play(stands ? TriggerIdle : TriggerDie);
            info.Show(stands);
        }
        _subStageBoxAnimator?.Play(TriggerIdle);
    }

    public ColorInfo? GetRemainColorInfoAt(int index) => (uint)index < (uint)_remainColorInfoList.Count ? _remainColorInfoList[index] : null;

    /// <summary>Removes the first slot of this colour, and shakes the others.</summary>
    public void RemoveColor(PieceColorType pieceColorType)
    {
        var hit = _remainColorInfoList.Find(info => info.colorType == pieceColorType);
        if (hit is not null)
        {
            _remainColorInfoList.Remove(hit);
            ShowBroken(hit);
            hit.Show(false);
        }
        foreach (var info in _remainColorInfoList) if (info.animator?.CurrentState != TriggerShake) info.animator?.Play(TriggerShake);
        _subStageBoxAnimator?.Play(TriggerShake);
    }

    void ShowBroken(ColorInfo slot)
    {
        slot.animator?.Play(TriggerDie);
        if (slot.hitEffectThemeSubPath != "")
            World.Find<InGameManager>()?.ShowEffect(slot.hitEffectThemeSubPath, (slot.hitEffectPos ?? slot.animator?.Node ?? Node).WorldPosition);
    }

    // ---- animations for screens that show the view without an element

    public void PlaySubStageAnim_Idle_ForViewer() => PlayOnAll(TriggerIdle);
    public void PlaySubStageAnim_Shake_ForViewer() => PlayOnAll(TriggerShake);

    void PlayOnAll(string animation)
    {
        _subStageBoxAnimator?.Play(animation);
        foreach (var slot in _remainColorInfoList) slot.animator?.Play(animation);
    }

    public void PlaySubStageAnim_Die_ForViewer()
    {
        foreach (var slot in _remainColorInfoList)
        {
            ShowBroken(slot);
            if (slot.hitAudioName != "") World.Sounds.Play(slot.hitAudioName);
        }
    }

    public sealed class ColorInfo
    {
        public PieceColorType colorType;
        public StatePlayer? animator;
        public List<Node> beforeHitColorObjects = [];
        public List<Node> afterHitColorObjects = [];
        public string hitAudioName = "";
        public string hitEffectThemeSubPath = "";
        public Node? hitEffectPos;

        internal void Show(bool stands)
        {
            foreach (var node in beforeHitColorObjects) node.Active = stands;
            foreach (var node in afterHitColorObjects) node.Active = !stands;
        }
    }
}

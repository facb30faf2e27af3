namespace Fernwick;

/// How a button sinks and springs back.
public sealed partial class UIButton
{
    /// What all buttons of a world share.
    sealed class Springs
    {
        internal readonly HashSet<int> Moving = [];
        internal float Duration = UIButton.TRANSITION_TIME_DEFAULT;
    }

    static Springs Shared => World.Current.GetOrMake<Springs>();

    /// The nodes of all buttons that are pressed or still spring back. New popups wait for them.
    public static HashSet<int> tweeningHashSet => Shared.Moving;

    /// Seconds that it takes to sink, and to spring back.
    public static float ButtonScaleDuration { get => Shared.Duration; set => Shared.Duration = value; }

    public bool UseTweenScale { get; set; } = true;
    public Vector2 ScaleTarget { get; set; } = new(0.9f);

    /// How far it goes down onto its lip.
    public float Depth { get; private set; }

    /// What sinks; the whole button if none.
    public Node? TargetTransform { get; set; }

    bool _scaleState;

    /// From 0, up, to 1, all the way down.
    float _sunk;

    const float ShakeSeconds = 0.26f, ShakeWidth = 12;

    /// How far it is from its place while it shakes.
    float _aside;

    void UpdateScale()
    {
        if (_scaleState == _isInArea) return;
        _scaleState = _isInArea;
        if (_isInArea) Sink();
        else SpringBack();
    }

    void Sink()
    {
        if (!UseTweenScale) return;
        tweeningHashSet.Add(Node.Id);
        MoveTo(1).Ease(Ease.OutQuad);
    }

    void SpringBack()
    {
        if (UseTweenScale) MoveTo(0).Ease(Ease.OutBack).OnComplete(SpringBackAtOnce);
    }

    /// Down at once, and back: nobody holds it.
    void Bounce()
    {
        if (!UseTweenScale) return;
        tweeningHashSet.Add(Node.Id);
        SetSunk(1);
        SpringBack();
    }

    void SpringBackAtOnce()
    {
        World.Tweens.Kill(this);
        SetAside(0);
        SetSunk(0);
        _scaleState = false;
        tweeningHashSet.Remove(Node.Id);
    }

    /// What is seen to be disabled shakes its head at whoever presses it.
    public void Refuse()
    {
        if (Interactable || ObjectIfDisabled is null) return;
        SpringBackAtOnce();
        World.Sounds.Play("sfx_element_click_wrong");
        Node.Count(0, 1, ShakeSeconds, part => SetAside(ShakeWidth * TweenExtensions.SwingAt(part)))
            .Ease(Ease.Linear).RealTime().Id(this);
    }

    void SetAside(float distance)
    {
        (TargetTransform ?? Node).Position += new Vector2(distance - _aside, 0);
        _aside = distance;
    }

    Tween MoveTo(float end)
    {
        World.Tweens.Kill(this);
        SetAside(0);
        return Node.Count(_sunk, end, ButtonScaleDuration, SetSunk).RealTime().Id(this);
    }

    void SetSunk(float part)
    {
        if (_sunk == part) return;
        var target = TargetTransform ?? Node;
        if (Depth != 0) target.Position -= new Vector2(0, Depth * (part - _sunk));
        target.Scale = Vector2.One + (ScaleTarget - Vector2.One) * part;
        _sunk = part;
    }
}

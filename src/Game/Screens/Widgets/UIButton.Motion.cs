namespace Fernwick;

/// <summary>Lets a button sink and spring back.</summary>
public sealed partial class UIButton
{
    /// <summary>State that all buttons of a world share.</summary>
    sealed class Springs
    {
        internal readonly HashSet<int> Moving = [];
        internal float Duration = UIButton.TransitionTimeDefault;
    }

    static Springs Shared => World.Current.GetOrMake<Springs>();

    /// <summary>IDs of all buttons that are pressed or still spring back. New popups wait for them.</summary>
    public static HashSet<int> tweeningHashSet => Shared.Moving;

    /// <summary>Seconds in which a button sinks, or springs back.</summary>
    public static float ButtonScaleDuration { get => Shared.Duration; set => Shared.Duration = value; }

    public bool UseTweenScale { get; set; } = true;
    public Vector2 ScaleTarget { get; set; } = new(0.9f);

    /// <summary>Distance by which a pressed button moves down.</summary>
    public float Depth { get; private set; }

    /// <summary>The node that sinks; null for the whole button.</summary>
    public Node? TargetTransform { get; set; }

    bool _scaleState;

    /// <summary>From 0 (up) to 1 (down).</summary>
    float _sunk;

    const float ShakeSeconds = 0.26f, ShakeWidth = 12;

    /// <summary>Current distance to the side while the button shakes.</summary>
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

    /// <summary>Lets the button sink and spring back at once, for a click by code.</summary>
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

    /// <summary>Shakes the button if it looks disabled. Called for each press on a disabled button.</summary>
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

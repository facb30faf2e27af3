namespace Fernwick;

/// How a popup grows in and shrinks out. What is below it moves to a node of its own for that, except for what shall stand still.
public abstract partial class APopup
{
    /// These neither grow nor fade.
    Node[] _nonTweeningChildren = [];

    /// It fades while it grows and shrinks.
    bool ShowAlpha { get; set; }

    /// What is free comes after so long, however hasty the hand. What costs something waits for a real pause.
    public float LongestCalm { get; private set; } = 0.5f;

    /// Once it stands there, it takes no touch until the player has kept still for so long: it may lie over what they are still tapping.
    /// Who presses what refuses it has seen it, and is heard the next time.
    public float CalmSeconds { get; private set; }
    Routine? _calm;

    /// What says yes looks as deaf as it is meanwhile, and lights up when it listens.
    readonly List<UIButton> _deaf = [];

    /// Whoever taps twice on what opens it doesn't close it again by the margin.
    const float MarginCalm = 0.4f;

    Group? _canvasGroup;

    /// Behind the content, to catch touches while it moves.
    Node? _backBlocker;

    public bool IsTweening { get; private set; }

    /// What the tweens scale and fade.
    public Group GetCanvasGroup()
    {
        if (_canvasGroup is not null) return _canvasGroup;
        var children = Node.Children.ToArray();
        _backBlocker = AddLayer("BackBlocker");
        _backBlocker.Add(new Image { Color = Color.Clear });
        var still = AddLayer("NonTweenPivot");
        var moving = AddLayer("TweenPivot");
        foreach (var child in children) child.SetParent(moving);
        foreach (var child in _nonTweeningChildren) child.SetParent(still);
        return _canvasGroup = moving.Add<Group>();
    }

    Node AddLayer(string name)
    {
        var layer = new Node(World, name, Node);
        var rect = layer.AddRect();
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        return layer;
    }

    /// Out of sight until its tween begins.
    public void PreProcessForPlayPushTween(PopupTween tween) => BeginTween(tween).Alpha = 0;

    Group BeginTween(PopupTween tween)
    {
        var group = GetCanvasGroup();
        World.Tweens.Kill(this);
        _calm?.Stop();
        EndDeafness();
        IsTweening = true;
        group.Interactable = false;
        group.Node.Scale = new(tween.FirstScale);
        _backBlocker!.Active = true;
        return group;
    }

    /// One that is interrupted by the next never calls back.
    public void PlayTween(PopupTween tween, Action? callback, float calmSeconds = 0)
    {
        var group = BeginTween(tween);
        var (first, last) = (tween.FirstDuration, tween.LastDuration);
        var sequence = Node.Sequence().RealTime().Id(this)
            .Insert(0, group.Node.ScaleTo(tween.MiddleScale, first).Ease(tween.ScaleFirstCurve))
            .Insert(first, group.Node.ScaleTo(tween.LastScale, last).Ease(tween.ScaleLastCurve));
        if (calmSeconds > 0) ShowDeaf();
        group.Alpha = ShowAlpha ? tween.FirstAlpha : 1;
        if (ShowAlpha)
            sequence.Insert(0, group.FadeTo(tween.MiddleAlpha, first).Ease(tween.AlphaFirstCurve))
                .Insert(first, group.FadeTo(tween.LastAlpha, last).Ease(tween.AlphaLastCurve));
        sequence.OnComplete(() =>
        {
            IsTweening = false;
            if (calmSeconds > 0) _calm = PopupManager.I.StartRoutine(CalmDown(group, calmSeconds));
            else TakeTouches(group);
            callback?.Invoke();
        });
    }

    /// The same for what comes in place of the first content.
    protected void CalmDown()
    {
        var group = GetCanvasGroup();
        _calm?.Stop();
        (group.Interactable, _backBlocker!.Active) = (false, true);
        ShowDeaf();
        _calm = PopupManager.I.StartRoutine(CalmDown(group, CalmSeconds));
    }

    IEnumerator<Wait> CalmDown(Group group, float seconds)
    {
        var now = World.Clock.RealNow;
        for (var (calm, end) = (now + seconds, now + LongestCalm); now < Math.Min(calm, end); now = World.Clock.RealNow)
        {
            if (World.Input.WentDown)
            {
                if (World.Pointer.Over?.Node.FindUp<UIButton>() is { IsPositiveResponse: false }) break;
                calm = now + seconds;
            }
            yield return Wait.NextFrame;
        }
        TakeTouches(group);
    }

    void ShowDeaf()
    {
        EndDeafness();
        _deaf.AddRange(Node.FindAll<UIButton>(false).Where(static button => button is { IsPositiveResponse: true, Interactable: true }));
        foreach (var button in _deaf) button.Interactable = false;
    }

    void EndDeafness()
    {
        foreach (var button in _deaf) button.Interactable = true;
        _deaf.Clear();
    }

    void TakeTouches(Group group)
    {
        EndDeafness();
        group.Interactable = true;
        _calm = PopupManager.I.StartRoutine(OpenMargin());
    }

    IEnumerator<Wait> OpenMargin()
    {
        yield return Wait.RealSeconds(MarginCalm);
        _backBlocker!.Active = false;
    }
}

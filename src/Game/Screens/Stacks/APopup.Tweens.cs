namespace Fernwick;

/// How a popup grows in and shrinks out. What is below it moves to a node of its own for that, except for what shall stand still.
public abstract partial class APopup
{
    /// These neither grow nor fade.
    Node[] _nonTweeningChildren = [];

    /// It fades while it grows and shrinks.
    bool ShowAlpha { get; set; }

    /// Something in it takes a life, coins or money, or shows a film: no hasty hand is heard.
    public bool Spends { get; private set; }

    /// It takes no touch until the player has kept still for so long since it came: it may lie over what they are still tapping.
    public float CalmSeconds { get => Spends ? Calm.BeforeSpending : field; private set; }

    /// What is free hears a hasty hand, too, after so long.
    const float LongestFreeCalm = 0.5f;
    Calm Calm => field ??= new(Node);
    Routine? _calm;

    /// Whoever taps twice on what opens it doesn't close it again by the margin.
    const float MarginCalm = 0.4f;

    Group? _canvasGroup;

    /// Behind the content, to catch touches while it moves.
    Node? _backBlocker;

    public bool IsTweening { get; private set; }

    /// It stands there, and no hand is taken by surprise any more.
    public bool TakesTouches => !IsTweening && _canvasGroup is not { Interactable: false };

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
        Calm.End();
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
        if (calmSeconds > 0) BeginCalm(group, calmSeconds);
        group.Alpha = ShowAlpha ? tween.FirstAlpha : 1;
        if (ShowAlpha)
            sequence.Insert(0, group.FadeTo(tween.MiddleAlpha, first).Ease(tween.AlphaFirstCurve))
                .Insert(first, group.FadeTo(tween.LastAlpha, last).Ease(tween.AlphaLastCurve));
        sequence.OnComplete(() =>
        {
            IsTweening = false;
            if (calmSeconds <= 0) TakeTouches(group);
            callback?.Invoke();
        });
    }

    /// The same for what comes in place of the first content.
    public void CalmDown(float? seconds = null)
    {
        var group = GetCanvasGroup();
        _calm?.Stop();
        (group.Interactable, _backBlocker!.Active) = (false, true);
        BeginCalm(group, seconds ?? CalmSeconds);
    }

    void BeginCalm(Group group, float seconds)
    {
        // What is free is there in a moment: grey would look forbidden.
        if (Spends) Calm.Begin();
        _calm = PopupManager.I.StartRoutine(ProcessCalm(group, seconds));
    }

    IEnumerator<Wait> ProcessCalm(Group group, float seconds)
    {
        yield return Wait.For(Calm.WaitForPause(seconds, Spends ? float.PositiveInfinity : LongestFreeCalm,
            () => group.Interactable = !IsTweening, isUnasked: PopupData is { ComesByItself: true } && seconds >= Calm.BeforeSpending));
        while (IsTweening && PopupData is not null) yield return Wait.NextFrame;
        TakeTouches(group);
    }

    void TakeTouches(Group group)
    {
        Calm.End();
        group.Interactable = true;
        _calm = PopupManager.I.StartRoutine(OpenMargin());
    }

    IEnumerator<Wait> OpenMargin()
    {
        yield return Wait.RealSeconds(MarginCalm);
        _backBlocker!.Active = false;
    }
}

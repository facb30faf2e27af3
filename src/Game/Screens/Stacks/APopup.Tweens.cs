namespace Fernwick;

/// <summary>Lets a popup grow when it opens and shrink when it closes. Its content moves to a node of its own for that.</summary>
public abstract partial class APopup
{
    /// <summary>Parts of the popup that neither grow nor fade.</summary>
    Node[] _nonTweeningChildren = [];

    /// <summary>True if the popup fades while it grows or shrinks.</summary>
    bool ShowAlpha { get; set; }

    /// <summary>True if the popup can take a life, coins or money, or show a video.
    /// It then takes no touches until the player has stopped tapping for a moment.</summary>
    public bool Spends { get; private set; }

    /// <summary>Seconds without a touch before the new popup takes any: the player may still be tapping what lies below it.</summary>
    public float CalmSeconds { get => Spends ? Calm.BeforeSpending : field; private set; }

    /// <summary>After this many seconds, popups that cost nothing take touches even without a pause.</summary>
    const float LongestFreeCalm = 0.5f;
    Calm Calm => field ??= new(Node);

    /// <summary>The routine that lets touches in: first those on the popup, and then those on the margin.</summary>
    Routine? _calming;

    /// <summary>Seconds before a touch on the margin closes the popup, so that the second tap of a double tap doesn't.</summary>
    const float MarginCalm = 0.4f;

    Group? _canvasGroup;

    /// <summary>Lies behind the content and catches touches while that moves.</summary>
    Node? _backBlocker;

    public bool IsTweening { get; private set; }

    /// <summary>True once the popup stands still and takes touches.</summary>
    public bool TakesTouches => !IsTweening && _canvasGroup is not { Interactable: false };

    /// <summary>Returns the group that the tweens scale and fade. The first call creates it.</summary>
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

    /// <summary>Hides the popup until its tween begins.</summary>
    public void PreProcessForPlayPushTween(PopupTween tween) => BeginTween(tween).Alpha = 0;

    Group BeginTween(PopupTween tween)
    {
        var group = GetCanvasGroup();
        World.Tweens.Kill(this);
        _calming?.Stop();
        Calm.End();
        IsTweening = true;
        group.Interactable = false;
        group.Node.Scale = new(tween.FirstScale);
        _backBlocker!.Active = true;
        return group;
    }

    /// <summary>Plays a tween. `callback` is not called if another tween interrupts this one.</summary>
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

    /// <summary>Ignores touches for a moment, as after opening. Needed when the popup replaces its content, for example.</summary>
    public void CalmDown(float? seconds = null)
    {
        var group = GetCanvasGroup();
        _calming?.Stop();
        (group.Interactable, _backBlocker!.Active) = (false, true);
        BeginCalm(group, seconds ?? CalmSeconds);
    }

    void BeginCalm(Group group, float seconds)
    {
        // Buttons turn grey only in popups that cost something. All others react so soon that grey buttons would only look forbidden.
        if (Spends) Calm.Begin();
        _calming = PopupManager.I.StartRoutine(ProcessCalm(group, seconds));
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
        _calming = PopupManager.I.StartRoutine(OpenMargin());
    }

    IEnumerator<Wait> OpenMargin()
    {
        yield return Wait.RealSeconds(MarginCalm);
        _backBlocker!.Active = false;
    }
}

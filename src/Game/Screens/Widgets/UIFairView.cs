namespace Fernwick;

/// <summary>Shows a new thing at the fair, large and in the middle.
/// Everything that covers the fair moves aside, and comes back after a while or at a touch.</summary>
public sealed class UIFairView : APopup
{
    /// <summary>Seconds until the place is in the middle.</summary>
    public const float TurnSeconds = 0.4f;

    const float LookSeconds = 5, LandSeconds = 1.2f, MostZoom = 2.2f;

    Node _host = null!;
    Text _text = null!;
    float _seconds;

    /// <summary>True until the box with the new thing is open: the popup can't be closed before that.</summary>
    bool _isWrapped;

    /// <summary>Parts of the page that were moved aside.</summary>
    List<UISlidingParts> _aside = [];
    Node? _scenery;

    /// <summary>`Offset`: from the middle of the screen to the middle of the fair, in units of the user interface.
    /// `Zoom`: scale of the fair.</summary>
    (Vector2 Offset, float Zoom) _look;

    public override PopupID PopupID => PopupID.FairView;

    protected override void OnUISetInfo() => (_host.Active, _seconds, _isWrapped) = (false, LookSeconds, false);

    protected override void OnUIPush()
    {
        PopupManager.I.StepAside(true);
        _aside = PageManager.I.GetCurrPageData()!.Page!.Node.FindAll<UISlidingParts>(false).FindAll(static parts => !parts.IsOut);
        foreach (var parts in _aside) parts.Slide(false);
        ((Action)GetParam()!)();
        if (!_isWrapped) StartRoutine(ProcessLook());
    }

    /// <summary>Shows the new thing in a large box first. `onOpen` is called when the box is open.</summary>
    public void Unwrap(Picture thing, Action onOpen)
    {
        _isWrapped = true;
        StartRoutine(ProcessUnwrap(thing, onOpen));
    }

    IEnumerator<Wait> ProcessUnwrap(Picture thing, Action onOpen)
    {
        var present = Template.Get("UI/Screens/Lobby/Present").Instantiate(World, Node);
        yield return Wait.For(present.Get<UIFairPresent>()!.Open(thing));
        present.Destroy();
        _isWrapped = false;
        onOpen();
        yield return Wait.For(ProcessLook());
    }

    protected override bool CanClosePopup() => !_isWrapped;

    IEnumerator<Wait> ProcessLook()
    {
        for (var seen = 0f; seen < _seconds && !(seen > LandSeconds && World.Input.WentDown); seen += World.Clock.Delta) yield return Wait.NextFrame;
        Pop();
    }

    /// <summary>Moves a place into the middle, as far as the fair reaches, and makes it large, but not larger than the screen.</summary>
    public void LookAt(Node place)
    {
        _scenery = place.FindUp<Canvas>()!.Node;
        var zoom = Math.Clamp(_scenery.Rect!.Size.X / place.Rect!.Size.X, 1, MostZoom);
        var (middle, farthest) = (World.Screen.Size / 2, World.Screen.Size / 2 * (zoom - 1));
        _look = (Vector2.Clamp((middle - place.Rect.WorldBox.Center) * zoom, -farthest, farthest) / Scale, zoom);
        Turn();
    }

    static float Scale => UIManager.I.Canvas.Node.Scale.X;

    void Turn()
    {
        if (!_scenery.Exists()) return;
        World.Tweens.Kill(this);
        _scenery.MoveWorldTo(World.Screen.Size / 2 + _look.Offset * Scale, TurnSeconds).Ease(Ease.InOutQuad).Id(this);
        _scenery.ScaleTo(Scale * _look.Zoom, TurnSeconds).Ease(Ease.InOutQuad).Id(this);
    }

    /// <summary>Called when the window was resized, which shows the whole fair again: returns to the place at once.</summary>
    void LookOn()
    {
        Turn();
        World.Tweens.Kill(this, complete: true);
    }

    protected override void OnEnable() => World.Screen.Resized += LookOn;
    protected override void OnDisable() => World.Screen.Resized -= LookOn;

    public void Say(string text)
    {
        _host.Active = true;
        _text.Value = text;
        _seconds = Math.Max(LookSeconds, Reading.SecondsFor(text));
    }

    protected override void OnUIPop()
    {
        _look = (default, 1);
        Turn();
        foreach (var parts in _aside) if (parts.Exists()) parts.Slide(true);
        PopupManager.I.StepAside(false);
    }
}

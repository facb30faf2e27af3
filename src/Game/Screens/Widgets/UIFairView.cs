namespace Fernwick;

/// Whatever lies over the fair steps aside while something new gets its place there, and the player sees that place large. Then they are back where
/// they were: after a while, or with a touch.
public sealed class UIFairView : APopup
{
    /// Until the place is in the middle.
    public const float TurnSeconds = 0.4f;

    const float LookSeconds = 5, LandSeconds = 1.2f, MostZoom = 2.2f;

    Node _host = null!;
    Text _text = null!;
    float _seconds;

    /// Until its box is open, nobody goes on.
    bool _isWrapped;

    /// What of the page has made room.
    List<UISlidingParts> _aside = [];
    Node? _scenery;

    /// Where the middle of the fair is then, from that of the screen, in units of the UI, and how large the fair is.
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

    /// What has come lies there in a large box first.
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

    /// Brings it into the middle, or as near to it as the fair reaches, and large things as near as they can be seen whole.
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

    /// A window of another size shows the whole fair at first.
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

namespace Fernwick;

/// One message on a strip that is as large as the message needs.
public sealed class TweeningToastMessage : Component
{
    /// From the place that it tells of.
    readonly float _gap = 40;

    /// To the edge of the screen.
    const float Edge = 24;

    /// So long it is seen at least.
    const float LeastSeconds = 1.5f;

    Text _text = null!;

    /// The strip, in the colour of its kind.
    Image _strip = null!;
    readonly Color _warningColor = Color.Parse("7D1838F0");

    /// How it comes, and how it goes.
    ClipPlayer _directing = null!;

    /// The strip's size without its text.
    readonly Vector2 _margin = new(100, 64);

    /// Where it stands once all rises have ended.
    public float Height { get; private set; }
    bool _isOutdated, _isLeaving;
    double _began, _end;

    public bool IsRunning { get; private set; }
    public string Message => _text.Value;

    /// Where there is less room, its letters are smaller.
    public void Show(string message, ToastManager.ToastType type, float? widest = null)
    {
        if (type == ToastManager.ToastType.Warning) _strip.Color = _warningColor;
        _text.Value = message;
        var rect = Node.Rect!;
        var size = _text.Measure(rect.Size.X - _margin.X) + _margin;
        rect.Size = size with { X = Math.Min(size.X, widest ?? size.X) };
        Height = Node.Position.Y;
        IsRunning = true;
        StartRoutine(Pass());
    }

    IEnumerator<Wait> Pass()
    {
        _directing.Play("come");
        _began = World.Clock.Now;
        Stay();
        while (World.Clock.Now < _end && !_isOutdated) yield return Wait.NextFrame;
        _isLeaving = true;
        _directing.Play("go");
        while (_directing.IsPlaying) yield return Wait.NextFrame;
        IsRunning = false;
    }

    /// As long as if it had just come. False when it is on its way out.
    public bool Stay()
    {
        _end = World.Clock.Now + Reading.SecondsFor(Message);
        return !_isLeaving;
    }

    /// Its place is wanted.
    public void Hurry() => _end = Math.Min(_end, _began + LeastSeconds);

    /// What it tells of is over.
    public void Leave() => _isOutdated = true;

    /// Above that place, but not over the edge of the screen. It goes by itself.
    public void ShowAt(string message, ToastManager.ToastType type, Vector2 place)
    {
        Show(message, type);
        var room = (new Vector2(UIManager.I.ScreenWidth, UIManager.I.ScreenHeight) - Node.Rect!.Size) / 2 - new Vector2(Edge);
        // The longest leave no room beside them: they stand in the middle.
        room.X = Math.Max(room.X, 0);
        Node.Position = new(Math.Clamp(place.X, -room.X, room.X), Math.Min(place.Y + _gap, room.Y - Node.Rect.Size.Y / 2));
        StartRoutine(EndByItself());
    }

    IEnumerator<Wait> EndByItself()
    {
        while (IsRunning) yield return Wait.NextFrame;
        Node.Destroy();
    }

    /// Makes room for a newer one below.
    public void RiseBy(float way, float seconds)
    {
        Height += way;
        Node.MoveTo(new(Node.Position.X, Height), seconds).Ease(Ease.OutQuad);
    }
}

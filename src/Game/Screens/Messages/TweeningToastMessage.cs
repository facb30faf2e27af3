namespace Fernwick;

/// <summary>One message on a strip that is as large as the message needs.</summary>
public sealed class TweeningToastMessage : Component
{
    /// <summary>Distance to the place that the message is about.</summary>
    readonly float _gap = 40;

    /// <summary>Distance to the edge of the screen.</summary>
    const float Edge = 24;

    /// <summary>Seconds for which a message is shown at least.</summary>
    const float LeastSeconds = 1.5f;

    Text _text = null!;

    /// <summary>The strip behind the text. Its colour tells the kind of message.</summary>
    Image _strip = null!;
    readonly Color _warningColor = Color.Parse("7D1838F0");

    /// <summary>Animations with which the message appears and disappears.</summary>
    ClipPlayer _directing = null!;

    /// <summary>Size of the strip without its text.</summary>
    readonly Vector2 _margin = new(100, 64);

    /// <summary>Height of the message once all its moves have ended.</summary>
    public float Height { get; private set; }
    bool _isOutdated, _isLeaving;
    double _began, _end;

    public bool IsRunning { get; private set; }
    public string Message => _text.Value;

    /// <summary>Shows the message. If it is wider than `widest`, its letters get smaller.</summary>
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

    /// <summary>Shows the message for its full time again, counted from now. Returns false if the message is leaving already.</summary>
    public bool Stay()
    {
        _end = World.Clock.Now + Reading.SecondsFor(Message);
        return !_isLeaving;
    }

    /// <summary>Ends the message soon, because another one needs its place.</summary>
    public void Hurry() => _end = Math.Min(_end, _began + LeastSeconds);

    /// <summary>Ends the message at once, because it is no longer true.</summary>
    public void Leave() => _isOutdated = true;

    /// <summary>Shows the message above this place, but not beyond the edge of the screen. It removes itself at the end.</summary>
    public void ShowAt(string message, ToastManager.ToastType type, Vector2 place)
    {
        Show(message, type);
        var room = (new Vector2(UIManager.I.ScreenWidth, UIManager.I.ScreenHeight) - Node.Rect!.Size) / 2 - new Vector2(Edge);
        // The longest messages have no room to move aside: they stand in the middle.
        room.X = Math.Max(room.X, 0);
        Node.Position = new(Math.Clamp(place.X, -room.X, room.X), Math.Min(place.Y + _gap, room.Y - Node.Rect.Size.Y / 2));
        StartRoutine(EndByItself());
    }

    IEnumerator<Wait> EndByItself()
    {
        while (IsRunning) yield return Wait.NextFrame;
        Node.Destroy();
    }

    /// <summary>Moves the message up, to make room for a newer one below.</summary>
    public void RiseBy(float way, float seconds)
    {
        Height += way;
        Node.MoveTo(new(Node.Position.X, Height), seconds).Ease(Ease.OutQuad);
    }
}

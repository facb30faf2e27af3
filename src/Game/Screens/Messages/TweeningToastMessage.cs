namespace Fernwick;

/// One message on a strip that is as large as the message needs.
public sealed class TweeningToastMessage : Component
{
    Text _text = null!;

    /// Its coming and going.
    ClipPlayer _directing = null!;

    /// The strip's size without its text.
    readonly Vector2 _margin = new(100, 64);

    /// Where it stands once all rises have ended.
    float _height;

    public bool IsRunning => _directing.IsPlaying;
    public string Message => _text.Value;

    public void Show(string message)
    {
        _text.Value = message;
        var rect = Node.Rect!;
        rect.Size = _text.Measure(rect.Size.X - _margin.X) + _margin;
        _height = Node.Position.Y;
        _directing.Play();
    }

    /// Makes room for a newer one below.
    public void RiseBy(float way, float seconds)
    {
        _height += way;
        Node.MoveTo(new(Node.Position.X, _height), seconds).Ease(Ease.OutQuad);
    }
}

namespace Fernwick;

/// A bubble that is no larger than its sentence.
public sealed class UITextBox : Component
{
    const float Step = 10;

    Text _text = null!;
    Node _host = null!, _bubble = null!, _prompt = null!;

    /// What the bubble is larger than its text, and how wide the text may be.
    Vector2 _margin = new(92, 84);
    float _maxWidth = 540;

    /// The prompt hangs so far over the bubble's lower edge, sooner or later.
    const float Overhang = 24;

    /// How far from his own place the host can stand, if not anywhere.
    readonly List<float> _places = [];

    /// On the screen, as large as they will have grown.
    internal List<Box> Parts => new List<Node> { _host, _bubble }.FindAll(static part => part.Active).ConvertAll(part =>
    {
        var (box, below) = (part.Rect!.Box, new Vector2(0, part == _bubble ? Overhang : 0));
        return Box.FromCorners(Node.ToWorld(part.Position + box.Min - below), Node.ToWorld(part.Position + box.Max));
    });

    float _way;

    /// How far up he stands from his own place.
    internal float Way
    {
        get => _way;
        set
        {
            Node.Position += new Vector2(0, value - _way);
            _way = value;
        }
    }

    /// Up and down, the nearest first.
    internal IEnumerable<float> Ways(float step)
    {
        if (_places.Count > 0) return _places;
        var reach = (int)(Node.Parent!.Rect!.Size.Y / step);
        return Enumerable.Range(0, 2 * reach).Select(index => (index + 1) / 2 * (index % 2 == 0 ? step : -step));
    }

    public void SetInfo(string contents)
    {
        _text.Value = contents;
        var (width, height) = (_maxWidth, _text.Measure(_maxWidth).Y);
        // Lines of about the same length read best: no word is left alone in the last.
        while (width > _maxWidth / 2 && _text.Measure(width - Step).Y <= height) width -= Step;
        _bubble.Rect!.Size = new Vector2(width, height) + _margin;
    }

    public void HideHost() => _host.Active = false;

    /// Any touch goes on.
    public void ShowPrompt() => _prompt.Active = true;
}

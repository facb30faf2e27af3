namespace Fernwick;

/// <summary>A speech bubble that is no larger than its sentence needs.</summary>
public sealed class UITextBox : Component
{
    const float Step = 10;

    Text _text = null!;
    Node _host = null!, _bubble = null!, _prompt = null!;

    /// <summary>`_margin`: difference between the size of the bubble and that of its text. `_maxWidth`: greatest width of the text.</summary>
    Vector2 _margin = new(92, 84);
    float _maxWidth = 540;

    /// <summary>Heights above the usual place at which the host can stand. Empty: the host can stand at any height.</summary>
    readonly List<float> _places = [];

    /// <summary>Parts of the screen that the host and the bubble cover at their full size, without the small prompt.</summary>
    internal List<Box> Parts => new List<Node> { _host, _bubble }.FindAll(static part => part.Active).ConvertAll(part =>
        Box.FromCorners(Node.ToWorld(part.Position + part.Rect!.Box.Min), Node.ToWorld(part.Position + part.Rect.Box.Max)));

    float _height;

    /// <summary>Height of the host above his usual place.</summary>
    internal float Height
    {
        get => _height;
        set
        {
            Node.Position += new Vector2(0, value - _height);
            _height = value;
        }
    }

    /// <summary>Returns the heights to try for the host, above and below his usual place, the nearest first.</summary>
    internal IEnumerable<float> HeightsToTry(float step)
    {
        if (_places.Count > 0) return _places;
        var reach = (int)(Node.Parent!.Rect!.Size.Y / step);
        return Enumerable.Range(0, 2 * reach).Select(index => (index + 1) / 2 * (index % 2 == 0 ? step : -step));
    }

    public void SetInfo(string contents)
    {
        _text.Value = contents;
        var (width, height) = (_maxWidth, _text.Measure(_maxWidth).Y);
        // Make the text narrower as long as it needs no further line. Then all lines have about the same length, and no word stands alone in the last
        // one.
        while (width > _maxWidth / 2 && _text.Measure(width - Step).Y <= height) width -= Step;
        _bubble.Rect!.Size = new Vector2(width, height) + _margin;
    }

    public void HideHost() => _host.Active = false;

    /// <summary>Shows the small sign that tells the player to touch the screen anywhere to continue.</summary>
    public void ShowPrompt() => _prompt.Active = true;
}

namespace Fernwick;

/// A bubble that is no larger than its sentence.
public sealed class UITextBox : Component
{
    const float Step = 10;

    Text _text = null!;
    Node _bubble = null!, _prompt = null!;

    /// What the bubble is larger than its text, and how wide the text may be.
    Vector2 _margin = new(92, 84);
    float _maxWidth = 540;

    public void SetInfo(string contents)
    {
        _text.Value = contents;
        var (width, height) = (_maxWidth, _text.Measure(_maxWidth).Y);
        // Lines of about the same length read best: no word is left alone in the last.
        while (width > _maxWidth / 2 && _text.Measure(width - Step).Y <= height) width -= Step;
        _bubble.Rect!.Size = new Vector2(width, height) + _margin;
    }

    /// Any touch goes on.
    public void ShowPrompt() => _prompt.Active = true;
}

namespace Fernwick;

/// A text box that is closed by any touch of the screen.
public sealed class UIButtonTextBox : Component
{
    /// Seconds in which touches are ignored. Nobody can have read the text by then, so these touches were meant for something else.
    const float SecondsToRead = 0.5f;

    double _shownAt;

    public event Action? Pressed;

    protected override void OnEnable() => _shownAt = World.Clock.Now;

    void OnBtn()
    {
        if (World.Clock.Now - _shownAt >= SecondsToRead) Pressed?.Invoke();
    }
}

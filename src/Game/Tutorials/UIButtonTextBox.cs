namespace Fernwick;

/// <summary>A text box that is closed by any touch of the screen.</summary>
public sealed class UIButtonTextBox : Component
{
    /// <summary>Seconds in which touches are ignored. Nobody can have read the text by then,
    /// so these touches were meant for something else.</summary>
    const float SecondsToRead = 0.5f;

    double _shownAt;

    public event Action? Pressed;

    protected override void OnEnable() => _shownAt = World.Clock.Now;

    void OnBtn()
    {
        if (World.Clock.Now - _shownAt >= SecondsToRead) Pressed?.Invoke();
    }
}

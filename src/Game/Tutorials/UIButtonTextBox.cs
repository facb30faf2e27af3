namespace Fernwick;

/// A sentence that is put away by a touch, wherever it comes down.
public sealed class UIButtonTextBox : Component
{
    /// Who was about to touch something else has not read a word yet.
    const float SecondsToRead = 0.5f;

    double _shownAt;

    public event Action? Pressed;

    protected override void OnEnable() => _shownAt = World.Clock.Now;

    void OnBtn()
    {
        if (World.Clock.Now - _shownAt >= SecondsToRead) Pressed?.Invoke();
    }
}

namespace Fernwick;

/// <summary>Raises `Press` once a finger has been held on it for a while, to open a tooltip.
/// The popup stack closes the tooltip when the finger is lifted.</summary>
public sealed class TooltipButton : Component, IPointerDown
{
    /// <summary>Seconds for which the finger must be held.</summary>
    float _delay = 0.3f;

    float _elapsedTime;
    bool _isButtonDown;

    public event Action? Press;

    public void OnPointerDown(PointerPress press)
    {
        _isButtonDown = _delay > 0;
        _elapsedTime = 0;
        if (!_isButtonDown) Press?.Invoke();
    }

    public void OnPointerUp(PointerPress press) => _isButtonDown = false;

    protected override void OnUpdate()
    {
        if (!_isButtonDown) return;
        _elapsedTime += World.Clock.Delta;
        if (_elapsedTime < _delay) return;
        _isButtonDown = false;
        Press?.Invoke();
    }
}

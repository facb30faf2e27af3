namespace Fernwick;

/// The film of the fair's own, above the whole game. The ring empties, and becomes the button that closes it.
public sealed class UISampleAd : Component
{
    /// Of real time.
    float _seconds = 10;

    Image _ring = null!;
    Text _secondsText = null!, _hintText = null!;
    Node _countdown = null!, _close = null!;
    double _end;
    int _shownSeconds = -1;
    Action _onClosed = null!;

    public static void Show(Action onClosed) =>
        Template.Get("UI/Screens/Misc/SampleAd").Instantiate(World.Current, UIManager.I.OverlayCanvas.Node).Require<UISampleAd>()
            ._onClosed = onClosed;

    protected override void OnCreate() => _end = World.Clock.RealNow + _seconds;

    protected override void OnUpdate()
    {
        var left = (float)Math.Max(0, _end - World.Clock.RealNow);
        _ring.FillAmount = left / _seconds;
        // No screen hears of keys meanwhile.
        if (_close.Active && World.Input.Keys.Any(static press => press is { Key: Key.Escape, IsRepeat: false }))
        {
            OnBtnClose();
            return;
        }
        var seconds = (int)MathF.Ceiling(left);
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        _secondsText.SetNumber(seconds);
        _hintText.Value = seconds > 0
            ? StringDataManager.I.GetString("sample_ad.hint", seconds) : StringDataManager.I.GetString("sample_ad.hint_over");
        (_countdown.Active, _close.Active) = (seconds > 0, seconds == 0);
    }

    void OnBtnClose()
    {
        Node.Destroy();
        _onClosed();
    }
}

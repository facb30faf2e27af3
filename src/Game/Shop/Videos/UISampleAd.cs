namespace Fernwick;

/// The film of the fair's own, above the whole game. The ring empties, and becomes the button that closes it.
/// Who doesn't want to wait leaves by another one, without the gift.
public sealed class UISampleAd : Component
{
    /// Of real time. The way out shows a moment after the start, so that no tap meant for the screen below finds it.
    float _seconds = 10, _secondsUntilLeave = 1;

    Image _ring = null!;
    Text _secondsText = null!, _hintText = null!;
    Node _countdown = null!, _close = null!, _leave = null!;
    double _end;
    int _shownSeconds = -1;
    Action<ADManager.AdResult> _onEnd = null!;

    public static void Show(Action<ADManager.AdResult> onEnd) =>
        Template.Get("UI/Screens/Misc/SampleAd").Instantiate(World.Current, UIManager.I.OverlayCanvas.Node).Require<UISampleAd>()
            ._onEnd = onEnd;

    protected override void OnCreate() => _end = World.Clock.RealNow + _seconds;

    protected override void OnUpdate()
    {
        var left = (float)Math.Max(0, _end - World.Clock.RealNow);
        _ring.FillAmount = left / _seconds;
        _leave.Active = left > 0 && left < _seconds - _secondsUntilLeave;
        // No screen hears of keys meanwhile.
        if (World.Input.Keys.Any(static press => press is { Key: Key.Escape, IsRepeat: false }))
        {
            End(left > 0 ? ADManager.AdResult.Cancel : ADManager.AdResult.Success);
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

    void OnBtnClose() => End(ADManager.AdResult.Success);
    void OnBtnLeave() => End(ADManager.AdResult.Cancel);

    void End(ADManager.AdResult result)
    {
        Node.Destroy();
        _onEnd(result);
    }
}

namespace Fernwick;

/// <summary>Shows one of the fair's own videos above the whole game. A ring shows the time left. When the time is over, thanks the player, and closes
/// by itself or at the next touch. A button closes the video earlier, without the reward.</summary>
public sealed class UISampleAd : Component
{
    /// <summary>Real seconds: the length of the video, the time until the button to leave appears, and the length of the thanks. The button appears
    /// late, so that no tap meant for the screen below hits it.</summary>
    float _seconds = 7, _secondsUntilLeave = 1, _secondsOfThanks = 1.2f;

    /// <summary>`_pictures`: the pictures of each video. `_words`: its text.</summary>
    readonly List<Node> _pictures = [], _words = [];
    UIColorGauge _ring = null!;
    Text _secondsText = null!, _hintText = null!;
    Node _countdown = null!, _done = null!, _leave = null!;
    double _end;
    int _shownSeconds = -1;
    Action<ADManager.AdResult> _onEnd = null!;

    public static void Show(Action<ADManager.AdResult> onEnd)
    {
        var screen = Template.Get("UI/Screens/Misc/SampleAd").Instantiate(World.Current, UIManager.I.OverlayCanvas.Node).Require<UISampleAd>();
        screen._onEnd = onEnd;
        screen.ChooseVideo();
    }

    void ChooseVideo()
    {
        var video = LocalSaveManager.I.GetInt(LocalSaveManager.Key.NextSampleAd) % _pictures.Count;
        LocalSaveManager.I.SetInt(LocalSaveManager.Key.NextSampleAd, video + 1);
        for (var i = 0; i < _pictures.Count; i++) _pictures[i].Active = _words[i].Active = i == video;
    }

    protected override void OnCreate() => _end = World.Clock.RealNow + _seconds;

    protected override void OnUpdate()
    {
        var left = (float)Math.Max(0, _end - World.Clock.RealNow);
        if (left <= 0 && _shownSeconds == 0 && (World.Input.WentDown || World.Clock.RealNow > _end + _secondsOfThanks))
        {
            End(ADManager.AdResult.Success);
            return;
        }
        _ring.SetValue(left / _seconds);
        _leave.Active = left > 0 && left < _seconds - _secondsUntilLeave;
        // Keys are read here: no screen gets them during the video.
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
        (_countdown.Active, _done.Active) = (seconds > 0, seconds == 0);
    }

    void OnBtnLeave() => End(ADManager.AdResult.Cancel);

    void End(ADManager.AdResult result)
    {
        Node.Destroy();
        _onEnd(result);
    }
}

namespace Fernwick;

/// <summary>A bar or a ring that shows a value from 0 to 1.</summary>
public sealed class UIGauge : Component
{
    public const string AudioNameProgressUp = "sfx_common_progressUp";

    Image _fill = null!;
    Tween _move;
    PlayingSound? _audio;

    public bool IsPlaying => _move.IsPlaying;
    public float GetValue() => _fill.FillAmount;

    public void SetValue(float value)
    {
        Stop();
        _fill.FillAmount = Math.Clamp(value, 0, 1);
    }

    /// <summary>Moves to a value. `speed`: parts of the gauge per second.</summary>
    public void ShowGaugeMove(float toValue, float speed, bool playAudio = true, Action? onEnd = null)
    {
        Stop();
        toValue = Math.Clamp(toValue, 0, 1);
        var way = Math.Abs(toValue - _fill.FillAmount);
        if (playAudio && way > 0) _audio = World.Sounds.Play(AudioNameProgressUp);
        _move = Node.Count(_fill.FillAmount, toValue, speed > 0 ? way / speed : 0, amount => _fill.FillAmount = amount).Ease(Ease.Linear)
            .OnComplete(() =>
        {
            StopAudio();
            onEnd?.Invoke();
        });
    }

    void Stop()
    {
        _move.Kill();
        StopAudio();
    }

    void StopAudio()
    {
        if (_audio is { } audio) World.Sounds.Stop(audio);
        _audio = null;
    }

    protected override void OnDisable() => Stop();
}

namespace Fernwick;

/// A value from 0 to 1 as a bar or a ring, whichever way its image is filled.
public sealed class UIGauge : Component
{
    Image _fill = null!;
    Tween _move;

    public float GetValue() => _fill.FillAmount;

    public void SetValue(float value)
    {
        _move.Kill();
        _fill.FillAmount = Math.Clamp(value, 0, 1);
    }

    /// Runs there, so much a second.
    public void ShowGaugeMove(float toValue, float speed, bool playAudio = true, Action? onEnd = null)
    {
        _move.Kill();
        var way = Math.Abs(toValue - _fill.FillAmount);
        if (playAudio && way > 0) World.Sounds.Play("sfx_common_progressUp");
        _move = Node.Count(_fill.FillAmount, toValue, speed > 0 ? way / speed : 0, amount => _fill.FillAmount = amount);
        if (onEnd is not null) _move.OnComplete(onEnd);
    }
}

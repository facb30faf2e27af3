namespace Fernwick;

/// "12 / 30" on a gauge that is filled as far.
public sealed class UICountGauge : Component
{
    /// Parts of the gauge in a second.
    float _speed = 1.2f;

    Text _label = null!;
    UIGauge? _gauge;
    int _value;

    UIGauge Gauge => _gauge ??= Node.Require<UIGauge>();

    /// Without a goal, the text says it all.
    public void Show(int value, int goal, string text = "")
    {
        _value = value;
        Gauge.SetValue(goal > 0 ? (float)value / goal : 0);
        _label.Value = text != "" ? text : $"{value} / {goal}";
    }

    /// Counts from what it shows to there, or is there at once for whoever has to wait and touches the screen.
    public IEnumerator<Wait> Run(int value, int goal)
    {
        if (goal > 0 && value != _value)
        {
            var from = _value;
            Gauge.ShowGaugeMove((float)value / goal, _speed);
            while (Gauge.IsPlaying && TopDimmer.I?.IsTouched is not true)
            {
                var shown = (int)MathF.Round(Gauge.GetValue() * goal);
                _label.Value = $"{Math.Clamp(shown, Math.Min(from, value), Math.Max(from, value))} / {goal}";
                yield return Wait.NextFrame;
            }
        }
        Show(value, goal);
    }
}

namespace Fernwick;

/// <summary>A gauge with a text such as "12 / 30".</summary>
public sealed class UICountGauge : Component
{
    /// <summary>Speed, as parts of the gauge per second.</summary>
    float _speed = 1.2f;

    Text _label = null!;
    UIGauge? _gauge;
    int _value;

    UIGauge Gauge => _gauge ??= Node.Require<UIGauge>();

    /// <summary>Shows the text if there is one, otherwise the numbers.</summary>
    public void Show(int value, int goal, string text = "")
    {
        _value = value;
        Gauge.SetValue(goal > 0 ? (float)value / goal : 0);
        _label.Value = text != "" ? text : $"{value} / {goal}";
    }

    /// <summary>Counts from the shown value to this one. A touch shows it at once, if the player has to wait for it.</summary>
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

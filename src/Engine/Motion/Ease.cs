namespace Engine;

/// <summary>Ways in which a movement spreads over its time. `In...` starts gently, `Out...` ends gently, and `...Back` overshoots.
/// `Step` waits, and jumps at the end.</summary>
public enum Ease
{
    Linear, Step,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce,
}

static class Eases
{
    /// <summary>Returns the part of the way that is done after the part `t` of the time. Only Back uses `overshoot`.</summary>
    internal static float At(this Ease ease, float t, float overshoot)
    {
        if (t <= 0) return 0;
        if (t >= 1) return 1;
        if (ease == Ease.Linear) return t;
        if (ease == Ease.Step) return 0;
        var family = (ease - Ease.InSine) / 3;
        return ((ease - Ease.InSine) % 3) switch
        {
            0 => In(family, t, overshoot),
            1 => 1 - In(family, 1 - t, overshoot),
            _ when t < 0.5f => In(family, 2 * t, overshoot * 1.525f) / 2,
            _ => 1 - In(family, 2 - 2 * t, overshoot * 1.525f) / 2,
        };
    }

    internal static bool TryParse(string word, out Ease ease)
    {
        ease = default;
        return char.IsLetter(word[0]) && Enum.TryParse(word, true, out ease);
    }

    static float In(int family, float t, float overshoot) => family switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t * t,
        4 => MathF.Pow(2, 10 * (t - 1)),
        5 => t * t * ((overshoot + 1) * t - overshoot),
        6 => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * (2 * MathF.PI) / 0.3f),
        _ => 1 - Bounce(1 - t),
    };

    /// <summary>Four arcs, each lower and shorter than the one before.</summary>
    static float Bounce(float t)
    {
        const float Steepness = 7.5625f;
        var (middle, height) = t switch
        {
            < 1 / 2.75f => (0, 0),
            < 2 / 2.75f => (1.5f / 2.75f, 0.75f),
            < 2.5f / 2.75f => (2.25f / 2.75f, 0.9375f),
            _ => (2.625f / 2.75f, 0.984375f),
        };
        return Steepness * (t - middle) * (t - middle) + height;
    }
}

namespace Fernwick;

/// <summary>The animation of a popup that opens or closes, in two phases:
/// their lengths, and its scale and alpha before, between and after them.</summary>
public sealed class PopupTween
{
    public float FirstDuration { get; init; }
    public float LastDuration { get; init; }

    public Easing ScaleFirstCurve { get; init; } = Ease.OutQuad;
    public Easing ScaleLastCurve { get; init; } = Ease.InOutSine;
    public Easing AlphaFirstCurve { get; init; } = Ease.Linear;
    public Easing AlphaLastCurve { get; init; } = Ease.Linear;

    public float FirstScale { get; init; } = 1;
    public float MiddleScale { get; init; } = 1;
    public float LastScale { get; init; } = 1;

    public float FirstAlpha { get; init; } = 1;
    public float MiddleAlpha { get; init; } = 1;
    public float LastAlpha { get; init; } = 1;
}

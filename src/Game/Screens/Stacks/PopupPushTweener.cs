namespace Fernwick;

/// How popups grow, in two phases: the numbers of both, authored on the popup layer.
public sealed class PopupPushTweener : Component
{
    public float FirstDuration { get; set; }
    public float LastDuration { get; set; }

    public Easing ScaleFirstCurve { get; set; } = Ease.OutQuad;
    public Easing ScaleLastCurve { get; set; } = Ease.InOutSine;

    // At the start, between the phases and at the end.
    public float FirstScale { get; set; } = 1;
    public float MiddleScale { get; set; } = 1;
    public float LastScale { get; set; } = 1;
}

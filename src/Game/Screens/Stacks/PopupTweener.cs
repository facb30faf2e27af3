namespace Fernwick;

/// How popups grow and fade, in two phases: the numbers of both, authored on the popup layer.
public abstract class PopupTweener : Component
{
    public float FirstDuration { get; set; }
    public float LastDuration { get; set; }

    public Easing AlphaFirstCurve { get; set; } = Ease.Linear;
    public Easing ScaleFirstCurve { get; set; } = Ease.OutQuad;
    public Easing AlphaLastCurve { get; set; } = Ease.Linear;
    public Easing ScaleLastCurve { get; set; } = Ease.InOutSine;

    // At the start, between the phases and at the end.
    public float FirstScale { get; set; } = 1;
    public float MiddleScale { get; set; } = 1;
    public float LastScale { get; set; } = 1;
    public float FirstAlpha { get; set; } = 1;
    public float MiddleAlpha { get; set; } = 1;
    public float LastAlpha { get; set; } = 1;
}

public sealed class PopupPushTweener : PopupTweener;
public sealed class PopupPopTweener : PopupTweener;

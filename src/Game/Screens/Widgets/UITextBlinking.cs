namespace Fernwick;

/// <summary>Fades the text of this node in and out, even while the game is paused.</summary>
public sealed class UITextBlinking : Component
{
    const float DisappearingSeconds = 0.7f, AppearingSeconds = 0.7f, LeastAlpha = 0.25f;

    double _start;

    protected override void OnEnable() => _start = World.Clock.RealNow;
    protected override void OnDisable() => Show(1);

    protected override void OnUpdate()
    {
        var time = (float)((World.Clock.RealNow - _start) % (DisappearingSeconds + AppearingSeconds));
        Show(time < DisappearingSeconds ? 1 - time / DisappearingSeconds : (time - DisappearingSeconds) / AppearingSeconds);
    }

    void Show(float part) => Node.Require<Text>().Alpha = float.Lerp(LeastAlpha, 1, part);
}

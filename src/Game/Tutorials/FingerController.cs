namespace Fernwick;

/// The hand that shows where to tap.
public sealed class FingerController : Component
{
    Node _fingerObject = null!, _ringObject = null!;
    TweenAnimation _hop = null!;

    public void SetActiveRingObject(bool active) => _ringObject.Active = active;
    public void SetFingerScale(Vector2 scale) => _fingerObject.Scale = scale;

    /// Degrees, counter-clockwise.
    public void SetFingerAngle(float angle) => _fingerObject.Rotation = angle;

    /// Look here!
    public void Hop() => _hop.Restart();
}

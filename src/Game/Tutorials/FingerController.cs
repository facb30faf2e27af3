namespace Fernwick;

/// The hand that shows where to tap.
public sealed class FingerController : Component
{
    TweenAnimation _hop = null!;

    /// Look here!
    public void Hop() => _hop.Restart();
}

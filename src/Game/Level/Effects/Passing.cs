namespace Fernwick;

/// An effect that returns to its pool some time after it was shown.
public sealed class Passing : Component
{
    readonly float _seconds = 1;

    /// Returns the effect to its pool. Set by the pool; without one, the effect is destroyed.
    public Action<Node> HandBack { get; set; } = static node => node.Destroy();

    protected override void OnEnable() => StartRoutine(Pass());

    IEnumerator<Wait> Pass()
    {
        yield return Wait.Seconds(_seconds);
        HandBack(Node);
    }
}

namespace Fernwick;

/// An effect that returns to its pool some time after it was shown.
public sealed class Passing : Component
{
    readonly float _seconds = 1;

    /// Set by the pool of the effect.
    public Action<Node> HandBack { get; set; } = static node => node.Destroy();

    protected override void OnEnable() => StartRoutine(Pass());

    IEnumerator<Wait> Pass()
    {
        yield return Wait.Seconds(_seconds);
        HandBack(Node);
    }
}

namespace Fernwick;

/// An effect that hands itself back a while after it was shown.
public sealed class Passing : Component
{
    readonly float _seconds = 1;

    /// Set by the pool that it came from.
    public Action<Node> HandBack { get; set; } = static node => node.Destroy();

    protected override void OnEnable() => StartRoutine(Pass());

    IEnumerator<Wait> Pass()
    {
        yield return Wait.Seconds(_seconds);
        HandBack(Node);
    }
}

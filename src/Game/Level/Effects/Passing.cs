namespace Fernwick;

/// <summary>An effect that returns to its pool some time after it was shown.</summary>
public sealed class Passing : Component
{
    readonly float _seconds = 1;

    /// <summary>Returns the effect to its pool. Set by the pool; without one, the effect is destroyed.</summary>
    public Action<Node> HandBack { get; set; } = static node => node.Destroy();

    protected override void OnEnable() => StartRoutine(Pass());

    IEnumerator<Wait> Pass()
    {
        yield return Wait.Seconds(_seconds);
        HandBack(Node);
    }
}

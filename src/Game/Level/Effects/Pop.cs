namespace Fernwick;

/// <summary>The burst of a dying piece. In a group, the pieces burst one after another, from the touched one outward.</summary>
public sealed class Pop : Component
{
    readonly ClipPlayer _piece = null!;
    readonly Emitter _sparks = null!;

    public void Burst(float delay)
    {
        _piece.Node.Scale = Vector2.One;
        _piece.Node.Require<Sprite>().Alpha = 1;
        StartRoutine(BurstAfter(delay));
    }

    IEnumerator<Wait> BurstAfter(float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        _piece.Play();
        _sparks.Play();
    }
}

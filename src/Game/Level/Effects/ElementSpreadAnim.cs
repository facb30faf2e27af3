namespace Fernwick;

/// <summary>Shows how an element grows into the next cell. The clip shows growth to the right, and is turned for the other directions.</summary>
public sealed class ElementSpreadAnim : Component
{
    readonly ClipPlayer _animator = null!;

    public IEnumerator<Wait> Play(Coord direction)
    {
        Node.Rotation = float.RadiansToDegrees(MathF.Atan2(direction.y, direction.x));
        _animator.Play();
        while (_animator.IsPlaying) yield return Wait.NextFrame;
    }
}

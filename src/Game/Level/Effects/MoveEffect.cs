namespace Fernwick;

/// <summary>An effect that flies to a place in an arc, calls a callback there, and disappears.</summary>
public sealed class MoveEffect : Component
{
    readonly float _duration = 0.45f, _height = 1.6f;

    public void Fly(Vector2 target, Action onArrived)
    {
        var start = Node.WorldPosition;
        var middle = (start + target) / 2 + new Vector2(0, _height);
        Node.MoveAlong([start, middle, target], _duration, isWorld: true).Ease(Ease.InOutQuad).OnComplete(() =>
        {
            Node.Destroy();
            onArrived();
        });
    }
}

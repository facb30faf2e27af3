using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// The band that a moving node leaves behind it. Its first point is the node.
public sealed class Trail : Band, IMoving
{
    // Places in the world, and when the node was there. The latest is the last.
    readonly List<(Vector2 Place, double Time)> past = [];
    readonly List<Vector2> points = [];

    /// Seconds until a part of the trail disappears.
    public float Lifetime { get; set; } = 0.4f;

    /// Distance that the node moves between two points of the trail.
    public float Step { get; set; } = 8;

    protected override void OnEnable()
    {
        World.Tweens.Add(this);
        Clear();
    }

    protected override void OnDisable() => World.Tweens.Remove(this);

    /// Forgets where the node has been, so that a jump leaves no trail.
    public void Clear()
    {
        past.Clear();
        Lay([]);
    }

    void IMoving.Move(Clock clock)
    {
        var gone = 0;
        while (gone < past.Count && past[gone].Time < clock.Now - Lifetime) gone++;
        past.RemoveRange(0, gone);
        var here = Node.WorldPosition;
        if (past.Count == 0 || Vector2.Distance(past[^1].Place, here) >= Step) past.Add((here, clock.Now));

        points.Clear();
        points.Add(default);
        for (var i = past.Count - 1; i >= 0; i--) points.Add(Node.ToLocal(past[i].Place));
        Lay(CollectionsMarshal.AsSpan(points));
    }
}

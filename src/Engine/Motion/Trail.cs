using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The band that a moving node leaves behind it. Its first point is the node.</summary>
public sealed class Trail : Band, IMoving
{
    // Places in the world where the node was, and the game time at that moment. The latest comes last.
    readonly List<(Vector2 Place, double Time)> _past = [];
    readonly List<Vector2> _points = [];

    /// <summary>Seconds until a part of the trail disappears.</summary>
    public float Lifetime { get; set; } = 0.4f;

    /// <summary>Distance that the node moves between two points of the trail.</summary>
    public float Step { get; set; } = 8;

    protected override void OnEnable()
    {
        World.Tweens.Add(this);
        Clear();
    }

    protected override void OnDisable() => World.Tweens.Remove(this);

    /// <summary>Forgets where the node has been, so that a jump leaves no trail.</summary>
    public void Clear()
    {
        _past.Clear();
        Lay([]);
    }

    void IMoving.Move(Clock clock)
    {
        var gone = 0;
        while (gone < _past.Count && _past[gone].Time < clock.Now - Lifetime) gone++;
        _past.RemoveRange(0, gone);
        var here = Node.WorldPosition;
        if (_past.Count == 0 || Vector2.Distance(_past[^1].Place, here) >= Step) _past.Add((here, clock.Now));

        _points.Clear();
        _points.Add(default);
        for (var i = _past.Count - 1; i >= 0; i--) _points.Add(Node.ToLocal(_past[i].Place));
        Lay(CollectionsMarshal.AsSpan(_points));
    }
}

using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A line through points.</summary>
public sealed class Line : Band
{
    Vector2[] _placed = [];

    public List<Vector2> Points { get; set; } = [];

    /// <summary>True if the points are places in the world, not in the node's units.</summary>
    public bool IsWorld { get; set; }

    /// <summary>The last point follows this node.</summary>
    public Node? Target { get; set; }

    public override Box Bounds
    {
        get
        {
            Place();
            return base.Bounds;
        }
    }

    /// <summary>Builds the line anew, because its points may have changed up to this moment.</summary>
    void Place()
    {
        if (!IsWorld && !Target.Exists())
        {
            Lay(CollectionsMarshal.AsSpan(Points));
            return;
        }
        if (_placed.Length != Points.Count) _placed = new Vector2[Points.Count];
        for (var i = 0; i < _placed.Length; i++) _placed[i] = IsWorld ? Node.ToLocal(Points[i]) : Points[i];
        if (Target.Exists() && _placed.Length > 0) _placed[^1] = Node.ToLocal(Target.WorldPosition);
        Lay(_placed);
    }

    protected internal override void Draw(Painter painter)
    {
        Place();
        base.Draw(painter);
    }
}

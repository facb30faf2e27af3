using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// A line through points.
public sealed class Line : Band
{
    Vector2[] placed = [];

    public List<Vector2> Points { get; set; } = [];

    /// True if the points are places in the world, not in the node's units.
    public bool IsWorld { get; set; }

    /// The last point follows this node.
    public Node? Target { get; set; }

    public override Box Bounds
    {
        get
        {
            Place();
            return base.Bounds;
        }
    }

    /// Builds the line anew, because its points may have changed up to this moment.
    void Place()
    {
        if (!IsWorld && !Target.Exists())
        {
            Lay(CollectionsMarshal.AsSpan(Points));
            return;
        }
        if (placed.Length != Points.Count) placed = new Vector2[Points.Count];
        for (var i = 0; i < placed.Length; i++) placed[i] = IsWorld ? Node.ToLocal(Points[i]) : Points[i];
        if (Target.Exists() && placed.Length > 0) placed[^1] = Node.ToLocal(Target.WorldPosition);
        Lay(placed);
    }

    protected internal override void Draw(Painter painter)
    {
        Place();
        base.Draw(painter);
    }
}

using System.Numerics;

namespace Engine;

/// <summary>Fills its node's rectangle with a plain colour, except for a hole wherever a node below has a `Hole`.
/// The pointer reaches through the holes.</summary>
public sealed class Curtain : Drawable
{
    public Curtain() => TakesPointer = true;

    internal List<Hole> Holes { get; } = [];

    public override Box Bounds => Node.Rect?.Box ?? default;

    public override bool Hits(Vector2 point)
    {
        if (!base.Hits(point)) return false;
        var world = Node.ToWorld(point);
        foreach (var hole in Holes) if (hole.Node.TryToLocal(world, out var local) && hole.Contains(local)) return false;
        return true;
    }

    protected internal override void Draw(Painter painter)
    {
        if (Holes.Count == 0) painter.Fill(Bounds, Color.White);
        else painter.Fill(Bounds, Holes);
    }
}

/// <summary>A hole in the nearest curtain above, as large as its node's rectangle.</summary>
public sealed class Hole : Component
{
    Curtain? _curtain;

    /// <summary>True for an ellipse, false for a rectangle.</summary>
    public bool IsRound { get; set; }
    public float CornerRadius { get; set; }

    /// <summary>Width of the soft edge between the hole and the curtain.</summary>
    public float Softness { get; set; }

    internal Box Box => Node.Rect?.Box ?? default;

    internal Vector2 Radii => IsRound ? Box.Size / 2 : new(Math.Min(CornerRadius, Math.Min(Box.Width, Box.Height) / 2));

    internal bool Contains(Vector2 point)
    {
        if (!Box.Contains(point)) return false;
        if (Radii is not { X: > 0, Y: > 0 } radii) return true;
        // Only the corners are round: measure how far the point lies in one of them.
        var corner = (Vector2.Abs(point - Box.Center) - Box.Size / 2 + radii) / radii;
        return corner.X <= 0 || corner.Y <= 0 || corner.LengthSquared() <= 1;
    }

    protected override void OnEnable()
    {
        _curtain = Node.FindUp<Curtain>();
        _curtain?.Holes.Add(this);
    }

    protected override void OnDisable() => _curtain?.Holes.Remove(this);
}

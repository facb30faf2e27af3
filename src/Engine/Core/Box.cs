using System.Numerics;

namespace Engine;

/// <summary>A rectangle by its lower left corner and its size; y grows upward.</summary>
public readonly record struct Box(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(Right, Top);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public static Box FromCorners(Vector2 a, Vector2 b)
    {
        var min = Vector2.Min(a, b);
        var size = Vector2.Max(a, b) - min;
        return new(min.X, min.Y, size.X, size.Y);
    }

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;
    public bool Overlaps(Box other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;
    public Box Union(Box other) => FromCorners(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    /// <summary>Returns the part that lies in both boxes, or null if they don't overlap.</summary>
    public Box? Cut(Box other) => Overlaps(other) ? FromCorners(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max)) : null;

    public Box Expand(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);

    /// <summary>Returns the smallest upright rectangle that holds this box after the transform.</summary>
    public Box Transform(in Matrix3x2 m)
    {
        Vector2 a = Vector2.Transform(Min, m), b = Vector2.Transform(new(Right, Y), m), c = Vector2.Transform(new(X, Top), m),
            d = Vector2.Transform(Max, m);
        return FromCorners(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
    }
}

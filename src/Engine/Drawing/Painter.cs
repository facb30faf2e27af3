using System.Numerics;

namespace Engine;

/// A corner of a drawn triangle: where it lies, which point of the picture (0 to 1, from its lower left) it shows, and its tint.
public readonly record struct Vertex(Vector2 Position, Vector2 Picture, Color Color);

/// Draws for one drawable at a time, in the units of its node. What follows each other from one atlas leaves as one call.
public sealed partial class Painter
{
    /// The whole picture, filling the target.
    public void Draw(Picture picture, Box target, Color color) => throw new NotImplementedException();

    /// Any shape from one picture: sliced panels, radial fills, particles, trails.
    public void Draw(Picture picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> triangles) => throw new NotImplementedException();
}

namespace Engine;

public sealed partial class Painter
{
    /// <summary>Material of the drawable that is drawn now; null if it has none, or a broken shader.</summary>
    Material? _material;

    void DrawWithMaterial(Raster? pixels, Box target, Box part, Color color)
    {
        ReadOnlySpan<Vertex> corners =
        [
            new(target.Min, part.Min, color), new(new(target.Right, target.Y), new(part.Right, part.Y), color),
            new(target.Max, part.Max, color), new(new(target.X, target.Top), new(part.X, part.Top), color),
        ];
        DrawWithMaterial(pixels, corners, Quads.Triangles(1));
    }

    void DrawWithMaterial(Raster? pixels, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> triangles)
    {
        Flush();
        foreach (ref readonly var vertex in vertices) AddPoint(ToPixels(vertex.Position), vertex.Picture, (vertex.Color * _tint).ToArgb());
        foreach (var corner in triangles) _indices[_indexCount++] = corner;
        Submit(_material!.For(pixels));
    }
}

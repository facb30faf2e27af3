using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    /// Points in one call: their indices must fit into 16 bits.
    const int MostPoints = 16384;

    /// Where a picture lies on its sheet. `At` converts a point of the picture, from (0, 0) at the lower left to (1, 1).
    readonly record struct Source(Vector2 UpperLeft, Vector2 Size)
    {
        internal Vector2 At(Vector2 point) => UpperLeft + new Vector2(point.X, 1 - point.Y) * Size;
    }

    readonly Vector2[] points = new Vector2[MostPoints], sheetPoints = new Vector2[MostPoints];
    readonly uint[] colors = new uint[MostPoints];
    readonly ushort[] indices = new ushort[MostPoints * 3];
    Sheet? sheet;
    int pointCount, indexCount;

    /// Makes room for new points and indices. Draws the collected ones first if they come from another sheet, or there is no room.
    Source Reserve(Raster pixels, int newPoints, int newIndices)
    {
        Sheet next = pixels;
        var corner = Vector2.Zero;
        if (atlas is not null)
        {
            var (page, at) = atlas.Find(pixels);
            (next, corner) = (page, new(at.X, at.Y));
        }
        if (next != sheet || pointCount + newPoints > MostPoints || indexCount + newIndices > indices.Length) Flush();
        sheet = next;
        return new(corner, new(pixels.Width, pixels.Height));
    }

    void AddPoint(Vector2 at, Vector2 onSheet, uint color)
    {
        points[pointCount] = at;
        sheetPoints[pointCount] = onSheet;
        colors[pointCount++] = color;
    }

    /// Draws everything that was collected so far.
    internal void Flush()
    {
        if (indexCount > 0) Submit(sheet!.Shader);
    }

    /// Calls Skia directly: its C# wrapper would leave an object behind for each call.
    unsafe void Submit(SKShader shader)
    {
        canvas.ResetMatrix();
        picturePaint.Shader = shader;
        fixed (Vector2* at = points, on = sheetPoints)
        fixed (uint* tints = colors)
        fixed (ushort* corners = indices)
        {
            var vertices = MakeVertices(0, pointCount, at, on, tints, indexCount, corners);
            DrawVertices(canvas.Handle, vertices, (int)SKBlendMode.Modulate, picturePaint.Handle);
            ReleaseVertices(vertices);
        }
        picturePaint.Shader = null;
        pointCount = indexCount = 0;
    }

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_make_copy")]
    private static unsafe partial nint MakeVertices(int mode, int count, Vector2* points, Vector2* sheetPoints, uint* colors, int indexCount,
        ushort* indices);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, int blendMode, nint paint);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_unref")]
    private static partial void ReleaseVertices(nint vertices);
}

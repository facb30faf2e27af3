using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    /// <summary>Points in one call: their indices must fit into 16 bits.</summary>
    const int MostPoints = 16384;

    /// <summary>Place of a picture on its sheet. `At` converts a point of the picture, from (0, 0) at the lower left to (1, 1).</summary>
    readonly record struct Source(Vector2 UpperLeft, Vector2 Size)
    {
        internal Vector2 At(Vector2 point) => UpperLeft + new Vector2(point.X, 1 - point.Y) * Size;
    }

    readonly Vector2[] _points = new Vector2[MostPoints], _sheetPoints = new Vector2[MostPoints];
    readonly uint[] _colors = new uint[MostPoints];
    readonly ushort[] _indices = new ushort[MostPoints * 3];
    Sheet? _sheet;
    int _pointCount, _indexCount;

    /// <summary>Makes room for new points and indices. Draws the collected ones first if they come from another sheet, or there is no room.</summary>
    Source Reserve(Raster pixels, int newPoints, int newIndices)
    {
        Sheet next = pixels;
        var corner = Vector2.Zero;
        if (_atlas is not null)
        {
            var (page, at) = _atlas.Find(pixels);
            (next, corner) = (page, new(at.X, at.Y));
        }
        if (next != _sheet || _pointCount + newPoints > MostPoints || _indexCount + newIndices > _indices.Length) Flush();
        _sheet = next;
        return new(corner, new(pixels.Width, pixels.Height));
    }

    void AddPoint(Vector2 at, Vector2 onSheet, uint color)
    {
        _points[_pointCount] = at;
        _sheetPoints[_pointCount] = onSheet;
        _colors[_pointCount++] = color;
    }

    /// <summary>Draws everything that was collected so far.</summary>
    internal void Flush()
    {
        if (_indexCount > 0) Submit(_sheet!.Shader);
    }

    /// <summary>Calls Skia directly: its C# wrapper would leave an object behind for each call.</summary>
    unsafe void Submit(SKShader shader)
    {
        _canvas.ResetMatrix();
        _picturePaint.Shader = shader;
        fixed (Vector2* at = _points, on = _sheetPoints)
        fixed (uint* tints = _colors)
        fixed (ushort* corners = _indices)
        {
            var vertices = MakeVertices(0, _pointCount, at, on, tints, _indexCount, corners);
            DrawVertices(_canvas.Handle, vertices, (int)SKBlendMode.Modulate, _picturePaint.Handle);
            ReleaseVertices(vertices);
        }
        _picturePaint.Shader = null;
        _pointCount = _indexCount = 0;
    }

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_make_copy")]
    private static unsafe partial nint MakeVertices(int mode, int count, Vector2* points, Vector2* sheetPoints, uint* colors, int indexCount,
        ushort* indices);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, int blendMode, nint paint);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_unref")]
    private static partial void ReleaseVertices(nint vertices);
}

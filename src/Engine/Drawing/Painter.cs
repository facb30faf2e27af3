using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// A corner of a drawn triangle: where it lies, which point of the picture (0 to 1, from its lower left) it shows, and its tint.
public readonly record struct Vertex(Vector2 Position, Vector2 Picture, Color Color);

/// Draws for one drawable at a time, in the units of its node. What follows each other from one atlas page leaves as one call.
public sealed partial class Painter : IDisposable
{
    /// Indices are 16 bit.
    const int MostVertices = 16384;

    /// So often a picture was drawn at one size before it counts as resting there.
    const int RestingSights = 40;

    readonly Atlas atlas;
    readonly bool isMemory;
    readonly Dictionary<(Picture, int), int> sights = [];
    readonly HashSet<(Picture, int)> missing = [];
    readonly SKPaint paint = new() { IsAntialias = true }, sheetPaint = new();
    readonly SKPoint[] points = new SKPoint[MostVertices], sheetPoints = new SKPoint[MostVertices];
    readonly uint[] colors = new uint[MostVertices];
    readonly ushort[] triangles = new ushort[MostVertices * 3];
    SKCanvas canvas = null!;
    AtlasPage? page;
    int pointCount, triangleCount;
    Matrix3x2 place;
    Color tint;

    internal Painter(GRContext? gpu) => (atlas, isMemory) = (new(gpu), gpu is null);

    internal bool IsStill { get; set; }

    /// The whole picture, filling the target.
    public void Draw(Picture picture, Box target, Color color)
    {
        if (isMemory && place.M12 == 0 && place.M21 == 0 && DrawUpright(picture, target, color * tint)) return;
        ReadOnlySpan<Vertex> corners =
        [
            new(target.Min, new(0, 0), color), new(new(target.Right, target.Y), new(1, 0), color),
            new(target.Max, new(1, 1), color), new(new(target.X, target.Top), new(0, 1), color),
        ];
        Draw(picture, corners, Quads.Triangles(1), ScaleOf(picture, target.Size));
    }

    /// Any shape from one picture: sliced panels, radial fills, particles, trails.
    public void Draw(Picture picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> corners) =>
        DrawAt(picture, vertices, corners, 1);

    /// The scale says how many of the node's units one unit of the picture takes.
    internal void DrawAt(Picture picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> corners, float scale) =>
        Draw(picture, vertices, corners, ScaleOf(picture, picture.Size * scale));

    void Draw(Picture picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> corners, int scale)
    {
        if (!atlas.TryFind(picture, scale, out var sheet))
        {
            missing.Add((picture, scale));
            return;
        }
        if (sheet.Page != page || pointCount + vertices.Length > MostVertices || triangleCount + corners.Length > triangles.Length) Flush();
        page = sheet.Page;
        foreach (var corner in corners) triangles[triangleCount++] = (ushort)(pointCount + corner);
        foreach (ref readonly var vertex in vertices)
        {
            var at = Vector2.Transform(vertex.Position, place);
            points[pointCount] = new(at.X, at.Y);
            sheetPoints[pointCount] = new(sheet.X + vertex.Picture.X * sheet.Width, sheet.Y + (1 - vertex.Picture.Y) * sheet.Height);
            colors[pointCount++] = (vertex.Color * tint).ToArgb();
        }
    }

    /// How many pixels one unit of the picture takes. While that changes, in coarse steps: a growing picture is not made anew for each frame.
    int ScaleOf(Picture picture, Vector2 size)
    {
        var across = new Vector2(place.M11, place.M12).Length() * Math.Abs(size.X) / picture.Size.X;
        var up = new Vector2(place.M21, place.M22).Length() * Math.Abs(size.Y) / picture.Size.Y;
        var scale = Math.Clamp(Math.Max(across, up), 0.02f, 16);
        var exact = (int)MathF.Round(scale * Picture.ScaleSteps);
        if (IsStill || IsAtRest(picture, exact)) return exact;
        return (int)MathF.Round(MathF.Pow(2, MathF.Ceiling(MathF.Log2(scale) * 4 - 0.02f) / 4) * Picture.ScaleSteps);
    }

    /// Seen at the same size for a while: then its exact pixels are made beside the game, and used when they are there.
    bool IsAtRest(Picture picture, int scale)
    {
        ref var seen = ref CollectionsMarshal.GetValueRefOrAddDefault(sights, (picture, scale), out _);
        if (seen < RestingSights) seen++;
        else if (picture.IsRastered(scale)) return true;
        else if (seen++ == RestingSights) ThreadPool.UnsafeQueueUserWorkItem(static item => item.picture.Raster(item.scale), (picture, scale), true);
        return false;
    }

    /// Without a graphics card, copying whole pixels is many times faster than anything else.
    bool DrawUpright(Picture picture, Box target, Color color)
    {
        if (color is not { R: 1, G: 1, B: 1 } || target.Width < 0 || target.Height < 0) return false;
        var scale = ScaleOf(picture, target.Size);
        if (!picture.IsRastered(scale))
        {
            missing.Add((picture, scale));
            return true;
        }
        var pixels = picture.Raster(scale);
        var corner = Vector2.Transform(new(target.X, target.Top), place);
        var size = new Vector2(target.Width * place.M11, target.Height * -place.M22);
        if (size.X <= 0 || size.Y <= 0) return false;
        Flush();
        canvas.ResetMatrix();
        paint.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(color.A, 0, 1) * 255 + 0.5f));
        var isExact = Math.Abs(size.X - pixels.Width) < 1 && Math.Abs(size.Y - pixels.Height) < 1;
        if (isExact) canvas.DrawImage(pixels, MathF.Round(corner.X), MathF.Round(corner.Y), SKSamplingOptions.Default, paint);
        else canvas.DrawImage(pixels, new SKRect(corner.X, corner.Y, corner.X + size.X, corner.Y + size.Y), new SKSamplingOptions(SKFilterMode.Linear), paint);
        return true;
    }

    // ---- what the renderer does with it

    internal void Begin(SKCanvas target)
    {
        canvas = target;
        missing.Clear();
    }

    internal void SetPlace(in Matrix3x2 toPixels, Color color, bool glows)
    {
        (place, tint) = (toPixels, color);
        var blend = glows ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        if (blend == sheetPaint.BlendMode) return;
        Flush();
        sheetPaint.BlendMode = blend;
    }

    /// Makes the pixels of everything that could not be drawn, on all cores. True when the frame must be drawn again.
    internal bool MakeMissing()
    {
        if (missing.Count == 0) return false;
        Parallel.ForEach(missing, static item => item.Item1.Raster(item.Item2));
        return true;
    }

    /// The canvas itself, in the units of the node, for what is no picture.
    SKCanvas Direct()
    {
        Flush();
        canvas.SetMatrix(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
        return canvas;
    }

    internal unsafe void Flush()
    {
        if (triangleCount > 0)
        {
            canvas.ResetMatrix();
            sheetPaint.Shader = page!.Shader;
            fixed (SKPoint* at = points, on = sheetPoints)
            fixed (uint* tints = colors)
            fixed (ushort* corners = triangles)
            {
                // Skia's own wrapper would leave an object behind for each call.
                var vertices = MakeVertices(0, pointCount, at, on, tints, triangleCount, corners);
                DrawVertices(canvas.Handle, vertices, (int)SKBlendMode.Modulate, sheetPaint.Handle);
                ReleaseVertices(vertices);
            }
        }
        pointCount = triangleCount = 0;
    }

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_make_copy")]
    private static unsafe partial nint MakeVertices(int mode, int count, SKPoint* points, SKPoint* sheetPoints, uint* colors, int indexCount, ushort* indices);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, int blendMode, nint paint);

    [LibraryImport("libSkiaSharp", EntryPoint = "sk_vertices_unref")]
    private static partial void ReleaseVertices(nint vertices);

    public void Dispose()
    {
        atlas.Dispose();
        paint.Dispose();
        sheetPaint.Dispose();
    }
}

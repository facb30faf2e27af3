using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <summary>A corner of a drawn triangle: its position, the point of the picture that it shows (0 to 1, from the lower left), and its tint.</summary>
public readonly record struct Vertex(Vector2 Position, Vector2 Picture, Color Color);

/// <summary>Draws for one drawable at a time, in the units of its node.
/// Pictures from one atlas page that follow each other are drawn in one call.</summary>
public sealed partial class Painter : IDisposable
{
    static readonly Box _whole = new(0, 0, 1, 1);

    /// <summary>Copies of the pictures on the graphics card. Null without a card: then drawing from a picture's own pixels is the fastest.</summary>
    readonly Atlas? _atlas;
    readonly SKPaint _paint = new() { IsAntialias = true }, _picturePaint = new();
    SKCanvas _canvas = null!;
    Matrix3x2 _place;
    Color _tint;

    internal Painter(GRContext? gpu) => _atlas = gpu is null ? null : new(gpu);

    /// <summary>Draws the whole picture so that it fills the target.</summary>
    public void Draw(Picture picture, Box target, Color color) => Draw(picture, target, _whole, color, ScaleOf(target.Size / picture.Size));

    /// <summary>Draws a part of the picture (0 to 1, from its lower left) so that it fills the target.
    /// `scale`: the node's units for one unit of the picture.</summary>
    internal void DrawPart(Picture picture, Box target, Box part, float scale) => Draw(picture, target, part, Color.White, ScaleOf(new(scale)));

    /// <summary>Draws triangles of a picture: for radial fills, particles and trails.
    /// `scale`: the node's units for one unit of the picture.</summary>
    internal void DrawAt(Picture picture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> triangles, float scale)
    {
        if (Find(picture, ScaleOf(new(scale))) is not { } pixels) return;
        if (_material is not null)
        {
            DrawWithMaterial(pixels, vertices, triangles);
            return;
        }
        var source = Reserve(pixels, vertices.Length, triangles.Length);
        foreach (var corner in triangles) _indices[_indexCount++] = (ushort)(_pointCount + corner);
        foreach (ref readonly var vertex in vertices)
            AddPoint(Vector2.Transform(vertex.Position, _place), source.At(vertex.Picture), (vertex.Color * _tint).ToArgb());
    }

    void Draw(Picture picture, Box target, Box part, Color color, float scale)
    {
        if (Find(picture, scale) is not { } pixels) return;
        if (_material is not null)
        {
            DrawWithMaterial(pixels, target, part, color);
            return;
        }
        color *= _tint;
        Vector2 a = ToPixels(target.Min), b = ToPixels(new(target.Right, target.Y)), c = ToPixels(target.Max),
            d = ToPixels(new(target.X, target.Top));
        if (part != _whole) part = KeepInside(part, picture.Size * scale, new(Vector2.Distance(a, b), Vector2.Distance(a, d)));
        if (_atlas is null && color is { R: 1, G: 1, B: 1 })
        {
            Copy(pixels, part, a, b, d, color.A);
            return;
        }
        var source = Reserve(pixels, 4, 6);
        foreach (var corner in Quads.Triangles(1)) _indices[_indexCount++] = (ushort)(_pointCount + corner);
        var argb = color.ToArgb();
        AddPoint(a, source.At(part.Min), argb);
        AddPoint(b, source.At(new(part.Right, part.Y)), argb);
        AddPoint(c, source.At(part.Max), argb);
        AddPoint(d, source.At(new(part.X, part.Top)), argb);
    }

    /// <summary>Shrinks a stretched part of a picture by up to half a pixel on each side:
    /// otherwise its edges would take colour from the pixels beside it.</summary>
    static Box KeepInside(Box part, Vector2 picture, Vector2 target)
    {
        float x = Inset(part.Width * picture.X, target.X) / picture.X, y = Inset(part.Height * picture.Y, target.Y) / picture.Y;
        return new(part.X + x, part.Y + y, part.Width - 2 * x, part.Height - 2 * y);

        static float Inset(float source, float target) =>
            target > Math.Max(source + 0.1f, 1.5f) ? Math.Min(0.5f * (target - source) / (target - 1), 0.499f * source) : 0;
    }

    /// <summary>Copies pixels instead of filling triangles: without a graphics card, Skia does that many times faster.</summary>
    void Copy(Raster pixels, Box part, Vector2 lowerLeft, Vector2 lowerRight, Vector2 upperLeft, float alpha)
    {
        var source = new SKRect(part.X * pixels.Width, (1 - part.Top) * pixels.Height, part.Right * pixels.Width, (1 - part.Y) * pixels.Height);
        if (source.Width == 0 || source.Height == 0) return;
        Flush();
        Vector2 right = (lowerRight - lowerLeft) / source.Width, down = (lowerLeft - upperLeft) / source.Height;
        var corner = upperLeft - right * source.Left - down * source.Top;
        _canvas.SetMatrix(new SKMatrix(right.X, down.X, corner.X, right.Y, down.Y, corner.Y, 0, 0, 1));
        _picturePaint.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(alpha, 0, 1) * 255 + 0.5f));
        if (part == _whole) _canvas.DrawImage(pixels.Pixels, 0, 0, Sheet.Smooth, _picturePaint);
        else _canvas.DrawImage(pixels.Pixels, source, source, Sheet.Smooth, _picturePaint);
        _picturePaint.Color = SKColors.White;
    }

    /// <summary>Puts upright things at rest on whole pixels: so they are sharp, and neighbours join without a gap. An edge halfway between two pixels
    /// is rounded the same way for both neighbours.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector2 ToPixels(Vector2 point)
    {
        point = Vector2.Transform(point, _place);
        return _isAtRest && _place is { M12: 0, M21: 0 } ? new(MathF.Floor(point.X + 0.502f), MathF.Floor(point.Y + 0.502f)) : point;
    }

    /// <summary>Returns the canvas in the units of the node, for everything but pictures.</summary>
    SKCanvas Direct()
    {
        Flush();
        _canvas.SetMatrix(ToSkia(_place));
        return _canvas;
    }

    static SKMatrix ToSkia(in Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);
    static SKRect ToSkia(Box box) => new(box.X, box.Y, box.Right, box.Top);

    // ---- called by the renderer

    /// <summary>Begins a frame. The caller holds `PixelBudget.Open` until all is drawn:
    /// otherwise another thread may free pixels, and drawing those crashes the game.</summary>
    internal void Begin(SKCanvas target)
    {
        if (!PixelBudget.IsOpen) throw new InvalidOperationException("Open the pixel budget before you draw.");
        _canvas = target;
        _missing.Clear();
        _now = PixelBudget.Now;
    }

    /// <summary>Number of layers and clips that are open.</summary>
    internal int Depth => _canvas.SaveCount;

    /// <summary>Closes the layers and clips that an exception has left open.</summary>
    internal void ReturnTo(int depth)
    {
        Flush();
        _canvas.RestoreToCount(depth);
    }

    internal void SetPlace(Drawable drawable, in Matrix3x2 toPixels, Color color)
    {
        drawable.NotePlace(toPixels);
        _isAtRest = IsStill || drawable.RestingFrames > 0;
        _current = drawable;
        _material = drawable.Material is { Shader.Effect: not null } own ? own : null;
        SetPlace(toPixels, color, drawable.Glows);
    }

    internal void SetPlace(in Matrix3x2 toPixels, Color color, bool glows)
    {
        (_place, _tint) = (toPixels, color);
        SetBlend(glows ? SKBlendMode.Plus : SKBlendMode.SrcOver);
    }

    void SetBlend(SKBlendMode blend)
    {
        if (blend == _picturePaint.BlendMode) return;
        Flush();
        _picturePaint.BlendMode = blend;
    }

    /// <summary>Called between two frames when the graphics card may have lost its copies.</summary>
    internal void RenewCopies() => _atlas?.Renew();

    public void Dispose()
    {
        _atlas?.Dispose();
        foreach (var each in (ReadOnlySpan<SKPaint>)[_paint, _picturePaint, _cutter, _eraser]) each.Dispose();
        _round.Dispose();
        _soft?.Dispose();
    }
}

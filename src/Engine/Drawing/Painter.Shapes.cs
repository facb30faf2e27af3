using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    readonly SKPaint eraser = new() { BlendMode = SKBlendMode.DstOut, IsAntialias = true };
    SKMaskFilter? soft;
    float softness;

    /// Fills a rectangle with a plain colour.
    public void Fill(Box box, Color color, float cornerRadius = 0)
    {
        if (material is not null)
        {
            DrawWithMaterial(null, box, whole, color);
            return;
        }
        var target = Direct();
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new((color * tint).ToArgb());
        if (cornerRadius > 0) target.DrawRoundRect(box.X, box.Y, box.Width, box.Height, cornerRadius, cornerRadius, paint);
        else target.DrawRect(box.X, box.Y, box.Width, box.Height, paint);
    }

    internal void Fill(SKPath outline, Color color)
    {
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new((color * tint).ToArgb());
        Direct().DrawPath(outline, paint);
    }

    /// Fills an outline with the part of a picture that lies there. `picturesBox`: where the whole picture lies. `made`: the caller's cache for its
    /// pixels.
    internal void Fill(SKPath outline, Picture picture, Box picturesBox, ref (Raster Pixels, SKShader Shader)? made)
    {
        if (Find(picture, ScaleOf(picturesBox.Size / picture.Size)) is not { } pixels) return;
        if (made?.Pixels != pixels)
        {
            made?.Shader.Dispose();
            var (x, y) = (picturesBox.Width / pixels.Width, -picturesBox.Height / pixels.Height);
            made = (pixels, pixels.Shader.WithLocalMatrix(new(x, 0, picturesBox.X, 0, y, picturesBox.Top, 0, 0, 1)));
        }
        paint.Shader = made.Value.Shader;
        Fill(outline, Color.White);
        paint.Shader = null;
    }

    /// Fills a rectangle except for the holes, which may have soft edges.
    internal void Fill(Box box, List<Hole> holes)
    {
        var target = Direct();
        target.SaveLayer(ToSkia(box), null);
        Fill(box, Color.White);
        foreach (var hole in holes)
        {
            var (at, radii) = (hole.Box, hole.Radii);
            target.SetMatrix(ToSkia(hole.Node.WorldMatrix * view));
            Soften(hole.Softness);
            target.DrawRoundRect(at.X, at.Y, at.Width, at.Height, radii.X, radii.Y, eraser);
        }
        target.Restore();
    }

    /// Sets the width of the soft edge. A blur reaches about twice its sigma to both sides.
    void Soften(float width)
    {
        if (width == softness) return;
        soft?.Dispose();
        soft = width > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, width / 4) : null;
        (eraser.MaskFilter, softness) = (soft, width);
    }
}

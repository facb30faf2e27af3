using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    readonly SKPaint _eraser = new() { BlendMode = SKBlendMode.DstOut, IsAntialias = true };
    SKMaskFilter? _soft;
    float _softness;

    /// <summary>Fills a rectangle with a plain colour.</summary>
    public void Fill(Box box, Color color, float cornerRadius = 0)
    {
        if (_material is not null)
        {
            DrawWithMaterial(null, box, _whole, color);
            return;
        }
        var target = Direct();
        _paint.Style = SKPaintStyle.Fill;
        _paint.Color = new((color * _tint).ToArgb());
        if (cornerRadius > 0) target.DrawRoundRect(box.X, box.Y, box.Width, box.Height, cornerRadius, cornerRadius, _paint);
        else target.DrawRect(box.X, box.Y, box.Width, box.Height, _paint);
    }

    internal void Fill(SKPath outline, Color color)
    {
        _paint.Style = SKPaintStyle.Fill;
        _paint.Color = new((color * _tint).ToArgb());
        Direct().DrawPath(outline, _paint);
    }

    /// <summary>Fills an outline with the part of a picture that lies there. `picturesBox`: where the whole picture lies.
    /// `made`: the caller's cache for its pixels.</summary>
    internal void Fill(SKPath outline, Picture picture, Box picturesBox, ref (Raster Pixels, SKShader Shader)? made)
    {
        if (Find(picture, ScaleOf(picturesBox.Size / picture.Size)) is not { } pixels) return;
        if (made?.Pixels != pixels)
        {
            made?.Shader.Dispose();
            var (x, y) = (picturesBox.Width / pixels.Width, -picturesBox.Height / pixels.Height);
            made = (pixels, pixels.Shader.WithLocalMatrix(new(x, 0, picturesBox.X, 0, y, picturesBox.Top, 0, 0, 1)));
        }
        _paint.Shader = made.Value.Shader;
        Fill(outline, Color.White);
        _paint.Shader = null;
    }

    /// <summary>Fills a rectangle except for the holes, which may have soft edges.</summary>
    internal void Fill(Box box, List<Hole> holes)
    {
        var target = Direct();
        target.SaveLayer(ToSkia(box), null);
        Fill(box, Color.White);
        foreach (var hole in holes)
        {
            var (at, radii) = (hole.Box, hole.Radii);
            target.SetMatrix(ToSkia(hole.Node.WorldMatrix * _view));
            Soften(hole.Softness);
            target.DrawRoundRect(at.X, at.Y, at.Width, at.Height, radii.X, radii.Y, _eraser);
        }
        target.Restore();
    }

    /// <summary>Sets the width of the soft edge. A blur reaches about twice its sigma to both sides.</summary>
    void Soften(float width)
    {
        if (width == _softness) return;
        _soft?.Dispose();
        _soft = width > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, width / 4) : null;
        (_eraser.MaskFilter, _softness) = (_soft, width);
    }
}

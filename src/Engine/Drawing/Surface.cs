using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>The target of a renderer: a window through OpenGL, or memory.</summary>
public abstract class Surface : IDisposable
{
    public abstract Vector2 Size { get; }
    internal virtual GRContext? Gpu => null;

    /// <summary>True if this surface shows a single frame, which may take long to draw.</summary>
    internal virtual bool IsStill => false;

    /// <summary>Returns the canvas for the next frame. `End` shows the frame, or drops it if it is not whole.</summary>
    internal abstract SKCanvas Begin();
    internal abstract void End(bool isWhole);

    /// <summary>Fills the surface with a landscape, as wide as a canvas shows it.
    /// In a wide window, the pictures "_left" and "_right" continue it at its sides.</summary>
    internal void Cover(Picture landscape)
    {
        // Distance that the side pictures reach under the middle one.
        const float Overlap = 20;
        using var look = PixelBudget.Open();
        var unit = Math.Min(Size.X / landscape.Size.X, Size.Y / landscape.Size.Y);
        var canvas = Begin();
        if (Size.X > landscape.Size.X * unit)
        {
            foreach (var (wing, side) in new[] { ("left", -1), ("right", 1) })
            {
                var picture = Picture.Get($"{landscape.Path}_{wing}");
                Draw(picture, side * ((landscape.Size.X + picture.Size.X) / 2 - Overlap));
            }
        }
        Draw(landscape, 0);
        End(true);

        void Draw(Picture picture, float x)
        {
            var length = picture.LengthAt(Size.Y / picture.Size.Y);
            var pixels = (picture.Find(length) ?? picture.Make(length)).Pixels;
            var (middle, half) = (Size.X / 2 + x * unit, picture.Size.X * unit / 2);
            canvas.DrawImage(pixels, new SKRect(middle - half, 0, middle + half, Size.Y), Sheet.Smooth);
        }
    }

    // ---- files of what was drawn: all of it, or a part in pixels from the lower left

    public byte[] ToPng(Box? part = null) => ToFile(part, SKEncodedImageFormat.Png, 100);
    public byte[] ToJpeg(Box? part = null) => ToFile(part, SKEncodedImageFormat.Jpeg, 90);

    byte[] ToFile(Box? part, SKEncodedImageFormat format, int quality)
    {
        using var image = Photograph(part);
        using var data = image.Encode(format, quality);
        return data.ToArray();
    }

    SKImage Photograph(Box? part)
    {
        var all = Photograph();
        if (part is not { } box) return all;
        using (all) return all.Subset(new((int)box.X, (int)(Size.Y - box.Top), (int)box.Right, (int)(Size.Y - box.Y)));
    }

    /// <summary>Returns a copy of what was drawn, in memory.</summary>
    private protected abstract SKImage Photograph();

    public abstract void Dispose();
}

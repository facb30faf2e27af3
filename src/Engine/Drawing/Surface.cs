using System.Numerics;
using SkiaSharp;

namespace Engine;

/// What a renderer draws on: a window through OpenGL, or memory.
public abstract class Surface : IDisposable
{
    public abstract Vector2 Size { get; }
    internal virtual GRContext? Gpu => null;

    /// Shows a single frame, which may take its time.
    internal virtual bool IsStill => false;

    /// Where a frame is drawn between these two. One that is not whole is given up.
    internal abstract SKCanvas Begin();
    internal abstract void End(bool isWhole);

    /// Fills it with a landscape, as wide as a canvas shows it and mirrored to both sides.
    internal void Cover(Picture landscape)
    {
        var length = landscape.LengthAt(Size.Y / landscape.Size.Y);
        var pixels = (landscape.Find(length) ?? landscape.Make(length)).Pixels;
        var width = landscape.Size.X * Math.Min(Size.X / landscape.Size.X, Size.Y / landscape.Size.Y);
        var canvas = Begin();
        for (var side = -(int)MathF.Ceiling((Size.X / width - 1) / 2); side * width < Size.X / 2; side++)
        {
            var isMirrored = side % 2 != 0;
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(isMirrored ? -1 : 1, 1, Size.X / 2 + side * width, 0));
            canvas.DrawImage(pixels, new SKRect(-width / 2, 0, width / 2, Size.Y), Sheet.Smooth);
        }
        End(true);
    }

    // ---- what has been drawn; all of it or a part, in pixels from the lower left

    public byte[] ToPng(Box? part = null) => ToFile(part, SKEncodedImageFormat.Png, 100);
    public byte[] ToJpeg(Box? part = null) => ToFile(part, SKEncodedImageFormat.Jpeg, 90);

    /// To be shown like any other picture.
    public Picture ToPicture(Box? part = null) => new("photograph", Photograph(part));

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

    /// A copy in memory.
    private protected abstract SKImage Photograph();

    public abstract void Dispose();
}

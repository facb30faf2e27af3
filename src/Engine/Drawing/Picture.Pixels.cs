using SkiaSharp;

namespace Engine;

public sealed partial class Picture
{
    /// <summary>Returns plain bytes: red, green, blue and alpha of each pixel, in rows from the top.</summary>
    internal unsafe byte[] ToPixels(int width, int height)
    {
        using var look = PixelBudget.Open();
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        using var drawn = new SKBitmap(info.WithAlphaType(SKAlphaType.Premul));
        using (var canvas = new SKCanvas(drawn)) canvas.DrawImage(Make(LengthAt(width / Size.X)).Pixels, new SKRect(0, 0, width, height),
            SKSamplingOptions.Default);
        using var image = SKImage.FromBitmap(drawn);
        fixed (byte* start = pixels) image.ReadPixels(info, (nint)start);
        return pixels;
    }
}

using SkiaSharp;

namespace Render;

/// Pictures of the same size side by side.
sealed class Strip(Vector2 size, int pictures) : IDisposable
{
    readonly MemorySurface surface = new((int)size.X, (int)size.Y);
    readonly SKSurface strip = SKSurface.Create(new SKImageInfo((int)size.X * pictures, (int)size.Y));
    int count;

    public void Add(World world)
    {
        using var renderer = new Renderer(world, surface);
        renderer.Draw();
        using var drawn = SKImage.FromEncodedData(surface.ToPng());
        strip.Canvas.DrawImage(drawn, count++ * size.X, 0, SKSamplingOptions.Default);
    }

    public byte[] ToPng()
    {
        using var image = strip.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    public void Dispose()
    {
        surface.Dispose();
        strip.Dispose();
    }
}

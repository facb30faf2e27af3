using SkiaSharp;

namespace Render;

/// Pictures of the same size side by side, in rows when they are many.
sealed class Strip(Vector2 size, int pictures) : IDisposable
{
    const int MostInARow = 8;

    readonly MemorySurface surface = new((int)size.X, (int)size.Y);
    readonly SKSurface strip = SKSurface.Create(new SKImageInfo((int)size.X * Math.Min(pictures, MostInARow), (int)size.Y * ((pictures + MostInARow - 1) / MostInARow)));
    int count;

    public void Add(World world)
    {
        using var renderer = new Renderer(world, surface);
        renderer.Draw();
        using var drawn = SKImage.FromEncodedData(surface.ToPng());
        strip.Canvas.DrawImage(drawn, count % MostInARow * size.X, count / MostInARow * size.Y, SKSamplingOptions.Default);
        count++;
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

using System.Numerics;
using SkiaSharp;

namespace Engine;

/// Draws into memory of its own, or into that of a window without OpenGL.
public sealed class MemorySurface : Surface
{
    /// Rows that are worth a core of their own.
    const int SmallestBand = 200;

    readonly SKPictureRecorder recorder = new();
    readonly SKImageInfo info;
    readonly nint pixels;
    readonly int rowBytes;
    readonly SKBitmap? own;

    /// Parts of the surface from the top down, each drawn on its own core.
    readonly SKSurface[] bands;

    public MemorySurface(int width, int height) : this(new(new SKImageInfo(width, height))) => IsStill = true;

    public MemorySurface(int width, int height, nint pixels, int rowBytes) : this(new(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque),
        pixels, rowBytes) { }

    MemorySurface(SKBitmap own) : this(own.Info, own.GetPixels(), own.RowBytes) => this.own = own;

    MemorySurface(SKImageInfo info, nint pixels, int rowBytes)
    {
        (this.info, this.pixels, this.rowBytes) = (info, pixels, rowBytes);
        bands = new SKSurface[Math.Clamp(info.Height / SmallestBand, 1, Environment.ProcessorCount)];
        for (var i = 0; i < bands.Length; i++)
        {
            int top = info.Height * i / bands.Length, bottom = info.Height * (i + 1) / bands.Length;
            bands[i] = SKSurface.Create(info.WithSize(info.Width, bottom - top), pixels + top * rowBytes, rowBytes);
            bands[i].Canvas.Translate(0, -top);
        }
    }

    public override Vector2 Size => new(info.Width, info.Height);
    internal override bool IsStill { get; }

    internal override SKCanvas Begin() => bands.Length == 1 ? bands[0].Canvas : recorder.BeginRecording(new(0, 0, info.Width, info.Height));

    internal override void End(bool isWhole)
    {
        if (bands.Length == 1) return;
        using var frame = recorder.EndRecording();
        if (isWhole) Parallel.ForEach(bands, band => band.Canvas.DrawPicture(frame));
    }

    private protected override SKImage Photograph() => SKImage.FromPixelCopy(info, pixels, rowBytes);

    public override void Dispose()
    {
        foreach (var band in bands) band.Dispose();
        recorder.Dispose();
        own?.Dispose();
    }
}

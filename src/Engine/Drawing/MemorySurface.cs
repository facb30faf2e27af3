using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Draws into memory of its own, or into that of a window without OpenGL.</summary>
public sealed class MemorySurface : Surface
{
    /// <summary>Fewest rows for which it pays to use another core.</summary>
    const int SmallestBand = 200;

    readonly SKPictureRecorder _recorder = new();
    readonly SKImageInfo _info;
    readonly nint _pixels;
    readonly int _rowBytes;
    readonly SKBitmap? _own;

    /// <summary>Parts of the surface from the top down, each drawn on its own core.</summary>
    readonly SKSurface[] _bands;

    public MemorySurface(int width, int height) : this(new(new SKImageInfo(width, height))) => IsStill = true;

    public MemorySurface(int width, int height, nint pixels, int rowBytes) : this(new(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque),
        pixels, rowBytes) { }

    MemorySurface(SKBitmap own) : this(own.Info, own.GetPixels(), own.RowBytes) => _own = own;

    MemorySurface(SKImageInfo info, nint pixels, int rowBytes)
    {
        (_info, _pixels, _rowBytes) = (info, pixels, rowBytes);
        _bands = new SKSurface[Math.Clamp(info.Height / SmallestBand, 1, Environment.ProcessorCount)];
        for (var i = 0; i < _bands.Length; i++)
        {
            int top = info.Height * i / _bands.Length, bottom = info.Height * (i + 1) / _bands.Length;
            _bands[i] = SKSurface.Create(info.WithSize(info.Width, bottom - top), pixels + top * rowBytes, rowBytes);
            _bands[i].Canvas.Translate(0, -top);
        }
    }

    public override Vector2 Size => new(_info.Width, _info.Height);
    internal override bool IsStill { get; }

    internal override SKCanvas Begin() => _bands.Length == 1 ? _bands[0].Canvas : _recorder.BeginRecording(new(0, 0, _info.Width, _info.Height));

    internal override void End(bool isWhole)
    {
        if (_bands.Length == 1) return;
        using var frame = _recorder.EndRecording();
        if (isWhole) Parallel.ForEach(_bands, band => band.Canvas.DrawPicture(frame));
    }

    private protected override SKImage Photograph() => SKImage.FromPixelCopy(_info, _pixels, _rowBytes);

    public override void Dispose()
    {
        foreach (var band in _bands) band.Dispose();
        _recorder.Dispose();
        _own?.Dispose();
    }
}

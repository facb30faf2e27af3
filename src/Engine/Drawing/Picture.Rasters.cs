using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Picture
{
    /// <summary>Most pixels along the longer side: more than a screen shows, and what every graphics card takes.</summary>
    const int Longest = 4096;

    /// <summary>Fewest bytes of a picture that each core draws: sharing smaller parts would take longer than drawing them.</summary>
    const int SmallestBand = 400_000;

    readonly Lock _making = new();

    /// <summary>The pixels at all sizes, from the smallest to the largest.
    /// The array is never changed, only replaced: other threads may be reading it.</summary>
    Raster[] _rasters = [];

    /// <summary>Makes the pixels ahead, so that no frame has to wait for them. `scale`: the screen's pixels for one unit of the picture.</summary>
    public Picture Prepare(float scale)
    {
        Make(LengthAt(scale));
        return this;
    }

    /// <summary>Returns the pixels along the longer side, if one unit of the picture takes `scale` pixels.</summary>
    internal int LengthAt(float scale) => Math.Clamp((int)MathF.Round(Math.Max(Size.X, Size.Y) * scale), 1, Longest);

    /// <summary>Returns the pixels of exactly this length, or else the nearest that are good enough for a moment. Null if there are none.</summary>
    internal Raster? Find(int length)
    {
        var all = _rasters;
        Raster? best = null;
        foreach (var raster in all)
        {
            if (best is null || best.Length < length) best = raster;
            if (raster.Length >= length) break;
        }
        return best is not null && best.Length * 2 >= length ? best : null;
    }

    /// <summary>Returns the pixels of exactly this length, and makes them if they are missing. That is slow, so do it on many cores.</summary>
    internal Raster Make(int length)
    {
        if (Find(length) is { } ready && ready.Length == length) return ready;
        var made = new Raster(this, DrawPixels(length / Math.Max(Size.X, Size.Y)));
        lock (_making)
        {
            if (Find(length) is { } other && other.Length == length) return other;
            _rasters = [.. _rasters.Append(made).OrderBy(static r => r.Length)];
        }
        PixelBudget.Add(made);
        return made;
    }

    /// <summary>Called when the pixels are freed. They are made anew when the picture is seen again.</summary>
    internal void Forget(Raster pixels)
    {
        lock (_making) _rasters = [.. _rasters.Where(other => other != pixels)];
    }

    SKImage DrawPixels(float scale)
    {
        if (_plain is not null) return Colour(_plain, scale);
        // Don't keep packed vectors: they are read fast, and take more memory than most pixels.
        using var packed = _isPacked ? PictureBundle.Installed!.Read(Path) : null;
        var vectors = packed ?? Read();
        var info = new SKImageInfo(Math.Max(1, (int)MathF.Round(Size.X * scale)), Math.Max(1, (int)MathF.Round(Size.Y * scale)));
        return Draw(info, canvas =>
        {
            canvas.Scale(info.Width / Size.X, info.Height / Size.Y);
            Draw(canvas, vectors);
        });
    }

    /// <summary>Draws the pixels. Several cores share the rows of a large picture.</summary>
    static SKImage Draw(SKImageInfo info, Action<SKCanvas> draw)
    {
        using var pixels = SKData.Create(NativeHeap.Take(info.BytesSize), info.BytesSize,
            static (memory, bytes) => NativeHeap.Return(memory, (int)bytes), info.BytesSize);
        var bands = Math.Clamp(info.BytesSize / SmallestBand, 1, Environment.ProcessorCount);
        if (bands == 1) DrawRows(0);
        else Parallel.For(0, bands, DrawRows);
        return SKImage.FromPixels(info, pixels);

        void DrawRows(int band)
        {
            int top = info.Height * band / bands, bottom = info.Height * (band + 1) / bands;
            var rows = pixels.Data + (nint)top * info.RowBytes;
            using var surface = SKSurface.Create(info.WithSize(info.Width, bottom - top), rows, info.RowBytes);
            surface.Canvas.Clear(SKColors.Transparent);
            surface.Canvas.Translate(0, -top);
            draw(surface.Canvas);
        }
    }

    /// <summary>Returns the opacity at a point, in the picture's own units from its lower left corner.</summary>
    public float AlphaAt(Vector2 point)
    {
        if (point.X < 0 || point.Y < 0 || point.X >= Size.X || point.Y >= Size.Y) return 0;
        using var look = PixelBudget.Open();
        var all = _rasters;
        var raster = all.Length > 0 ? all[^1] : Make(LengthAt(0.5f));
        return raster.AlphaAt(point.X / Size.X, 1 - point.Y / Size.Y);
    }
}

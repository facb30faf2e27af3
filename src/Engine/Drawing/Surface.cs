using System.Numerics;
using SkiaSharp;

namespace Engine;

/// What a renderer draws on: a window through OpenGL, or memory.
public abstract class Surface : IDisposable
{
    public abstract Vector2 Size { get; }
    internal abstract SKSurface Skia { get; }
    internal virtual GRContext? Gpu => null;

    /// Shows a single frame, which may take its time.
    internal virtual bool IsStill => false;

    /// Where a frame is drawn between these two. One that is not whole is given up.
    internal abstract SKCanvas Begin();
    internal abstract void End(bool isWhole);

    /// The pixels as a PNG file.
    public virtual byte[] ToPng()
    {
        using var snapshot = Skia.Snapshot();
        using var pixels = snapshot.ToRasterImage(true);
        using var data = pixels.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    public abstract void Dispose();
}

/// Draws into memory of its own, or into that of a window without OpenGL: in bands, one for each core.
public sealed class MemorySurface : Surface
{
    readonly SKPictureRecorder recorder = new();
    readonly SKImageInfo info;
    readonly nint pixels;
    readonly int rowBytes;
    readonly SKBitmap? own;

    public MemorySurface(int width, int height)
    {
        info = new(width, height);
        own = new(info);
        (pixels, rowBytes) = (own.GetPixels(), own.RowBytes);
        Skia = SKSurface.Create(info, pixels, rowBytes);
    }

    public MemorySurface(int width, int height, nint pixels, int rowBytes)
    {
        info = new(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque);
        (this.pixels, this.rowBytes) = (pixels, rowBytes);
        Skia = SKSurface.Create(info, pixels, rowBytes);
    }

    internal override SKSurface Skia { get; }
    internal override bool IsStill => own is not null;
    public override Vector2 Size => new(info.Width, info.Height);

    internal override SKCanvas Begin() => recorder.BeginRecording(new(0, 0, info.Width, info.Height));

    internal override void End(bool isWhole)
    {
        using var frame = recorder.EndRecording();
        if (!isWhole) return;
        var rows = (info.Height + Environment.ProcessorCount - 1) / Environment.ProcessorCount;
        Parallel.For(0, (info.Height + rows - 1) / rows, band =>
        {
            var top = band * rows;
            using var surface = SKSurface.Create(info.WithSize(info.Width, Math.Min(rows, info.Height - top)), pixels + top * rowBytes, rowBytes);
            surface.Canvas.Translate(0, -top);
            surface.Canvas.DrawPicture(frame);
        });
        Skia.Canvas.Flush();
    }

    /// Skia does not know that the bands have changed the pixels, and would hand out those of the first snapshot again.
    public override byte[] ToPng()
    {
        using var all = new SKPixmap(info, pixels, rowBytes);
        using var data = all.Encode(SKEncodedImageFormat.Png, 100)!;
        return data.ToArray();
    }

    public override void Dispose()
    {
        Skia.Dispose();
        recorder.Dispose();
        own?.Dispose();
    }
}

/// Draws into a window's OpenGL frame. Made, used and disposed on the thread whose context is current.
public sealed class GlSurface : Surface
{
    const uint Rgba8 = 0x8058;

    readonly GRContext gpu;
    GRBackendRenderTarget target;
    SKSurface surface;

    GlSurface(GRContext gpu, int width, int height)
    {
        this.gpu = gpu;
        (target, surface) = Cover(width, height);
    }

    /// None when Skia can't work with this context.
    public static GlSurface? Create(Func<string, nint> findProcedure, int width, int height)
    {
        // Some drivers answer for EGL functions that they lack; calling one ends the process.
        using var gl = GRGlInterface.Create(name => name.StartsWith("egl") ? 0 : findProcedure(name));
        return gl is null || GRContext.CreateGl(gl) is not { } gpu ? null : new(gpu, width, height);
    }

    public override Vector2 Size => new(target.Width, target.Height);
    internal override SKSurface Skia => surface;
    internal override GRContext Gpu => gpu;

    public void Resize(int width, int height)
    {
        surface.Dispose();
        target.Dispose();
        (target, surface) = Cover(width, height);
    }

    (GRBackendRenderTarget, SKSurface) Cover(int width, int height)
    {
        var frame = new GRBackendRenderTarget(width, height, 0, 8, new GRGlFramebufferInfo(0, Rgba8));
        return (frame, SKSurface.Create(gpu, frame, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888));
    }

    internal override SKCanvas Begin() => surface.Canvas;

    internal override void End(bool isWhole)
    {
        if (isWhole) gpu.Flush();
    }

    public override void Dispose()
    {
        surface.Dispose();
        target.Dispose();
        gpu.Dispose();
    }
}

using System.Numerics;
using SkiaSharp;

namespace Engine;

/// What a renderer draws on: a window through OpenGL, or memory.
public abstract class Surface : IDisposable
{
    public abstract Vector2 Size { get; }
    internal abstract SKSurface Skia { get; }
    internal virtual GRContext? Gpu => null;

    /// Sends off what was drawn.
    public virtual void Flush() { }

    /// The pixels as a PNG file.
    public byte[] ToPng()
    {
        using var snapshot = Skia.Snapshot();
        using var pixels = snapshot.ToRasterImage(true);
        using var data = pixels.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    public abstract void Dispose();
}

/// Draws into memory of its own, or into that of a window without OpenGL.
public sealed class MemorySurface : Surface
{
    public MemorySurface(int width, int height) => Skia = SKSurface.Create(new SKImageInfo(width, height));

    public MemorySurface(int width, int height, nint pixels, int rowBytes) =>
        Skia = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque), pixels, rowBytes);

    internal override SKSurface Skia { get; }
    public override Vector2 Size => new(Skia.Canvas.DeviceClipBounds.Width, Skia.Canvas.DeviceClipBounds.Height);
    public override void Dispose() => Skia.Dispose();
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

    public override void Flush() => gpu.Flush();

    public override void Dispose()
    {
        surface.Dispose();
        target.Dispose();
        gpu.Dispose();
    }
}

using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Draws into a window's OpenGL frame. Made, used and disposed on the thread whose context is current.</summary>
public sealed class GlSurface : Surface
{
    const uint Rgba8 = 0x8058;

    readonly GRContext _gpu;
    GRBackendRenderTarget _target;
    SKSurface _surface;

    GlSurface(GRContext gpu, int width, int height)
    {
        _gpu = gpu;
        (_target, _surface) = MakeTarget(width, height);
    }

    /// <summary>Returns null if Skia can't work with this context.</summary>
    public static GlSurface? Create(Func<string, nint> findProcedure, int width, int height)
    {
        // Some drivers return addresses for EGL functions that they lack; calling one ends the process.
        using var gl = GRGlInterface.Create(name => name.StartsWith("egl") ? 0 : findProcedure(name));
        return gl is null || GRContext.CreateGl(gl) is not { } gpu ? null : new(gpu, width, height);
    }

    public override Vector2 Size => new(_target.Width, _target.Height);
    internal override GRContext Gpu => _gpu;

    public void Resize(int width, int height)
    {
        _surface.Dispose();
        _target.Dispose();
        (_target, _surface) = MakeTarget(width, height);
    }

    (GRBackendRenderTarget, SKSurface) MakeTarget(int width, int height)
    {
        const long Budgets = 6, Most = 256_000_000;
        // Limits the memory on the card: for the atlas, and for what Skia itself keeps there.
        _gpu.SetResourceCacheLimit(Math.Min(PixelBudget.MostFor(new(width, height)) * Budgets, Most));
        var frame = new GRBackendRenderTarget(width, height, 0, 8, new GRGlFramebufferInfo(0, Rgba8));
        return (frame, SKSurface.Create(_gpu, frame, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888));
    }

    internal override SKCanvas Begin() => _surface.Canvas;

    internal override void End(bool isWhole)
    {
        if (isWhole) _gpu.Flush();
    }

    private protected override SKImage Photograph()
    {
        using var snapshot = _surface.Snapshot();
        return snapshot.ToRasterImage(true);
    }

    public override void Dispose()
    {
        _surface.Dispose();
        _target.Dispose();
        _gpu.Dispose();
    }
}

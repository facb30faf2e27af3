using SkiaSharp;

namespace Engine;

/// <summary>Pixels that triangles are filled with: those of one picture, or a page of the atlas.</summary>
abstract class Sheet
{
    internal static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    internal abstract SKShader Shader { get; }
}

/// <summary>A picture's pixels at one size, premultiplied. They stay in memory as long as the budget allows,
/// because the pointer tests them and every renderer copies them.</summary>
sealed class Raster(Picture picture, SKImage pixels) : Sheet, IRemakable
{
    readonly SKPixmap _memory = pixels.PeekPixels();
    SKShader? _shader;

    internal SKImage Pixels => pixels;
    internal int Width { get; } = pixels.Width;
    internal int Height { get; } = pixels.Height;

    /// <summary>Pixels along the longer side.</summary>
    internal int Length => Math.Max(Width, Height);

    public long Bytes => 4L * Width * Height;

    public long LastUsed { get; set; } = PixelBudget.Now;

    /// <summary>Outside the picture, the colours of its edge go on.</summary>
    internal override SKShader Shader => _shader ??= pixels.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Smooth);

    /// <summary>Returns the opacity at a point, from (0, 0) at the upper left to (1, 1).</summary>
    internal float AlphaAt(float x, float y) =>
        _memory.GetPixelColor(Math.Min((int)(x * Width), Width - 1), Math.Min((int)(y * Height), Height - 1)).Alpha / 255f;

    public void Free()
    {
        picture.Forget(this);
        _shader?.Dispose();
        _memory.Dispose();
        pixels.Dispose();
    }
}

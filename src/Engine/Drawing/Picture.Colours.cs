using SkiaSharp;

namespace Engine;

/// <summary>Pictures that a shader colours when their pixels are made. Unlike a material, that costs nothing while they are drawn.</summary>
public sealed partial class Picture
{
    const char ShaderMark = '@';

    /// <summary>The picture before a shader coloured it; null for pictures without a shader.</summary>
    readonly Picture? _plain;
    readonly string _shader = "";

    Picture(string path, Picture plain, string shader) : this(path, plain.Size) => (_plain, _shader) = (plain, shader);

    SKImage Colour(Picture plain, float scale)
    {
        var drawn = plain.DrawPixels(scale);
        if (Shader.Get(_shader).Effect is not { } effect) return drawn;
        using (drawn)
        using (var picture = Material.ToShader(drawn))
        {
            // Don't dispose the builder: that would dispose the effect, too, which others use.
            var builder = new SKRuntimeShaderBuilder(effect);
            builder.Children["picture"] = picture;
            using var colours = builder.Build();
            using var paint = new SKPaint { Shader = colours, BlendMode = SKBlendMode.Src };
            return Draw(drawn.Info.WithColorType(SKImageInfo.PlatformColorType), canvas =>
            {
                canvas.Translate(0, drawn.Height);
                canvas.Scale(drawn.Width, -drawn.Height);
                canvas.DrawRect(0, 0, 1, 1, paint);
            });
        }
    }
}

using SkiaSharp;

namespace Engine;

/// A picture that a shader colours when its pixels are made: unlike a material, it costs nothing while it is drawn.
public sealed partial class Picture
{
    const char ShaderMark = '@';

    /// Before it was coloured.
    readonly Picture? plain;
    readonly string shader = "";

    Picture(string path, Picture plain, string shader) : this(path, plain.Size) => (this.plain, this.shader) = (plain, shader);

    SKImage Colour(Picture plain, float scale)
    {
        var drawn = plain.DrawPixels(scale);
        if (Shader.Get(shader).Effect is not { } effect) return drawn;
        using (drawn)
        using (var picture = Material.ToShader(drawn))
        {
            // Its end would be that of the effect, which others use.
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

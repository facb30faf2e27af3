using System.Numerics;
using SkiaSharp;

namespace Engine;

/// A shader and its values, by their names in the program. Values that the program does not name are ignored.
public sealed class Material
{
    /// A value of one to four floats, or an int if `Count` is `Whole`.
    readonly record struct Number(Vector4 Value, int Count);

    const int Whole = 0;

    readonly Dictionary<string, Number> _numbers = [];
    readonly Dictionary<string, Picture> _pictures = [];
    SKRuntimeShaderBuilder? _builder;
    SKShader? _made;
    Raster? _madeFor;

    public Shader? Shader
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _builder = null;
            _made = null;
        }
    }

    public void Set(string name, float value) => Set(name, new Number(new(value, 0, 0, 0), 1));
    public void Set(string name, int value) => Set(name, new Number(new(value, 0, 0, 0), Whole));
    public void Set(string name, Vector2 value) => Set(name, new Number(new(value, 0, 0), 2));
    public void Set(string name, Vector4 value) => Set(name, new Number(value, 4));
    public void Set(string name, Color value) => Set(name, new Vector4(value.R, value.G, value.B, value.A));

    void Set(string name, Number number)
    {
        if (_numbers.TryGetValue(name, out var old) && old == number) return;
        _numbers[name] = number;
        _made = null;
    }

    /// Sets a further picture. The shader reads it by this name, beside the drawable's own picture.
    public void Set(string name, Picture picture)
    {
        if (_pictures.TryGetValue(name, out var old) && old == picture) return;
        _pictures[name] = picture;
        _made = null;
    }

    /// Returns the shader for these pixels. Cached until the pixels or a value change. Without pixels, the shader reads a white picture.
    internal SKShader For(Raster? pixels, int length)
    {
        if (_made is not null && _madeFor == pixels) return _made;
        _builder ??= new(Shader!.Effect!);
        foreach (var (name, number) in _numbers) if (_builder.Uniforms.Contains(name)) _builder.Uniforms[name] = ToUniform(number);
        foreach (var (name, picture) in _pictures)
            if (_builder.Children.Contains(name)) _builder.Children[name] = ToShader(picture.Make(length).Pixels);
        if (_builder.Children.Contains("picture"))
            _builder.Children["picture"] = pixels is null ? SKShader.CreateColor(SKColors.White) : ToShader(pixels.Pixels);
        _madeFor = pixels;
        return _made = _builder.Build();
    }

    static SKRuntimeEffectUniform ToUniform(Number number) => number.Count switch
    {
        Whole => (int)number.Value.X,
        1 => number.Value.X,
        2 => new SKPoint(number.Value.X, number.Value.Y),
        _ => new SKColorF(number.Value.X, number.Value.Y, number.Value.Z, number.Value.W),
    };

    /// Makes a shader that reads the pixels at points from (0, 0) at the lower left to (1, 1).
    internal static SKShader ToShader(SKImage pixels) =>
        pixels.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Sheet.Smooth,
            new SKMatrix(1f / pixels.Width, 0, 0, 0, -1f / pixels.Height, 1, 0, 0, 1));
}

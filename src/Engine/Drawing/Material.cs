using SkiaSharp;

namespace Engine;

/// <summary>A shader and its values, by their names in the program. Values that the program does not name are ignored.</summary>
public sealed class Material
{
    readonly Dictionary<string, float> _values = [];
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

    public void Set(string name, float value)
    {
        if (_values.TryGetValue(name, out var old) && old == value) return;
        _values[name] = value;
        _made = null;
    }

    /// <summary>Returns the shader for these pixels. Cached until the pixels or a value change.
    /// Without pixels, the shader reads a white picture.</summary>
    internal SKShader For(Raster? pixels)
    {
        if (_made is not null && _madeFor == pixels) return _made;
        _builder ??= new(Shader!.Effect!);
        foreach (var (name, value) in _values) if (_builder.Uniforms.Contains(name)) _builder.Uniforms[name] = value;
        if (_builder.Children.Contains("picture"))
            _builder.Children["picture"] = pixels is null ? SKShader.CreateColor(SKColors.White) : ToShader(pixels.Pixels);
        _madeFor = pixels;
        return _made = _builder.Build();
    }

    /// <summary>Makes a shader that reads the pixels at points from (0, 0) at the lower left to (1, 1).</summary>
    internal static SKShader ToShader(SKImage pixels) =>
        pixels.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Sheet.Smooth,
            new SKMatrix(1f / pixels.Width, 0, 0, 0, -1f / pixels.Height, 1, 0, 0, 1));
}

using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// <summary>A picture of content/Pictures, known by its path there without ending. Drawn by hand as SVG, turned into pixels at the sizes that screens
/// need. Shared by all worlds, safe from any thread. "events/visitor_fox@gold" is that picture as the shader "gold" colours it.</summary>
public sealed partial class Picture
{
    internal const string Folder = "Pictures";

    static readonly ConcurrentDictionary<string, Picture> _known = new();

    readonly Lock _reading = new();
    SKPicture? _vectors;
    bool _isRead, _isPacked;

    Picture(string path, Vector2 size) => (Path, Size) = (path, size);

    /// <summary>Makes a picture that lies in no file.</summary>
    internal Picture(string name, SKPicture vectors) : this(name, new Vector2(vectors.CullRect.Width, vectors.CullRect.Height)) =>
        (_vectors, _isRead) = (vectors, true);

    public string Path { get; }

    /// <summary>Width and height in the units of its SVG file.</summary>
    public Vector2 Size { get; }

    public static bool Exists(string path)
    {
        var plain = path.Split(ShaderMark)[0];
        return PictureBundle.Installed?.SizeOf(plain) is not null || File.Exists(FileOf(plain));
    }

    /// <summary>Returns the picture with this path. If it is missing or broken, it shows a mark, and the log says so.</summary>
    public static Picture Get(string path) => _known.GetOrAdd(path, Open);

    /// <summary>Called when the file of a picture or shader has changed: `Get` then reads it again.
    /// Pictures that somebody holds stay as they are.</summary>
    internal static void Forget(string path)
    {
        foreach (var name in _known.Keys) if (name.Split(ShaderMark).Contains(path)) _known.TryRemove(name, out _);
    }

    internal static string FileOf(string path) => Content.FileOf(System.IO.Path.Combine(Folder, path + ".svg"));

    static Picture Open(string path)
    {
        if (path.Split(ShaderMark) is [var plain, var shader]) return new(path, Get(plain), shader);
        if (PictureBundle.Installed?.SizeOf(path) is { } size) return new(path, size) { _isPacked = true };
        try
        {
            // The size is needed long before the pixels: read it from the head of the file.
            using var reader = new StreamReader(FileOf(path));
            var head = new char[400];
            var length = reader.ReadBlock(head);
            if (ViewBox().Match(new string(head, 0, length)) is { Success: true } box)
                return new(path, new Vector2(Number(box.Groups[1]), Number(box.Groups[2])));
            Log.Error("Picture", $"{Folder}/{path}.svg has no viewBox.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("Picture", $"{Folder}/{path}.svg can't be read: {e.Message}");
        }
        return new(path, new Vector2(128)) { _isRead = true };

        static float Number(Capture number) => Math.Max(1, float.Parse(number.ValueSpan, CultureInfo.InvariantCulture));
    }

    [GeneratedRegex("""viewBox="\s*[-\d.]+[\s,]+[-\d.]+[\s,]+([\d.]+)[\s,]+([\d.]+)""")]
    private static partial Regex ViewBox();

    /// <summary>Reads the SVG, only once because that takes long. Null if the file is missing or broken.</summary>
    SKPicture? Read()
    {
        lock (_reading)
        {
            if (_isRead) return _vectors;
            _isRead = true;
            try
            {
                _vectors = _isPacked ? null : new SKSvg().Load(FileOf(Path));
                if (_vectors is null) Log.Error("Picture", $"{Folder}/{Path}.svg holds no picture.");
            }
            catch (Exception e)
            {
                Log.Error("Picture", $"{Folder}/{Path}.svg is broken: {e.Message}");
            }
            return _vectors;
        }
    }

    void Draw(SKCanvas canvas, SKPicture? picture)
    {
        if (picture is null)
        {
            DrawMark(canvas);
            return;
        }
        canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
        canvas.DrawPicture(picture);
    }

    /// <summary>Draws a magenta cross, which nobody overlooks.</summary>
    void DrawMark(SKCanvas canvas)
    {
        using var paint = new SKPaint { Color = SKColors.Magenta, StrokeWidth = Size.X / 8, Style = SKPaintStyle.Stroke, IsAntialias = true };
        canvas.DrawRect(0, 0, Size.X, Size.Y, paint);
        canvas.DrawLine(0, 0, Size.X, Size.Y, paint);
        canvas.DrawLine(0, Size.Y, Size.X, 0, paint);
    }

    public override string ToString() => Path;
}

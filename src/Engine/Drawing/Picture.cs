using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using SkiaSharp;
using Svg.Skia;

namespace Engine;

/// A picture of content/Pictures, known by its path there without ending. Drawn by hand as SVG, turned into pixels at the size that the screen needs.
/// Shared by all worlds, safe from any thread.
public sealed partial class Picture
{
    const string Folder = "Pictures";

    static readonly ConcurrentDictionary<string, Picture> known = new();

    readonly Lock drawing = new();
    readonly ConcurrentDictionary<int, SKImage> rasters = new();
    SKPicture? vectors;
    bool isRead;

    Picture(string path, Vector2 size) => (Path, Size) = (path, size);

    public string Path { get; }

    /// In the units in which it was drawn.
    public Vector2 Size { get; }

    public static bool Exists(string path) => File.Exists(FileOf(path));

    /// A missing or broken picture is a visible mark and one line in the log.
    public static Picture Get(string path) => known.GetOrAdd(path, Open);

    /// A changed file is read again; whoever holds the old picture gets the new one by asking again.
    internal static void Forget(string path) => known.TryRemove(path, out _);

    static string FileOf(string path) => Content.FileOf(System.IO.Path.Combine(Folder, path + ".svg"));

    static Picture Open(string path)
    {
        var file = FileOf(path);
        try
        {
            // The size is needed long before the pixels: the head of the file tells it.
            using var reader = new StreamReader(file);
            var head = new char[400];
            var length = reader.ReadBlock(head);
            if (ViewBox().Match(new string(head, 0, length)) is { Success: true } box) return new(path, new(Number(box.Groups[1]), Number(box.Groups[2])));
            Log.Error("Picture", $"{Folder}/{path}.svg has no viewBox.");
        }
        catch (IOException e)
        {
            Log.Error("Picture", $"{Folder}/{path}.svg can't be read: {e.Message}");
        }
        return new(path, new(128)) { isRead = true };

        static float Number(Capture number) => float.Parse(number.ValueSpan, CultureInfo.InvariantCulture);
    }

    [GeneratedRegex("""viewBox="\s*[-\d.]+[\s,]+[-\d.]+[\s,]+([\d.]+)[\s,]+([\d.]+)""")]
    private static partial Regex ViewBox();

    // ---- pixels

    /// Scales are kept as whole thousandths of a pixel for a unit.
    internal const int ScaleSteps = 1000;

    internal bool IsRastered(int scale) => rasters.ContainsKey(scale);

    /// Its pixels, premultiplied. Slow the first time, so do it on many cores.
    internal SKImage Raster(int scale)
    {
        if (rasters.TryGetValue(scale, out var ready)) return ready;
        var factor = (float)scale / ScaleSteps;
        var info = new SKImageInfo(Math.Max(1, (int)MathF.Ceiling(Size.X * factor - 0.01f)), Math.Max(1, (int)MathF.Ceiling(Size.Y * factor - 0.01f)));
        using var surface = SKSurface.Create(info);
        var canvas = surface.Canvas;
        canvas.Scale(info.Width / Size.X, info.Height / Size.Y);
        if (Read() is { } picture)
        {
            canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
            canvas.DrawPicture(picture);
        }
        else DrawMark(canvas);
        return rasters.GetOrAdd(scale, surface.Snapshot());
    }

    SKPicture? Read()
    {
        lock (drawing)
        {
            if (isRead) return vectors;
            isRead = true;
            try
            {
                vectors = new SKSvg().Load(FileOf(Path));
                if (vectors is null) Log.Error("Picture", $"{Folder}/{Path}.svg holds no picture.");
            }
            catch (Exception e)
            {
                Log.Error("Picture", $"{Folder}/{Path}.svg is broken: {e.Message}");
            }
            return vectors;
        }
    }

    /// Nobody overlooks a magenta cross.
    void DrawMark(SKCanvas canvas)
    {
        using var paint = new SKPaint { Color = SKColors.Magenta, StrokeWidth = Size.X / 8, Style = SKPaintStyle.Stroke, IsAntialias = true };
        canvas.DrawRect(0, 0, Size.X, Size.Y, paint);
        canvas.DrawLine(0, 0, Size.X, Size.Y, paint);
        canvas.DrawLine(0, Size.Y, Size.X, 0, paint);
    }

    /// How opaque it is at a point, in its own units from its lower left corner.
    public float AlphaAt(Vector2 point)
    {
        if (point.X < 0 || point.Y < 0 || point.X >= Size.X || point.Y >= Size.Y) return 0;
        var image = rasters.IsEmpty ? Raster(ScaleSteps / 2) : rasters.First().Value;
        using var pixels = image.PeekPixels();
        return pixels.GetPixelColor((int)(point.X / Size.X * image.Width), (int)((1 - point.Y / Size.Y) * image.Height)).Alpha / 255f;
    }
}

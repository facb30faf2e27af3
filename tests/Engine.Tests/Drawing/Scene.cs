using SkiaSharp;

namespace Engine.Tests.Drawing;

/// <summary>A world on a tiny screen. Pictures are written as rows of letters, and what is drawn is
/// read the same way: red, green, blue, white, a dot for nothing.</summary>
sealed class Scene : IDisposable
{
    static readonly Dictionary<char, SKColor> _colors = new()
    {
        ['r'] = SKColors.Red,
        ['g'] = new(0, 255, 0),
        ['b'] = SKColors.Blue,
        ['w'] = SKColors.White,
        ['.'] = SKColors.Transparent,
    };

    readonly MemorySurface _surface;

    public Scene(int width, int height)
    {
        _surface = new(width, height);
        World.Screen.Size = new(width, height);
        Camera = new Node(World, "camera").Add<Camera>();
    }

    public World World { get; } = new(1);
    public Camera Camera { get; }

    public static Picture Paint(string rows)
    {
        var lines = rows.Split(' ');
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new(0, 0, lines[0].Length, lines.Length));
        using var paint = new SKPaint();
        for (var y = 0; y < lines.Length; y++)
        {
            for (var x = 0; x < lines[y].Length; x++)
            {
                paint.Color = _colors[lines[y][x]];
                canvas.DrawRect(x, y, 1, 1, paint);
            }
        }
        return new("test", recorder.EndRecording());
    }

    /// <summary>Adds a UI node with its lower left corner at this place.</summary>
    public Node Place(float x, float y, float width, float height, Node? parent = null)
    {
        var node = new Node(World, "", parent);
        var rect = node.AddRect();
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (default, default, default);
        rect.Size = new(width, height);
        rect.AnchoredPosition = new(x, y);
        return node;
    }

    /// <summary>Draws the world, and returns its rows from the top, without spaces at their ends. A mixed colour is a question mark.</summary>
    public string Draw()
    {
        using var renderer = new Renderer(World, _surface) { Background = Color.Clear };
        renderer.Draw();
        return Read(_surface);
    }

    public static string Read(Surface surface, Box? part = null)
    {
        using var image = SKBitmap.Decode(surface.ToPng(part));
        return string.Join(' ',
            Enumerable.Range(0, image.Height).Select(y => string.Concat(Enumerable.Range(0, image.Width).Select(x => NameOf(image.GetPixel(x, y))))));
    }

    public SKColor DrawPixel(int x, int y)
    {
        Draw();
        using var image = SKBitmap.Decode(_surface.ToPng());
        return image.GetPixel(x, y);
    }

    static char NameOf(SKColor color)
    {
        if (color.Alpha < 3) return '.';
        foreach (var (name, known) in _colors)
            if (Math.Abs(color.Red - known.Red) + Math.Abs(color.Green - known.Green) + Math.Abs(color.Blue - known.Blue)
                + Math.Abs(color.Alpha - known.Alpha) < 60) return name;
        return '?';
    }

    public void Dispose()
    {
        _surface.Dispose();
        World.Dispose();
    }
}

using SkiaSharp;

/// <summary>Time that the engine takes on top of the drawing itself.</summary>
static class DrawingRows
{
    const int Sprites = 600, Width = 540, Height = 960;

    static readonly string[] _pieces = ["red", "green", "blue", "yellow", "purple", "orange"];

    public static void Run(Bench bench)
    {
        Measure(bench, "drawing: 600 sprites", 0);
        Measure(bench, "drawing: 600 turned sprites", 30);
    }

    static void Measure(Bench bench, string name, float rotation)
    {
        if (!bench.Wants(name)) return;
        using var world = new World(1);
        world.Screen.Size = new(Width, Height);
        new Node(world).Add<Camera>();
        for (var i = 0; i < Sprites; i++)
            new Node(world) { Position = PlaceOf(i),
                Rotation = rotation }.Add(new Sprite { Picture = Picture.Get("pieces/" + _pieces[i % 6]), PixelsPerUnit = 2 });
        using var surface = new MemorySurface(Width, Height);
        using var renderer = new Renderer(world, surface);
        renderer.Draw();

        var images = _pieces.Select(static piece => Picture.Get("pieces/" + piece).Make(64).Pixels).ToArray();
        using var paint = new SKPaint();
        bench.Beside(name, 1.2, renderer.Draw, () => DrawBare(surface, images, rotation, paint));
    }

    static Vector2 PlaceOf(int i) => new(20 + i % 25 * 20, 20 + i / 25 * 38);

    static void DrawBare(MemorySurface surface, SKImage[] images, float rotation, SKPaint paint)
    {
        var canvas = surface.Begin();
        canvas.ResetMatrix();
        canvas.Clear(SKColors.Black);
        for (var i = 0; i < Sprites; i++)
        {
            var at = PlaceOf(i);
            canvas.SetMatrix(SKMatrix.CreateRotationDegrees(-rotation).PostConcat(SKMatrix.CreateTranslation(at.X, Height - at.Y)));
            canvas.DrawImage(images[i % 6], -32, -32, new SKSamplingOptions(SKFilterMode.Linear), paint);
        }
        surface.End(true);
    }
}

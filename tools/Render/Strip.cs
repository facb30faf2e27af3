using Fernwick;
using SkiaSharp;

namespace Render;

/// <summary>Joins pictures of the same size, side by side and in several rows if there are many.</summary>
sealed class Strip(Vector2 size, int pictures) : IDisposable
{
    const int MostInARow = 8;

    readonly MemorySurface _surface = new((int)size.X, (int)size.Y);
    readonly SKSurface _strip = SKSurface.Create(new SKImageInfo((int)size.X * Math.Min(pictures, MostInARow),
        (int)size.Y * ((pictures + MostInARow - 1) / MostInARow)));
    int _count;

    /// <summary>Waits until the board is at rest, and zooms so that the board fills the picture.</summary>
    public static void ShowWhole(InGameManager level, Vector2 size)
    {
        for (var i = 0; i < 300 && (level.State != InGameState.Play || level.Logic.IsStrictPlayingOrWaiting()); i++) level.World.Step(1 / 60f);
        var board = level.Board;
        var (low, high) = (board.GetWorldPos(board.MinCoordInView), board.GetWorldPos(board.MaxCoordInView));
        var camera = level.CameraManager.Camera_Board;
        camera.Size = Math.Max(high.Y - low.Y + 1, (high.X - low.X + 1) * size.Y / size.X) / 2 + 0.4f;
        camera.Node.WorldPosition = (low + high) / 2;
    }

    public void Add(World world, string caption = "")
    {
        using var renderer = new Renderer(world, _surface);
        renderer.Draw();
        using var drawn = SKImage.FromEncodedData(_surface.ToPng());
        var corner = new SKPoint(_count % MostInARow * size.X, _count / MostInARow * size.Y);
        _strip.Canvas.DrawImage(drawn, corner, SKSamplingOptions.Default);
        using var font = new SKFont(SKTypeface.Default, 14);
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        _strip.Canvas.DrawText(caption, corner.X + 4, corner.Y + 14, SKTextAlign.Left, font, ink);
        _count++;
    }

    public byte[] ToPng()
    {
        using var image = _strip.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    public void Dispose()
    {
        _surface.Dispose();
        _strip.Dispose();
    }
}

using Fernwick;
using SkiaSharp;

namespace Game.Tests;

/// <summary>Two screens side by side make a window of 32 by 9.</summary>
public sealed class WideWindowTests : IDisposable
{
    static readonly Vector2 _size = new(1280, 360);

    readonly string _folder = Directory.CreateTempSubdirectory("wide").FullName;

    public void Dispose() => Patience.Delete(_folder);

    static SKBitmap Draw(World world)
    {
        using var surface = new MemorySurface((int)_size.X, (int)_size.Y);
        using var renderer = new Renderer(world, surface) { Background = Color.Parse("FF00FF") };
        renderer.Draw();
        return SKBitmap.Decode(surface.ToPng());
    }

    static IEnumerable<(int x, int y)> Sides => from x in (int[])[0, (int)_size.X - 1] from y in Enumerable.Range(0, (int)_size.Y) select (x, y);

    static void AssertFilled(World world, string place)
    {
        using var drawn = Draw(world);
        var empty = Sides.Where(at => drawn.GetPixel(at.x, at.y) == SKColors.Magenta);
        Assert.True(!empty.Any(), $"{place} leaves something free at {string.Join(", ", empty.Take(3))}.");
    }

    [Fact]
    public void Scenery_and_shades_reach_the_sides_of_a_wide_window()
    {
        using var visitor = new Visitor(_folder);
        visitor.World.Screen.Size = _size;
        visitor.Enter();
        AssertFilled(visitor.World, "A level");
        using (var before = Draw(visitor.World))
        {
            visitor.Level.BoardCoverManager.Highlight(true);
            visitor.Wait(0.5f);
            using var after = Draw(visitor.World);
            Assert.All(Sides.Where(static at => at.y is > 100 and < 250),
                at => Assert.True(after.GetPixel(at.x, at.y).Blue < before.GetPixel(at.x, at.y).Blue));
        }
        visitor.GoTo(20, ContentsOpenType.Merge);
        visitor.LookAround();
        AssertFilled(visitor.World, "The fair");
        visitor.Tap("build");
        visitor.Wait(2);
        AssertFilled(visitor.World, "The merge board");
    }
}

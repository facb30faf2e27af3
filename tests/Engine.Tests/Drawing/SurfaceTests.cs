namespace Engine.Tests.Drawing;

public class SurfaceTests
{
    [Fact]
    public void Each_frame_has_a_picture_of_its_own()
    {
        using var world = new World(1);
        new Node(world).Add<Camera>();
        world.Screen.Size = new(8, 8);
        using var surface = new MemorySurface(8, 8);
        using var renderer = new Renderer(world, surface) { Background = Color.White };
        renderer.Draw();
        var first = surface.ToPng();
        renderer.Background = Color.Parse("FF0000");
        renderer.Draw();
        Assert.NotEqual(first, surface.ToPng());
    }

    [Theory]
    [InlineData(2, 2)]
    [InlineData(2, 4)]
    [InlineData(6, 2)]
    [InlineData(12, 4)]
    public void A_covered_window_looks_as_the_canvas_will(int width, int height)
    {
        var landscape = Scene.Paint("rg bw");
        using var scene = new Scene(width, height);
        var canvas = new Node(scene.World);
        canvas.Add(new Canvas { ReferenceSize = landscape.Size, Camera = scene.Camera });
        for (var side = -2; side <= 2; side++)
        {
            var part = new Node(scene.World, "", canvas) { Scale = new(side % 2 == 0 ? 1 : -1, 1) };
            var rect = part.AddRect();
            (rect.AnchorMin, rect.AnchorMax) = (new(0.5f, 0), new(0.5f, 1));
            (rect.SizeDelta, rect.AnchoredPosition) = (new(landscape.Size.X, 0), new(side * landscape.Size.X, 0));
            part.Add(new Image { Picture = landscape });
        }
        using var window = new MemorySurface(width, height);
        window.Cover(landscape);
        Assert.Equal(scene.Draw(), Scene.Read(window));
    }
}

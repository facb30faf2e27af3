namespace Engine.Tests.Drawing;

public class SurfaceTests
{
    [Fact]
    public void A_saved_frame_shows_what_was_drawn_last()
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
    public void The_first_picture_lies_in_the_window_as_the_canvas_will_draw_it(int width, int height)
    {
        var landscape = Scene.Paint("rg bw");
        using var scene = new Scene(width, height);
        var canvas = new Node(scene.World);
        canvas.Add(new Canvas { ReferenceSize = landscape.Size, Camera = scene.Camera });
        var middle = new Node(scene.World, "", canvas);
        var rect = middle.AddRect();
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (new(0.5f, 0), new(0.5f, 1), new(landscape.Size.X, 0));
        middle.Add(new Image { Picture = landscape });
        using var window = new MemorySurface(width, height);
        window.Cover(landscape);
        Assert.Equal(scene.Draw(), Scene.Read(window));
    }
}

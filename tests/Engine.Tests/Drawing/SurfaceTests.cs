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
}

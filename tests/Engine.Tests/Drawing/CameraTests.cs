namespace Engine.Tests.Drawing;

public class CameraTests
{
    [Theory]
    [InlineData(0, 0, 0, 0, 0)]
    [InlineData(0, 400, 300, 400, 300)]
    [InlineData(5, 400, 300, 10, 20)]
    [InlineData(5, 0, 0, 10 - 20 / 3f, 15)]
    [InlineData(10, 400, 600, 10, 30)]
    public void A_camera_converts_points_between_screen_and_world(float size, float x, float y, float worldX, float worldY)
    {
        using var world = new World(1);
        world.Screen.Size = new(800, 600);
        var camera = new Node(world) { Position = new(10, 20) }.Add(new Camera { Size = size });
        Assert.Equal(0, Vector2.Distance(new(worldX, worldY), camera.ToWorld(new(x, y))), 0.001f);
        Assert.Equal(0, Vector2.Distance(new(x, y), camera.ToScreen(new(worldX, worldY))), 0.001f);
    }

    [Fact]
    public void A_viewport_shows_its_camera_in_a_part_of_the_screen()
    {
        using var scene = new Scene(4, 2);
        scene.Camera.Size = 1;
        scene.Camera.Viewport = new(0.5f, 0, 0.5f, 1);
        new Node(scene.World).Add(new Sprite { Picture = Scene.Paint("rrgg rrgg") });
        Assert.Equal("..rg ..rg", scene.Draw());
    }

    [Fact]
    public void Cameras_draw_the_layers_that_they_see_one_over_another()
    {
        using var scene = new Scene(2, 1);
        var (low, high) = (scene.Camera, new Node(scene.World).Add(new Camera { Order = 1, Mask = 1 << 3 }));
        low.Mask = 1;
        new Node(scene.World) { Layer = 3 }.Add(new Sprite { Picture = Scene.Paint("r"), Pivot = default });
        new Node(scene.World).Add(new Sprite { Picture = Scene.Paint("gg"), Pivot = default });
        Assert.Equal("rg", scene.Draw());
        high.Order = -1;
        Assert.Equal("gg", scene.Draw());
        low.Enabled = false;
        Assert.Equal("r.", scene.Draw());
    }

    /// <summary>For example, a card is lifted out of its screen to stand above a dark layer.</summary>
    [Fact]
    public void Nodes_that_the_camera_of_their_canvas_does_not_show_are_drawn_by_another()
    {
        using var scene = new Scene(2, 1);
        scene.Camera.Mask = 1 << 3;
        var own = new Node(scene.World).Add(new Camera { Order = 1, Mask = 1 });
        new Node(scene.World).Add(new Camera { Order = 2 });
        var screen = scene.Place(0, 0, 2, 1);
        screen.Add(new Canvas { Camera = own, ReferenceSize = new(2, 1) });
        scene.Place(0, 0, 1, 1, screen).Add(new Image { Color = new(1, 0, 0) });
        var lifted = scene.Place(1, 0, 1, 1, screen);
        lifted.Add(new Image { Color = new(0, 0, 1) });
        lifted.Layer = 3;
        Assert.Equal("rb", scene.Draw());
        own.Enabled = false;
        Assert.Equal(".b", scene.Draw());
    }

    [Theory]
    [InlineData(1080, 1920, 1, 1920)]
    [InlineData(1920, 1080, 0.5625f, 1920)]
    [InlineData(540, 1200, 0.5f, 2400)]
    public void A_screen_keeps_its_portrait_area_in_the_middle_of_any_window(int width, int height, float scale, float unitsHigh)
    {
        using var world = new World(1);
        var screen = new Node(world);
        screen.Add<Canvas>();
        world.Screen.Size = new(width, height);
        Assert.Equal(new Vector2(1080, unitsHigh), screen.Rect!.Size);
        var (middle, size) = (new Vector2(width, height) / 2, new Vector2(1080, unitsHigh) * scale);
        Assert.Equal(new Box(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y), screen.Rect.WorldBox);
    }

    [Fact]
    public void What_a_single_camera_sees_can_be_drawn_alone()
    {
        using var scene = new Scene(4, 2);
        scene.Camera.Mask = 1;
        new Node(scene.World).Add(new Sprite { Picture = Scene.Paint("rrgg bbww"), Pivot = default });
        new Node(scene.World).Add(new Camera { Order = 1, Mask = 2 });
        new Node(scene.World) { Layer = 1 }.Add(new Sprite { Picture = Scene.Paint("rrrr rrrr"), Pivot = default });
        using var memory = new MemorySurface(4, 2);
        using var photographer = new Renderer(scene.World, memory) { Only = scene.Camera };
        photographer.Draw();
        Assert.Equal("rrgg bbww", Scene.Read(memory));
        Assert.Equal("rg", Scene.Read(memory, new Box(1, 1, 2, 1)));
        Assert.Equal("rrrr rrrr", scene.Draw());
    }
}

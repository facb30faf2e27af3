using SkiaSharp;

namespace Engine.Tests.Drawing;

public class PictureTests
{
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("<svg")]
    [InlineData("""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><g></svg>""")]
    public void A_missing_or_broken_picture_is_drawn_as_a_mark_and_logged_once(string? content)
    {
        var file = Path.GetTempFileName() + ".svg";
        var name = file[..^4];
        if (content is not null) File.WriteAllText(file, content);
        var lines = new List<string>();
        void Note(LogEntry entry)
        {
            if (entry.Message.Contains(name)) lines.Add(entry.Message);
        }
        Log.Written += Note;
        try
        {
            using var scene = new Scene(32, 32);
            scene.Place(0, 0, 32, 32).Add(new Image { Picture = Picture.Get(name) });
            Assert.Equal(0xFFFF00FF, (uint)scene.DrawPixel(16, 16));
            scene.Place(0, 0, 8, 8).Add(new Image { Picture = Picture.Get(name) });
            scene.Draw();
            Assert.Single(lines);
        }
        finally
        {
            Log.Written -= Note;
            File.Delete(file);
            File.Delete(name);
        }
    }

    /// <summary>Pixels that would look coarse at the wanted size are not used.</summary>
    [Theory]
    [InlineData(100, 100)]
    [InlineData(90, 100)]
    [InlineData(110, 200)]
    [InlineData(20, 100)]
    [InlineData(400, 200)]
    [InlineData(401, null)]
    public void A_picture_is_first_drawn_with_pixels_made_for_a_similar_size(int wanted, int? found)
    {
        var picture = Picture.Get("merge/beehive_1");
        Picture.Forget("merge/beehive_1");
        picture.Make(200);
        picture.Make(100);
        Assert.Equal(found, picture.Find(wanted)?.Length);
    }

    [Fact]
    public void Released_pixels_are_made_again_and_look_the_same()
    {
        var picture = Picture.Get("merge/beehive_2");
        using var scene = new Scene(100, 100);
        scene.Place(0, 0, 100, 100).Add(new Image { Picture = picture });
        using var surface = new MemorySurface(100, 100);
        using var renderer = new Renderer(scene.World, surface);
        var before = Draw();
        // Repeat this until the pixels are released: other tests may be drawing at the same time.
        while (picture.Find(1) is not null) PixelBudget.Tidy(0, PixelBudget.Now + 100);
        Assert.Equal(before, Draw());

        byte[] Draw()
        {
            renderer.Draw();
            return surface.ToPng();
        }
    }

    /// <summary>The pictures of a popup that grows as it opens are made once, not for each frame.</summary>
    [Fact]
    public void A_growing_picture_gets_the_pixels_of_its_full_size_at_once()
    {
        var picture = Picture.Get("merge/beehive_1");
        Picture.Forget("merge/beehive_1");
        using var world = new World(1);
        using var target = SKSurface.Create(new SKImageInfo(200, 200));
        using var painter = new Painter(null);
        using var look = PixelBudget.Open();
        var popup = new Node(world);
        var sprite = new Node(world, "", popup).Add(new Sprite { Picture = picture });
        var made = new List<int>();
        foreach (var scale in (ReadOnlySpan<float>)[0.25f, 0.6f, 1.1f, 1])
        {
            popup.Scale = new(scale);
            painter.Begin(target.Canvas);
            painter.SetPlace(sprite, sprite.Node.WorldMatrix, Color.White);
            sprite.Draw(painter);
            if (painter.IsMissing) made.Add((int)(scale * 100));
            painter.MakeMissing();
        }
        Assert.Equal([25], made);
        Assert.Equal(128, picture.Find(128)?.Length);
    }

    [Fact]
    public void The_pointer_can_ask_whether_a_picture_is_opaque()
    {
        var picture = Scene.Paint("r.. .g.").Prepare(1);
        Assert.Equal(1, picture.AlphaAt(new(0.5f, 1.5f)));
        Assert.Equal(0, picture.AlphaAt(new(0.5f, 0.5f)));
        Assert.Equal(0, picture.AlphaAt(new(3, 1)));
        Assert.Equal(1, picture.AlphaAt(new(1.5f, 0)));
        using var world = new World(1);
        var sprite = new Node(world).Add(new Sprite { Picture = picture, PixelsPerUnit = 0.5f, MirrorX = true });
        Assert.True(sprite.HitsPicture(new(2.5f, 1)));
        Assert.False(sprite.HitsPicture(new(-2.5f, 1)));
    }

    [Fact]
    public void Shaders_colour_pictures_by_values_with_names()
    {
        using var scene = new Scene(4, 2);
        var pie = new Material { Shader = Shader.Get("pie") };
        var image = scene.Place(0, 0, 4, 2).Add(new Image { Picture = Scene.Paint("rgbw rgbw"), Material = pie });
        pie.Set("_FillAmount", 0.5f);
        pie.Set("_Unknown", 1);
        Assert.Equal("..bw ..bw", scene.Draw());
        pie.Set("_FillAmount", 0.25f);
        Assert.Equal("..bw ....", scene.Draw());
        image.Material = new() { Shader = Shader.Get("missing") };
        Assert.Equal("rgbw rgbw", scene.Draw());
    }

    /// <summary>A shader changes neither the size nor the transparency of a picture. A missing shader changes nothing.</summary>
    [Theory]
    [InlineData("grey", 0xFF4C4C4C)]
    [InlineData("missing", 0xFFFF0000)]
    public void A_picture_can_be_coloured_by_the_shader_in_its_name(string shader, uint colour)
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file + ".svg",
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 16"><path d="M0 0H16V8H0Z" fill="#F00"/></svg>""");
        try
        {
            using var scene = new Scene(32, 16);
            var picture = Picture.Get($"{file}@{shader}");
            scene.Place(0, 0, 32, 16).Add(new Image { Picture = picture });
            Assert.Equal((new(32, 16), true), (picture.Size, Picture.Exists(picture.Path)));
            Assert.Equal((colour, scene.DrawPixel(24, 4)), ((uint)scene.DrawPixel(8, 4), scene.DrawPixel(8, 12)));
        }
        finally
        {
            File.Delete(file + ".svg");
            File.Delete(file);
        }
    }
}

using Fernwick;
using SkiaSharp;

namespace Game.Tests;

/// <summary>Compares screens with pictures that somebody has approved. After an intended change, FERNWICK_PICTURES=new writes them again.</summary>
public class PictureTests
{
    /// <summary>Largest difference of a colour, of 255, that other processors may cause.</summary>
    const int Tolerance = 20;

    static readonly Vector2 _size = new(540, 960);

    [Theory]
    [InlineData("UI/Gallery")]
    [InlineData("UI/Screens/Page/InGame")]
    [InlineData("Scenes/OutGame")]
    public void A_screen_looks_like_its_approved_picture(string template)
    {
        using var drawn = Draw(template);
        var file = Path.Combine(AppContext.BaseDirectory, "Pictures", $"{template.Replace('/', '-')}.png");
        if (Environment.GetEnvironmentVariable("FERNWICK_PICTURES") == "new") Save(drawn, Path.Combine(SourceFolder(), Path.GetFileName(file)));
        else
        {
            using var known = SKBitmap.Decode(file);
            Assert.Equal("", Compare(known, drawn));
        }
    }

    /// <summary>Draws few pixels, so that an edge that falls a little differently makes no difference.</summary>
    static SKBitmap Draw(string template)
    {
        using var world = new World(1);
        world.Set<TimeProvider>(new MovedClock(new(2027, 1, 5, 20, 0, 0)));
        GameApp.Prepare(world);
        StringDataManager.Init(StringDataManager.DefaultLanguageID);
        world.Screen.Size = _size;
        var source = Template.Get(template);
        var canvas = source.Model.Rect is null ? null : new Node(world, "Canvas");
        canvas?.Add<Canvas>();
        if (canvas is not null) new Node(world, "Camera").Add<Camera>();
        source.Instantiate(world, canvas);
        for (var i = 0; i < 60; i++) world.Step(1 / 60f);
        using var surface = new MemorySurface((int)_size.X, (int)_size.Y);
        using var renderer = new Renderer(world, surface);
        renderer.Draw();
        using var whole = SKBitmap.Decode(surface.ToPng());
        return whole.Resize(new SKImageInfo(135, 240), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    static string Compare(SKBitmap known, SKBitmap drawn)
    {
        for (var y = 0; y < known.Height; y++)
        {
            for (var x = 0; x < known.Width; x++)
            {
                var (a, b) = (known.GetPixel(x, y), drawn.GetPixel(x, y));
                var difference = Math.Max(Math.Abs(a.Red - b.Red), Math.Max(Math.Abs(a.Green - b.Green), Math.Abs(a.Blue - b.Blue)));
                if (difference > Tolerance) return $"At {x * 4}, {y * 4} there was {a}, and is {b}.";
            }
        }
        return "";
    }

    static void Save(SKBitmap picture, string file)
    {
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, data.ToArray());
    }

    static string SourceFolder([System.Runtime.CompilerServices.CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;
}

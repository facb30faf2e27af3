using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Tests.Drawing;

/// <summary>Tests OpenGL without a screen.</summary>
[Collection("Device")]
public unsafe class GlTests : IDisposable
{
    const int Width = 540, Height = 960;

    readonly SDL_Window* _window;
    readonly SDL_GLContextState* _context;
    readonly GlSurface _surface;
    readonly World _world = new(1);

    public GlTests()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        _window = SDL_CreateWindow("Test", Width, Height, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        _context = SDL_GL_CreateContext(_window);
        _surface = GlSurface.Create(static name => SDL_GL_GetProcAddress(name), Width, Height)!;
        _world.Screen.Size = new(Width, Height);
        Build();
    }

    public void Dispose()
    {
        _surface.Dispose();
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        _world.Dispose();
    }

    /// <summary>Builds one of each thing that can be drawn.</summary>
    void Build()
    {
        new Node(_world).Add<Camera>();
        var board = new Node(_world) { Position = new(30, 300), Scale = new(0.47f) };
        string[] pieces = ["red", "green", "blue", "yellow", "purple", "orange"];
        for (var i = 0; i < 80; i++)
        {
            var cell = new Node(_world, "", board) { Position = new(i % 8 * 128, i / 8 * 128) };
            cell.Add(new Sprite { Picture = Picture.Get("board/cell"), Pivot = default });
            new Node(_world, "", cell) { Position = new(64),
                Rotation = i * 7 }.Add(new Sprite { Picture = Picture.Get("pieces/" + pieces[i % 6]), MirrorX = i % 2 == 0, SortingOrder = 1 });
        }
        var screen = new Node(_world);
        screen.Add(new Canvas { SortingOrder = 2 });
        Place(screen, 0, 700, 900, 260).Add(new Image { Picture = Picture.Get("ui/panel_low"), Slice = new(66, 66, 66, 76) });
        Place(screen, 0, 700, 600, 90).Add(new Text { Value = "Fernwick", Size = 80 });
        var window = Place(screen, -300, -800, 200, 200);
        window.Add(new Mask { Picture = Picture.Get("pieces/red") });
        Place(window, 0, 0, 300, 300).Add(new Image { Picture = Picture.Get("pieces/blue") });
        Place(screen, 0, -800, 200, 200).Add(new Image { Picture = Picture.Get("pieces/red"), Material = new() { Shader = Shader.Get("grey") } });
        Place(screen, 300, -800, 200, 200).Add(new Image { Picture = Picture.Get("effects/glow"), Glows = true });
        var curtain = Place(screen, 0, 0, 1080, 1000).Add(new Curtain { Color = new(0.1f, 0, 0.2f, 0.7f) });
        Place(curtain.Node, 100, 0, 500, 300).Add(new Hole { CornerRadius = 40, Softness = 30 });
    }

    static Node Place(Node parent, float x, float y, float width, float height)
    {
        var node = new Node(parent.World, "", parent);
        var rect = node.AddRect();
        rect.Size = new(width, height);
        rect.AnchoredPosition = new(x, y);
        return node;
    }

    /// <summary>Draws a frame through OpenGL, and counts the pixels that differ from the same frame in memory, and those that differ much.</summary>
    (int Off, int Far) Compare(Renderer fast)
    {
        using var memory = new MemorySurface(Width, Height);
        using var slow = new Renderer(_world, memory);
        slow.Draw();
        fast.Draw();
        using var drawn = SKBitmap.Decode(_surface.ToPng());
        using var expected = SKBitmap.Decode(memory.ToPng());
        int off = 0, far = 0;
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
            {
                SKColor a = drawn.GetPixel(x, y), b = expected.GetPixel(x, y);
                var difference = Math.Max(Math.Abs(a.Red - b.Red), Math.Max(Math.Abs(a.Green - b.Green), Math.Abs(a.Blue - b.Blue)));
                if (difference > 8) off++;
                if (difference > 40) far++;
            }
        }
        return (off, far);
    }

    void AssertLikeMemory(Renderer fast)
    {
        var (off, far) = Compare(fast);
        Assert.True(off < Width * Height / 100 && far < 100, $"{off} pixels are off, {far} of them far.");
    }

    [Fact]
    public void The_graphics_card_and_memory_draw_the_same()
    {
        using var renderer = new Renderer(_world, _surface);
        AssertLikeMemory(renderer);
    }

    [Fact]
    public void Pictures_and_letters_come_back_when_the_graphics_card_has_lost_them()
    {
        using var renderer = new Renderer(_world, _surface);
        renderer.Draw();
        var clear = (delegate* unmanaged<uint, int, uint, uint, nint, void>)SDL_GL_GetProcAddress("glClearTexImage"u8);
        for (var texture = 1u; texture < 100; texture++) clear(texture, 0, 0x1908, 0x1401, 0);
        renderer.RenewCopies();
        AssertLikeMemory(renderer);
    }

    [Fact]
    public void The_graphics_card_keeps_pictures_on_the_screen_and_frees_the_rest()
    {
        using var look = PixelBudget.Open();
        using var atlas = new Atlas(_surface.Gpu);
        var shown = Picture.Get("pieces/red").Make(100);
        var page = atlas.Find(shown).Page;
        atlas.Tidy(budget: 0);
        Assert.Same(page, atlas.Find(shown).Page);
        atlas.Find(Picture.Get("pieces/blue").Make(1600));
        atlas.Tidy(budget: 0);
        Assert.NotSame(page, atlas.Find(shown).Page);
    }

    [Fact]
    public void A_frame_at_rest_makes_no_garbage()
    {
        using var renderer = new Renderer(_world, _surface);
        // Measure many rounds, because the first frames still allocate: they make the pixels of pictures in their exact size.
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++) renderer.Draw();
        }, rounds: 30));
    }
}

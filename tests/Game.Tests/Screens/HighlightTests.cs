using Fernwick;
using static Fernwick.UICustomHighlightShapeScreen;

namespace Game.Tests;

public sealed class HighlightTests : IDisposable
{
    readonly Stage _stage = new();
    public void Dispose() => _stage.Dispose();

    HighlightShapeDataBase Round(string name) => new() { shapeType = HighlightShapeType.Circle, center = _stage.PlaceOf(name), size = new(100, 100) };

    [Fact]
    public void Touches_reach_only_what_is_highlighted()
    {
        _stage.Do("push Intro, open Shop, wait");
        UICustomHighlightShapeScreen.I.ShowScreen([Round("Shop_button")]);
        Assert.Equal("", _stage.Do("tap Shop_close, tap margin, tap Intro_button"));
        Assert.Equal("Shop clicked", _stage.Do("tap Shop_button"));

        UICustomHighlightShapeScreen.I.ShowScreen([]);
        Assert.Equal("", _stage.Do("tap Shop_button"));
        UICustomHighlightShapeScreen.I.HideScreen();
        Assert.Equal("Shop clicked", _stage.Do("tap Shop_button"));
    }

    [Fact]
    public void Places_of_highlights_are_screen_pixels_in_every_window()
    {
        _stage.World.Screen.Size = new(540, 960);
        _stage.Wait(0.1f);
        UICustomHighlightShapeScreen.I.ShowScreen([new RectHighlightShapeData { shapeType = HighlightShapeType.Rect, center = new(200, 300),
            size = new(100, 60), cornerRadius = 20 }]);
        Assert.Equal("..##..",
            string.Concat(new Vector2[] { new(200, 300), new(151, 300), new(149, 300), new(151, 271), new(249, 300),
            new(200, 329) }.Select(at => _stage.World.Pointer.Find(at) is null ? '.' : '#')));
    }
}

namespace Engine.Tests.Drawing;

public class MaskTests
{
    static Image Red => new() { Color = new(1, 0, 0) };

    [Fact]
    public void Nested_masks_cut_their_content_together()
    {
        using var scene = new Scene(4, 2);
        var outer = scene.Place(1, 0, 3, 2);
        outer.Add<Mask>();
        var inner = scene.Place(-1, 1, 4, 1, outer);
        var mask = inner.Add<Mask>();
        inner.Add(new Image { Color = new(0, 0, 1) });
        scene.Place(-10, -10, 20, 20, inner).Add(Red);
        Assert.Equal(".rrr ....", scene.Draw());
        mask.Enabled = false;
        Assert.Equal(".rrr .rrr", scene.Draw());
    }

    [Fact]
    public void A_picture_masks_by_its_shape()
    {
        using var scene = new Scene(4, 2);
        var window = scene.Place(0, 0, 4, 2);
        var mask = window.Add(new Mask { Picture = Scene.Paint("w..w .ww.") });
        scene.Place(0, 0, 3, 2, window).Add(Red);
        scene.Place(3, 0, 1, 2).Add(new Image { Color = new(0, 0, 1) });
        Assert.Equal("r..b .rrb", scene.Draw());
        Assert.True(mask.Shows(new(0.5f, 1.5f)));
        Assert.False(mask.Shows(new(0.5f, 0.5f)));
    }

    [Fact]
    public void A_mask_with_several_parts_shows_only_what_lies_inside_them()
    {
        using var scene = new Scene(4, 3);
        var window = scene.Place(0, 0, 4, 3);
        var mask = window.Add(new Mask { Parts = [new(0, 0, 2, 1), new(1, 0, 1, 3), new(3, -5, 9, 7)] });
        scene.Place(0, 0, 4, 3, window).Add(Red);
        Assert.Equal(".r.. .r.r rr.r", scene.Draw());
        Assert.True(mask.Shows(new(1.5f, 2.5f)));
        Assert.False(mask.Shows(new(0.5f, 2.5f)));
    }

    [Fact]
    public void A_curtain_has_holes_that_the_pointer_reaches_through()
    {
        using var scene = new Scene(4, 3);
        new Node(scene.World).Add(new Sprite { Picture = Scene.Paint("gggg gggg gggg"), Pivot = default });
        var curtain = scene.Place(0, 0, 4, 3).Add(new Curtain { Color = new(1, 0, 0) });
        var hole = scene.Place(1, 1, 2, 1, curtain.Node).Add<Hole>();
        Assert.Equal("rrrr rggr rrrr", scene.Draw());
        Assert.False(curtain.Hits(new(1.5f, 1.5f)));
        Assert.True(curtain.Hits(new(0.5f, 1.5f)));
        hole.Node.Active = false;
        Assert.Equal("rrrr rrrr rrrr", scene.Draw());
    }

    [Theory]
    [InlineData(0, 40, 0, 0)]
    [InlineData(0, 60, 0, 1)]
    [InlineData(20, 50, 0, 0.5f)]
    [InlineData(20, 30, 0, 0)]
    [InlineData(20, 70, 0, 1)]
    [InlineData(0, 40, 40, 1)]
    [InlineData(0, 30, 30, 0)]
    public void Holes_may_be_round_and_soft(float softness, int x, int y, float darkness)
    {
        using var scene = new Scene(200, 200);
        var curtain = scene.Place(0, 0, 200, 200).Add(new Curtain { Color = new(0, 0, 0) });
        scene.Place(50, 50, 100, 100, curtain.Node).Add(new Hole { IsRound = true, Softness = softness });
        Assert.Equal(darkness, scene.DrawPixel(100 + x, 100 + y).Alpha / 255f, 0.1f);
    }

    /// <summary>Each mask only shows sprites whose `SortingOrder` lies in its own range.</summary>
    [Theory]
    [InlineData(4, "rr..")]
    [InlineData(3, "....")]
    [InlineData(7, "..rr")]
    [InlineData(5, "....")]
    public void A_masked_sprite_is_only_shown_by_masks_for_its_sorting_order(int order, string expected)
    {
        using var scene = new Scene(4, 1);
        new Node(scene.World).Add(new SpriteMask { Picture = Scene.Paint("ww.."), Pivot = default, FrontSortingLayer = 0, FrontOrder = 4,
            BackSortingLayer = 0, BackOrder = 3 });
        new Node(scene.World).Add(new SpriteMask { Picture = Scene.Paint("..ww"), Pivot = default, FrontSortingLayer = 0, FrontOrder = 7,
            BackSortingLayer = 0, BackOrder = 6 });
        new Node(scene.World).Add(new Sprite { Picture = Scene.Paint("rrrr"), Pivot = default, IsMasked = true, SortingOrder = order });
        Assert.Equal(expected, scene.Draw());
    }

    [Fact]
    public void Groups_fade_everything_below_them()
    {
        using var scene = new Scene(1, 1);
        var outer = scene.Place(0, 0, 1, 1);
        outer.Add(new Group { Alpha = 0.5f });
        var inner = scene.Place(0, 0, 1, 1, outer);
        inner.Add(new Group { Alpha = 0.5f });
        scene.Place(0, 0, 1, 1, inner).Add(Red).Alpha = 0.8f;
        Assert.Equal(0.2f, scene.DrawPixel(0, 0).Alpha / 255f, 0.01f);
    }
}

namespace Engine.Tests.Drawing;

public class ImageTests
{
    const string Corners = "rwg w.w bwr";

    [Theory]
    [InlineData(5, 4, "rwwwg w...w w...w bwwwr")]
    [InlineData(3, 3, "rwg w.w bwr")]
    [InlineData(2, 2, "rg br")]
    public void The_edges_of_a_sliced_picture_keep_their_size(int width, int height, string expected)
    {
        using var scene = new Scene(width, height);
        scene.Place(0, 0, width, height).Add(new Image { Picture = Scene.Paint(Corners), Slice = new(1) });
        Assert.Equal(expected, scene.Draw());
    }

    [Theory]
    [InlineData(ImageFill.Right, 1 / 3f, "rwg.. w.w.. bwr..")]
    [InlineData(ImageFill.Left, 1 / 3f, "..rwg ..w.w ..bwr")]
    [InlineData(ImageFill.Right, 1, "rwwwg w...w bwwwr")]
    [InlineData(ImageFill.Right, 0, "..... ..... .....")]
    public void A_partly_filled_sliced_picture_has_all_its_edges(ImageFill fill, float amount, string expected)
    {
        using var scene = new Scene(5, 3);
        scene.Place(0, 0, 5, 3).Add(new Image { Picture = Scene.Paint(Corners), Slice = new(1), Fill = fill, FillAmount = amount });
        Assert.Equal(expected, scene.Draw());
    }

    [Fact]
    public void The_edges_of_a_sliced_picture_can_be_enlarged()
    {
        using var scene = new Scene(8, 6);
        scene.Place(0, 0, 8, 6).Add(new Image { Picture = Scene.Paint("rrgg rrgg bbww bbww"), Slice = new(1), SliceScale = 2 });
        Assert.Equal("rrrrgggg rrrrgggg", scene.Draw()[..17]);
    }

    [Theory]
    [InlineData(ImageFill.Right, 0.5f, "rg.. rg..")]
    [InlineData(ImageFill.Left, 0.25f, "...w ...w")]
    [InlineData(ImageFill.Up, 0.5f, ".... rgbw")]
    [InlineData(ImageFill.Down, 0.5f, "rgbw ....")]
    [InlineData(ImageFill.Clockwise, 0.25f, "..bw ....")]
    [InlineData(ImageFill.Clockwise, 0.5f, "..bw ..bw")]
    [InlineData(ImageFill.CounterClockwise, 0.25f, "rg.. ....")]
    [InlineData(ImageFill.Right, 0, ".... ....")]
    [InlineData(ImageFill.Clockwise, 1, "rgbw rgbw")]
    public void A_picture_is_filled_from_a_side_or_an_angle(ImageFill fill, float amount, string expected)
    {
        using var scene = new Scene(4, 2);
        scene.Place(0, 0, 4, 2).Add(new Image { Picture = Scene.Paint("rgbw rgbw"), Fill = fill, FillAmount = amount });
        Assert.Equal(expected, scene.Draw());
    }

    [Fact]
    public void A_round_filling_begins_at_the_given_angle()
    {
        using var scene = new Scene(4, 2);
        scene.Place(0, 0, 4, 2)
            .Add(new Image { Picture = Scene.Paint("rgbw rgbw"), Fill = ImageFill.Clockwise, FillAmount = 0.25f, FillStart = 180 });
        Assert.Equal(".... rg..", scene.Draw());
    }

    [Fact]
    public void A_repeated_picture_is_cut_at_the_end()
    {
        using var scene = new Scene(7, 2);
        scene.Place(0, 0, 5, 2).Add(new Image { Picture = Scene.Paint("rg rg"), Repeats = true });
        Assert.Equal("rgrgr.. rgrgr..", scene.Draw());
    }

    [Fact]
    public void A_picture_that_keeps_its_proportions_stays_in_the_middle()
    {
        using var scene = new Scene(4, 2);
        scene.Place(0, 0, 4, 2).Add(new Image { Picture = Scene.Paint("rg bw"), KeepsAspect = true });
        Assert.Equal(".rg. .bw.", scene.Draw());
    }

    [Theory]
    [InlineData(false, false, "rg bw")]
    [InlineData(true, false, "gr wb")]
    [InlineData(false, true, "bw rg")]
    public void Sprites_can_be_mirrored(bool x, bool y, string expected)
    {
        using var scene = new Scene(2, 2);
        new Node(scene.World).Add(new Sprite { Picture = Scene.Paint("rg bw"), Pivot = default, MirrorX = x, MirrorY = y });
        Assert.Equal(expected, scene.Draw());
    }

    /// <summary>Each picture is 3.7 pixels wide here.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.35f)]
    public void Neighbours_join_without_a_gap_at_any_size(float shift)
    {
        using var scene = new Scene(12, 12);
        var board = new Node(scene.World) { Scale = new(0.925f), Position = new(-shift) };
        for (var i = 0; i < 16; i++)
            new Node(scene.World, "",
                board) { Position = new(i % 4 * 4, i / 4 * 4) }.Add(new Sprite { Picture = Scene.Paint("rrrr rrrr rrrr rrrr"), Pivot = default });
        Assert.DoesNotContain(scene.Draw(), c => c is not ('r' or ' '));
    }
}

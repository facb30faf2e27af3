using Fernwick;

namespace Game.Tests;

public class JigsawTests
{
    [Fact]
    public void A_moved_jigsaw_piece_keeps_its_part_of_the_picture_and_can_return()
    {
        using var world = new World(1);
        new Node(world).Add<Canvas>();
        var jigsaw = Template.Get("UI/Common/Jigsaw").Instantiate(world).Require<Jigsaw>();
        jigsaw.SetPicture(Picture.Get("ui/coin"));

        static Vector2 WholeOf(Cutout piece) => piece.Node.WorldPosition + piece.Whole.Center;
        var middle = WholeOf(jigsaw.Pieces[4]);
        Assert.All(jigsaw.Pieces, piece => Assert.True(Vector2.Distance(middle, WholeOf(piece)) < 0.01f));
        Assert.All(jigsaw.Pieces, piece => Assert.Equal("ui/coin", piece.Picture!.Path));

        var moved = jigsaw.Pieces[0];
        moved.Node.Position += new Vector2(300, -40);
        Assert.Equal(new(300, -40), WholeOf(moved) - middle);
        jigsaw.ResetPosition();
        Assert.Equal(middle, WholeOf(moved));
    }

    /// <summary>The seams of a complete picture are closed while all pieces are in their places.</summary>
    [Theory]
    [InlineData(200, 200)]
    [InlineData(40, 0)]
    public void A_piece_stays_where_it_is_dropped_or_returns_if_it_has_hardly_moved(float moved, float left)
    {
        using var world = new World(1);
        world.Screen.Size = new(1080, 1920);
        new Node(world).Add<Camera>();
        var canvas = new Node(world).Add<Canvas>();
        var jigsaw = Template.Get("UI/Common/Jigsaw").Instantiate(world, canvas.Node).Require<Jigsaw>();
        var closed = jigsaw.Node.Child("closed")!;
        Assert.False(closed.Active);
        jigsaw.IsWhole = true;
        Assert.True(closed.Active);
        world.Step(0.02f);
        var piece = jigsaw.Pieces[4].Node;
        var home = piece.WorldPosition;
        var hand = home + new Vector2(50, 30);
        world.Input.PressPointer(hand);
        world.Step(0.02f);
        for (var i = 1; i <= 4; i++)
        {
            world.Input.MovePointer(hand - new Vector2(moved * i / 4, 0));
            world.Step(0.02f);
        }
        Assert.False(closed.Active);
        world.Input.ReleasePointer(hand - new Vector2(moved, 0));
        world.Step(0.02f);
        Assert.Equal(left, home.X - piece.WorldPosition.X, 1f);
        Assert.Equal(left == 0, closed.Active);
    }
}

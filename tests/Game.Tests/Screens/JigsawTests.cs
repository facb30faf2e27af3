using Fernwick;

namespace Game.Tests;

public class JigsawTests
{
    [Fact]
    public void A_piece_takes_its_part_of_the_picture_along_and_finds_home()
    {
        using var world = new World(1);
        new Node(world).Add<Canvas>();
        var jigsaw = Template.Get("UI/Common/Jigsaw").Instantiate(world).Require<Jigsaw>();
        jigsaw.SetPicture(Picture.Get("ui/coin"));

        Vector2 WholeOf(JigsawPiece piece) => piece.Node.Find("whole")!.Rect!.WorldBox.Center;
        var middle = WholeOf(jigsaw.Pieces[4]);
        Assert.All(jigsaw.Pieces, piece => Assert.True(Vector2.Distance(middle, WholeOf(piece)) < 0.01f));
        Assert.All(jigsaw.Pieces, piece => Assert.Equal("ui/coin", piece.Node.Find("whole")!.Require<Image>().Picture!.Path));

        var moved = jigsaw.Pieces[0];
        moved.Node.Position += new Vector2(300, -40);
        Assert.Equal(new(300, -40), WholeOf(moved) - middle);
        jigsaw.ResetPosition();
        Assert.Equal(middle, WholeOf(moved));
    }
}

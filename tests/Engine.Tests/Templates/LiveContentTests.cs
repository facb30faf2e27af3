namespace Engine.Tests;

public class LiveContentTests
{
    [Fact]
    public void An_open_screen_changes_in_place_and_keeps_what_the_game_did()
    {
        using var authored = new Authored(("part.xml", "<Node name='part'><Caption text='part' /></Node>"), ("a.xml", """
            <Node name="a" rect="center 100 100">
              <Everything count="1" speed="1" title="@one" /><Press />
              <Node name="one"><Caption text="one" /></Node>
              <Node name="gone" />
              <Node name="two" template="part" />
            </Node>
            """));
        var node = authored.Make("a");
        Node one = node.Child("one")!, two = node.Child("two")!, gone = node.Child("gone")!;
        var everything = node.Require<Everything>();
        everything.Speed = 5;
        one.Require<Caption>().Text = "set by the game";

        authored.Edit("a.xml", """
            <Node name="a" rect="center 200 100">
              <Everything count="2" title="@new" speed="1" />
              <Node name="two" template="part" />
              <Node name="new"><Caption text="new" /><Everything captions="@one" /></Node>
              <Node name="one"><Caption text="one" font="big" /></Node>
            </Node>
            """);
        Assert.Empty(authored.Errors);
        Assert.Equal([two, node.Child("new")!, one], node.Children.ToArray());
        Assert.True(gone.IsDestroyed);
        Assert.Null(node.Get<Press>());
        Assert.Equal(new Vector2(200, 100), node.Rect!.Size);
        Assert.Same(everything, node.Get<Everything>());
        Assert.Equal("2 5 new", $"{everything.Count} {everything.Speed} {everything.Title!.Text}");
        Assert.Equal("set by the game big", $"{one.Require<Caption>().Text} {one.Require<Caption>().Font}");
        Assert.Same(one, node.Child("new")!.Require<Everything>().Captions[0].Node);

        authored.Edit("part.xml", "<Node name='part'><Caption text='other' /></Node>");
        Assert.Equal("other", two.Require<Caption>().Text);
    }

    [Fact]
    public void A_file_that_is_broken_while_it_is_edited_changes_nothing_until_it_is_valid()
    {
        using var authored = new Authored(("a.xml", "<Node><Caption text='one' /><Node name='child' /></Node>"));
        var node = authored.Make("a");
        authored.Edit("a.xml", "<Node><Caption text='tw");
        Assert.Single(authored.Errors);
        Assert.NotNull(node.Child("child"));
        authored.Edit("a.xml", "<Node><Caption text='two' /><Node name='child' /></Node>");
        Assert.Equal("two", node.Require<Caption>().Text);
    }

    [Fact]
    public void A_part_that_was_missing_appears_when_its_file_does()
    {
        using var authored = new Authored(("a.xml", "<Node><Node template='part' /></Node>"));
        var node = authored.Make("a");
        authored.Edit("part.xml", "<Node><Caption text='here' /></Node>");
        Assert.Equal("here", node.Find<Caption>()?.Text);
    }
}

namespace Engine.Tests.Layout;

public sealed class LayoutTests : IDisposable
{
    const string Two = """<Node rect="center 100 50" /><Node rect="center 50 30" />""";
    const string Icon = """<Node rect="center 100 50" />""";

    readonly Authored _authored = new();

    public void Dispose() => _authored.Dispose();

    /// <summary>Makes a node of 400 x 300 with this content.</summary>
    Node Make(string inside)
    {
        _authored.Write("ui.xml", $"""<Node rect="bottomleft 400 300">{inside}</Node>""");
        return _authored.Make("ui");
    }

    /// <summary>Returns the lower left corner and the size of each child after the next frame, measured from the parent's corner.</summary>
    string Places(Node parent)
    {
        _authored.World.Step(0.1f);
        return string.Join("; ", parent.Children.ToArray().Where(static child => child.Active).Select(static child =>
        {
            var box = child.Rect!.Box;
            var corner = child.Position + box.Min - child.Parent!.Rect!.Box.Min;
            return $"{corner.X:0.#} {corner.Y:0.#} {box.Width:0.#} {box.Height:0.#}";
        }));
    }

    [Theory]
    [InlineData("""<RowLayout spacing="10" />""", Two, "120 125 100 50; 230 135 50 30")]
    [InlineData("""<RowLayout spacing="10" horizontal="Start" vertical="Start" />""", Two, "0 250 100 50; 110 270 50 30")]
    [InlineData("""<RowLayout spacing="10" horizontal="End" vertical="End" padding="1 2 3 4" />""", Two, "237 4 100 50; 347 4 50 30")]
    [InlineData("""<RowLayout isReversed="true" horizontal="Start" stretches="true" />""", Two, "50 0 100 300; 0 0 50 300")]
    [InlineData("""<ColumnLayout spacing="10" />""", Two, "150 145 100 50; 175 105 50 30")]
    [InlineData("""<ColumnLayout vertical="Start" horizontal="Start" stretches="true" padding="20" />""", Two, "20 230 360 50; 20 200 360 30")]
    [InlineData("""<GridLayout cellSize="100 50" spacing="10" horizontal="Start" vertical="Start" />""", Two + Two,
    "0 250 100 50; 110 250 100 50; 220 250 100 50; 0 190 100 50")]
    [InlineData("""<GridLayout cellSize="100 50" columns="2" />""", Two + Icon, "100 150 100 50; 200 150 100 50; 100 100 100 50")]
    // Children with a `LayoutElement`:
    [InlineData("""<RowLayout />""",
    """<Node rect="center 100 50"><LayoutElement flexible="1" /></Node><Node rect="center 50 30"><LayoutElement flexible="2" /></Node>""",
    "0 125 183.3 50; 183.3 135 216.7 30")]
    [InlineData("""<RowLayout />""",
    Icon + """<Node rect="topleft 9 9"><LayoutElement isIgnored="true" /></Node><Node rect="center 9 9"><LayoutElement minSize="50 0" /></Node>""",
    "125 125 100 50; 0 291 9 9; 225 145.5 50 9")]
    [InlineData("""<RowLayout />""", """<Node rect="center 9 9"><LayoutElement preferredSize="0 60" /><Letters length="80" /></Node>""",
    "160 120 80 60")]
    // Texts need more lines the less room they get:
    [InlineData("""<RowLayout />""", Icon + """<Node rect="center"><LayoutElement maxWidth="200" /><Letters length="390" /></Node>""",
    "50 125 100 50; 150 140 200 20")]
    [InlineData("""<RowLayout />""", Icon + """<Node rect="center"><LayoutElement flexible="1 0" /><Letters length="700" /></Node>""",
    "0 125 100 50; 100 135 300 30")]
    [InlineData("""<ColumnLayout vertical="End" />""", """<Node rect="center"><Letters length="700" /></Node>""" + Icon, "0 50 400 20; 150 0 100 50")]
    public void A_group_places_its_children(string layout, string children, string expected) =>
        Assert.Equal(expected, Places(Make(layout + children)));

    [Theory]
    [InlineData("""<RowLayout fitsWidth="true" fitsHeight="true" padding="10" />""", "170 70")]
    [InlineData("""<RowLayout fitsHeight="true" />""", "400 50")]
    [InlineData("""<GridLayout columns="1" cellSize="60" spacing="5" fitsWidth="true" fitsHeight="true" />""", "60 125")]
    public void A_group_can_take_the_size_of_its_children(string layout, string expected)
    {
        var root = Make(layout + Two);
        _authored.World.Step(0.1f);
        Assert.Equal(expected, $"{root.Rect!.Size.X} {root.Rect.Size.Y}");
    }

    [Fact]
    public void Children_get_their_size_back_when_there_is_room_again()
    {
        var root = Make("""<ColumnLayout stretches="true" vertical="Start" />"""
            + """<Node rect="center 100 50"><LayoutElement flexible="0 1" /></Node>""");
        root.Rect!.Size = new(20, 10);
        Assert.Equal("0 0 20 10", Places(root));
        root.Rect.Size = new(400, 300);
        root.Children[0].Require<LayoutElement>().Flexible = default;
        root.Require<ColumnLayout>().Stretches = false;
        Assert.Equal("150 250 100 50", Places(root));
    }

    [Fact]
    public void A_layout_group_follows_each_change_of_its_children()
    {
        var root = Make("""<RowLayout horizontal="Start" vertical="Start" />""" + Two + Icon);
        Assert.Equal("0 250 100 50; 100 270 50 30; 150 250 100 50", Places(root));
        root.Children[0].Active = false;
        Assert.Equal("0 270 50 30; 50 250 100 50", Places(root));
        root.Children[2].Index = 0;
        Assert.Equal("0 250 100 50; 100 270 50 30", Places(root));
        root.Children[0].Rect!.Size = new(10, 50);
        Assert.Equal("0 250 10 50; 10 270 50 30", Places(root));
        root.Require<RowLayout>().Horizontal = Alignment.End;
        Assert.Equal("340 250 10 50; 350 270 50 30", Places(root));
        root.Children[0].Destroy();
        Assert.Equal("350 270 50 30", Places(root));
    }

    [Fact]
    public void A_child_can_be_moved_until_its_layout_changes()
    {
        var root = Make("<RowLayout />" + Two);
        Places(root);
        var moved = root.Children[1];
        moved.Position += new Vector2(0, 40);
        Assert.Equal("125 125 100 50; 225 175 50 30", Places(root));

        var drawer = new Node(_authored.World);
        moved.SetParent(drawer, true);
        moved.SetParent(root, true);
        Assert.Equal("125 125 100 50; 225 135 50 30", Places(root));

        root.Require<RowLayout>().Enabled = false;
        moved.Position += new Vector2(0, 40);
        root.Require<RowLayout>().Enabled = true;
        Assert.Equal("125 125 100 50; 225 135 50 30", Places(root));
    }

    [Fact]
    public void Groups_in_groups_are_in_place_at_once_when_asked()
    {
        var root =
            Make($"""<ColumnLayout fitsHeight="true" stretches="true" padding="10" /><Node rect="center"><ColumnLayout spacing="5" />{Two}</Node>""");
        var inner = root.Children[0];
        root.Require<LayoutGroup>().Rebuild();
        Assert.Equal((105, 85), (root.Rect!.Size.Y, inner.Rect!.Size.Y));
        inner.Children[0].Rect!.Size = new(100, 20);
        _authored.World.Layouts.Update();
        Assert.Equal((75, 55), (root.Rect.Size.Y, inner.Rect.Size.Y));
        Assert.Equal("140 35 100 20; 165 0 50 30", Places(inner));
    }

    [Fact]
    public void A_frame_at_rest_allocates_nothing()
    {
        Make("""<ColumnLayout fitsHeight="true" />""" + string.Concat(Enumerable.Repeat($"""<Node rect="center"><RowLayout />{Two}</Node>""", 10)));
        var world = _authored.World;
        for (var i = 0; i < 10; i++) world.Step(0.016f);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++) world.Step(0.016f);
        }));
    }
}

/// <summary>Stands for a text: `Length` units of letters, in lines that are 10 high.</summary>
public sealed class Letters : Component, IPreferredSize
{
    public float Length { get; set; }
    public Vector2 Measure(float width = 0) => width <= 0 || width >= Length ? new(Length, 10) : new(width, MathF.Ceiling(Length / width) * 10);
}

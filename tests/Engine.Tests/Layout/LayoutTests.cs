namespace Engine.Tests.Layout;

public class LayoutTests : IDisposable
{
    readonly World world = new(1);
    readonly Node root;

    public LayoutTests()
    {
        root = new Node(world, "root");
        root.AddRect().Size = new(400, 300);
    }

    public void Dispose() => world.Dispose();

    Node Child(Node parent, Vector2 size)
    {
        var node = new Node(world, "child", parent);
        node.AddRect().Size = size;
        return node;
    }

    /// Lower left corner and size, measured from the parent's lower left corner.
    static string Place(Node node)
    {
        var box = node.Rect!.Box;
        var corner = node.Position + box.Min - node.Parent!.Rect!.Box.Min;
        return $"{corner.X:0.#} {corner.Y:0.#} {box.Width:0.#} {box.Height:0.#}";
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 10, 20, 0.5, 0.5, "5 10 10 20")]              // tied to the lower left corner
    [InlineData(1, 1, 1, 1, 10, 20, 1, 1, "390 280 10 20")]               // to the upper right one
    [InlineData(0, 0, 1, 1, -20, -40, 0.5, 0.5, "10 20 380 260")]         // to all four edges
    [InlineData(0.25, 0, 0.75, 0, 0, 50, 0.5, 0, "100 0 200 50")]         // to half of the lower edge
    public void A_rectangle_follows_its_parent(float minX, float minY, float maxX, float maxY, float width, float height, float pivotX, float pivotY, string expected)
    {
        var rect = Child(root, default).Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(minX, minY), new(maxX, maxY), new(pivotX, pivotY));
        rect.SizeDelta = new(width, height);
        if (expected == "5 10 10 20") rect.AnchoredPosition = new(10, 20);
        Assert.Equal(expected, Place(root.Children[0]));
    }

    [Fact]
    public void Offsets_are_distances_from_the_anchors()
    {
        var child = Child(root, default);
        (child.Rect!.AnchorMin, child.Rect.AnchorMax) = (default, Vector2.One);
        (child.Rect.OffsetMin, child.Rect.OffsetMax) = (new(10, 20), new(-30, -40));
        Assert.Equal("10 20 360 240", Place(child));
        root.Rect!.Size = new(800, 300);
        Assert.Equal("10 20 760 240", Place(child));
    }

    [Theory]
    [InlineData(Alignment.Start, 0, "0 250 100 50; 110 270 50 30")]
    [InlineData(Alignment.Middle, 0, "120 250 100 50; 230 270 50 30")]
    [InlineData(Alignment.End, 0, "240 250 100 50; 350 270 50 30")]
    [InlineData(Alignment.Middle, 1, "0 250 340 50; 350 270 50 30")]      // the first takes what is left over
    public void A_row(Alignment alignment, float flexible, string expected)
    {
        root.Add(new RowLayout { Horizontal = alignment, Vertical = Alignment.Start, Spacing = new(10) });
        Child(root, new(100, 50)).Add(new LayoutElement { Flexible = new(flexible, 0) });
        Child(root, new(50, 30));
        Child(root, new(50, 30)).Active = false;
        world.Step(0.1f);
        Assert.Equal(expected, string.Join("; ", root.Children[..2].ToArray().Select(Place)));
    }

    [Fact]
    public void A_column_inside_a_column_grows_with_its_children()
    {
        root.Add(new ColumnLayout { FitsHeight = true, Stretches = true, Padding = new(10) });
        var inner = Child(root, default);
        inner.Add(new ColumnLayout { Spacing = new(5) });
        Child(inner, new(50, 20));
        Child(inner, new(50, 30));
        world.Step(0.1f);
        Assert.Equal(75, root.Rect!.Size.Y);
        Assert.Equal("10 10 380 55", Place(inner));

        Child(inner, new(50, 40));
        root.Get<LayoutGroup>()!.Rebuild();
        Assert.Equal(120, root.Rect.Size.Y);
        Assert.Equal("165 0 50 40", Place(inner.Children[2]));
    }

    [Fact]
    public void A_grid_fills_rows_from_the_upper_left()
    {
        root.Add(new GridLayout { CellSize = new(100, 50), Spacing = new(10), Horizontal = Alignment.Start, Vertical = Alignment.Start });
        for (var i = 0; i < 4; i++) Child(root, default);
        world.Step(0.1f);
        Assert.Equal("0 250 100 50; 110 250 100 50; 220 250 100 50; 0 190 100 50", string.Join("; ", root.Children.ToArray().Select(Place)));
    }

    [Fact]
    public void A_frame_at_rest_allocates_nothing()
    {
        root.Add(new ColumnLayout());
        for (var i = 0; i < 10; i++) Child(root, new(10));
        for (var i = 0; i < 10; i++) world.Step(0.016f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) world.Step(0.016f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}

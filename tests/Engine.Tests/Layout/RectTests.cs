namespace Engine.Tests.Layout;

public sealed class RectTests : IDisposable
{
    readonly World _world = new(1);
    readonly Node _parent;
    readonly UIRect _rect;

    public RectTests()
    {
        _parent = new Node(_world, "parent");
        _parent.AddRect().Size = new(400, 300);
        _rect = new Node(_world, "child", _parent).AddRect();
    }

    public void Dispose() => _world.Dispose();

    /// <summary>Lower left corner and size, in the parent's units from its lower left corner.</summary>
    string Place
    {
        get
        {
            var box = _rect.WorldBox;
            var corner = box.Min - _parent.Rect!.Box.Min;
            return $"{corner.X:0.##} {corner.Y:0.##} {box.Width:0.##} {box.Height:0.##}";
        }
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 0.5, 0.5, 10, 20, 60, 40, "-20 0 60 40", "-20 0 60 40")]                 // tied to the lower left corner
    [InlineData(1, 1, 1, 1, 1, 1, -10, -20, 60, 40, "330 240 60 40", "730 240 60 40")]               // tied to the upper right corner
    [InlineData(0, 0, 1, 1, 0.5, 0.5, 0, 0, -20, -40, "10 20 380 260", "10 20 780 260")]             // tied to all four edges
    [InlineData(0, 0, 1, 1, 0, 0, 10, 20, -20, -40, "10 20 380 260", "10 20 780 260")]               // tied to all four edges, with another pivot
    [InlineData(0.25, 0, 0.75, 0, 0.5, 0, 0, 0, 0, 50, "100 0 200 50", "200 0 400 50")]              // tied to the middle half of the lower edge
    public void A_rectangle_follows_its_parent(float minX, float minY, float maxX, float maxY, float pivotX, float pivotY,
        float x, float y, float width, float height, string expected, string whenTwiceAsWide)
    {
        (_rect.AnchorMin, _rect.AnchorMax, _rect.Pivot) = (new(minX, minY), new(maxX, maxY), new(pivotX, pivotY));
        (_rect.AnchoredPosition, _rect.SizeDelta) = (new(x, y), new(width, height));
        Assert.Equal(expected, Place);
        _parent.Rect!.Size = new(800, 300);
        Assert.Equal(whenTwiceAsWide, Place);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.3, 1)]
    public void Offsets_are_distances_from_the_anchors_whatever_the_pivot(float pivotX, float pivotY)
    {
        (_rect.AnchorMin, _rect.AnchorMax, _rect.Pivot) = (default, Vector2.One, new(pivotX, pivotY));
        (_rect.OffsetMin, _rect.OffsetMax) = (new(10, 20), new(-30, -40));
        Assert.Equal("10 20 360 240", Place);
        Assert.Equal((new Vector2(10, 20), new Vector2(-30, -40)), (_rect.OffsetMin, _rect.OffsetMax));
    }

    [Fact]
    public void A_node_keeps_its_place_in_the_world_when_it_moves_to_another_parent()
    {
        var child = _parent.Children[0];
        (_rect.AnchorMin, _rect.AnchorMax, _rect.Size) = (Vector2.One, Vector2.One, new(60, 40));
        var other = new Node(_world, "other") { Position = new(77, 5), Scale = new(2) };
        other.AddRect().Size = new(1000, 10);
        var corner = _rect.WorldPoint(new(1, 0));
        child.SetParent(other, true);
        Assert.Equal(corner, _rect.WorldPoint(new(1, 0)), Near);
        Assert.Equal(new(0.5f), child.Scale);

        child.SetParent(_parent);
        Assert.Equal(new(60, 40), _rect.Size);
    }

    [Fact]
    public void A_node_that_gets_a_rectangle_stays_in_place_and_its_children_fill_it()
    {
        var plain = new Node(_world, "plain") { Position = new(10, 20) };
        var below = new Node(_world, "below", plain).AddRect();
        (below.AnchorMin, below.AnchorMax) = (default, Vector2.One);
        Assert.Equal(default, below.Size);
        plain.AddRect().Size = new(100, 50);
        Assert.Equal(new Box(-40, -5, 100, 50), below.WorldBox);
    }

    static bool Near(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 0.001f;
}

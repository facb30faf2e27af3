namespace Engine.Tests.Drawing;

public class DrawOrderTests : IDisposable
{
    readonly World _world = new(1);

    public void Dispose() => _world.Dispose();

    /// <summary>Names of the drawables from the rearmost to the foremost.</summary>
    string Order()
    {
        var names = "";
        foreach (var entry in _world.DrawOrder.Entries) names += entry.Drawable.Node.Name;
        return names;
    }

    Node Add(string name, int? layer = null, int? order = null, Node? parent = null)
    {
        var sprite = new Node(_world, name, parent).Add(new Sprite());
        (sprite.OwnLayer, sprite.OwnOrder) = (layer, order);
        return sprite.Node;
    }

    [Fact]
    public void Nodes_are_drawn_by_layer_then_by_order_then_by_place_in_the_tree()
    {
        var a = Add("a", 1);
        Add("b", 0, 5, a);
        Add("c", 0, -5);
        Add("d", 0, 5);
        Assert.Equal("cbda", Order());

        a.Get<Sprite>()!.SortingLayer = 0;
        Assert.Equal("cabd", Order());

        a.Index = 3;
        Assert.Equal("cadb", Order());
    }

    [Fact]
    public void A_canvas_sets_the_order_of_its_content_except_canvases_with_their_own()
    {
        var low = new Node(_world, "");
        low.Add(new Canvas { SortingOrder = 10 });
        Add("a", parent: low);
        Add("b", order: 30, parent: low);
        var nested = new Node(_world, "", low);
        nested.Add(new Canvas { SortingOrder = 20 });
        Add("c", parent: nested);
        var plain = new Node(_world, "", nested);
        plain.Add<Canvas>();
        Add("d", parent: plain);
        Add("e");
        Assert.Equal("eacdb", Order());

        nested.Get<Canvas>()!.SortingOrder = 5;
        Assert.Equal("ecdab", Order());
    }
}

namespace Engine.Tests.Core;

public class PlacementTests
{
    [Fact]
    public void A_node_can_keep_its_place_on_the_screen_when_its_parent_changes()
    {
        using var world = new World(1);
        var a = new Node(world, "a") { Position = new(100, 50), Rotation = 90, Scale = new(2) };
        var b = new Node(world, "b") { Position = new(-10, 5), Scale = new(0.5f, -0.5f) };
        var child = new Node(world, "child", a) { Position = new(10, 0), Rotation = 30 };
        Assert.Equal(new Vector2(100, 70), Round(child.WorldPosition));
        var before = child.WorldMatrix;

        child.SetParent(b, true);
        var after = child.WorldMatrix;
        Assert.Equal(Round(before.Translation), Round(after.Translation));
        Assert.Equal(before.M11, after.M11, 4);
        Assert.Equal(before.M21, after.M21, 4);

        a.Position = new(0, 0);
        child.SetParent(a);
        child.Position = new(10, 0);
        Assert.Equal(new Vector2(0, 20), Round(child.WorldPosition));
    }

    static Vector2 Round(Vector2 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3));
}

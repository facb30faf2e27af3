using Fernwick;

namespace Game.Tests;

public class ExtensionTests
{
    [Theory]
    [InlineData(0, 1, VectorDirType.Same)]
    [InlineData(0, -1, VectorDirType.Opposite)]
    [InlineData(1, 0, VectorDirType.Right)]
    [InlineData(-1, 0, VectorDirType.Left)]
    [InlineData(0.6f, 0.8f, VectorDirType.RightNear)]
    [InlineData(-0.6f, -0.8f, VectorDirType.LeftFar)]
    public void A_direction_is_described_relative_to_another_one(float x, float y, VectorDirType type) =>
        Assert.Equal(type, new Vector2(x, y).GetVectorDirType(new(0, 1)));

    [Fact]
    public void The_lowest_and_the_highest_of_some_cells_are_found()
    {
        Assert.Equal(new(0, 1), new List<Coord> { new(0, 1), new(1, 0) }.GetMin());
        Assert.Equal(new(0, 0), new List<Coord> { new(2, 2), new(0, 0), new(1, 0) }.GetMin());
        Assert.Equal(new(2, 2), new List<Coord> { new(0, 0), new(2, 2), new(1, 0) }.GetMax());
        Assert.Equal((Coord.min, Coord.max), (new List<Coord>().GetMin(), new List<Coord>().GetMax()));
    }

    [Fact]
    public void Shuffling_a_list_empties_it_and_returns_a_new_one()
    {
        using var world = new World(3);
        List<int> old = [1, 2, 3, 4, 5], shuffled = old.Shuffle();
        Assert.Empty(old);
        Assert.Equal([1, 2, 3, 4, 5], shuffled.Order());
    }

    [Fact]
    public void Items_can_be_inserted_popped_and_replaced()
    {
        List<int> list = [1, 2, 3];
        list.InsertOrAdd(10, 4);
        list.InsertOrAdd(0, 0);
        Assert.Equal((4, 1), (list.PopLast(), list.PopAt(1)));
        Assert.True(list.Replace(9, item => item == 2));
        Assert.False(list.Remove(item => item == 2));
        Assert.Equal([0, 9, 3], list);
    }

    [Fact]
    public void The_crossing_of_two_lines_and_the_length_of_a_path_are_found()
    {
        Assert.Equal(new(2, 2), VectorExtensions.GetCrossVertex(new(0, 0), new(1, 1), new(0, 4), new(4, 0)));
        Assert.Equal((7, 0), (VectorExtensions.GetDistance([new(0, 0), new(3, 4), new(3, 2)]), VectorExtensions.GetDistance([new(1, 1)])));
    }

    [Theory]
    [InlineData(MaskedDirection.Top, true)]
    [InlineData(MaskedDirection.None, true)]
    [InlineData(MaskedDirection.Left, false)]
    [InlineData(MaskedDirection.Left | MaskedDirection.Top, false)]
    public void A_set_of_directions_only_contains_another_one_if_it_has_all_of_them(MaskedDirection check, bool contains) =>
        Assert.Equal(contains, (MaskedDirection.TopLeft | MaskedDirection.Top).ContainsFlag(check));

    [Fact]
    public void Distances_on_the_ground_ignore_the_height()
    {
        Assert.Equal(5, VectorExtensions.DistanceXZ(new(0, 5, 0), new(3, -5, 4)));
        Assert.Equal((new Coord(1, 3), new Coord(1, 2)), (new Vector3(1, 2, 3).ToCoord_XZ(), new Vector3(1, 2, 3).ToCoord()));
        Assert.Equal(new Coord(4, 5), new Coord(4, 5).ToVector3Int_XZ().ToCoord_XZ());
    }

    [Fact]
    public void A_replaced_value_moves_to_the_end_of_its_map()
    {
        var map = new OrderedDictionary<string, int> { ["a"] = 1, ["b"] = 2 };
        map.Replace("a", 3);
        Assert.Equal([0, 2, 3, 0], new[] { -1, 0, 1, 2 }.Select(map.GetValueAt));
    }

    [Theory]
    [InlineData("/home/fair/levels", "/home/fair/")]
    [InlineData("/home/fair/fair/", "/home/fair/")]
    [InlineData("levels", "")]
    public void The_parent_folder_of_a_path_is_found(string path, string parent) => Assert.Equal(parent, path.GetParentDirPath());

    [Fact]
    public void A_node_can_be_reset_along_one_axis()
    {
        using var world = new World();
        var node = new Node(world, "node") { Position = new(3, 4) };
        node.ResetLocalPos(2);
        Assert.Equal(new(3, 4), node.Position);
        node.ResetLocalPos(0);
        Assert.Equal(new(0, 4), node.Position);
        Assert.Throws<ArgumentOutOfRangeException>(() => node.ResetLocalPos(3));
    }

    [Fact]
    public void A_range_does_not_include_its_end()
    {
        Assert.Equal([false, true, true, false], new[] { 1000, 1001, 101000, 101001 }.Select(LevelGroup.FileGroupRangeTest.IsInRange));
        Assert.Equal([true, false], new[] { 2f, 5 }.Select(new RangeFloat(2, 5).IsInRange));
    }

    [Fact]
    public void A_throw_lands_at_its_target()
    {
        var (from, to) = (new Vector3(0, 0, 0), new Vector3(4, 0, 2));
        Parabola.CalculateParabolaLaunchVelocity(from, to, 2, -10, out var velocity, out var duration);
        Assert.Equal((2 * MathF.Sqrt(0.4f), MathF.Sqrt(40)), (duration, velocity.Y));
        Assert.True(Vector3.Distance(to, Parabola.CalculateParabolaPos(from, velocity, -10, duration)) < 0.001f);
    }
}

namespace Engine;

/// Runs the layout groups of a world before each drawing, the outer ones first.
public sealed class Layouts(World world)
{
    readonly List<LayoutGroup> groups = [];
    int version;

    internal void Add(LayoutGroup group)
    {
        groups.Add(group);
        version = -1;
    }

    internal void Remove(LayoutGroup group) => groups.Remove(group);

    /// Places the children of all layout groups. Called once in each frame, before drawing.
    public void Update()
    {
        if (version != world.TreeVersion)
        {
            groups.Sort(static (a, b) => DepthOf(a.Node) - DepthOf(b.Node));
            version = world.TreeVersion;
        }
        foreach (var group in groups) group.Arrange();
    }

    static int DepthOf(Node node)
    {
        var depth = 0;
        for (var above = node.Parent; above is not null; above = above.Parent) depth++;
        return depth;
    }
}

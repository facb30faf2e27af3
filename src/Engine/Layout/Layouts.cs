namespace Engine;

/// <summary>Runs the layout groups of a world before each drawing, the outer ones first.</summary>
public sealed class Layouts(World world)
{
    readonly List<LayoutGroup> _groups = [];
    int _version;

    internal void Add(LayoutGroup group)
    {
        _groups.Add(group);
        _version = -1;
    }

    internal void Remove(LayoutGroup group) => _groups.Remove(group);

    /// <summary>Places the children of all layout groups. Called once in each frame, before drawing.</summary>
    public void Update()
    {
        if (_version != world.TreeVersion)
        {
            _groups.Sort(static (a, b) => DepthOf(a.Node) - DepthOf(b.Node));
            _version = world.TreeVersion;
        }
        foreach (var group in _groups) group.Arrange();
    }

    static int DepthOf(Node node)
    {
        var depth = 0;
        for (var above = node.Parent; above is not null; above = above.Parent) depth++;
        return depth;
    }
}

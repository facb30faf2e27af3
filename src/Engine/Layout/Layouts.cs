namespace Engine;

/// The layout groups of a world. Before each drawing those are arranged anew whose children have changed, the outer ones first.
public sealed class Layouts
{
    readonly List<LayoutGroup> groups = [];
    bool isSorted = true;

    internal void Add(LayoutGroup group)
    {
        groups.Add(group);
        isSorted = false;
    }

    internal void Remove(LayoutGroup group) => groups.Remove(group);

    internal void Update()
    {
        if (!isSorted)
        {
            groups.Sort(static (a, b) => DepthOf(a.Node) - DepthOf(b.Node));
            isSorted = true;
        }
        for (var i = 0; i < groups.Count; i++) groups[i].ArrangeIfChanged();
    }

    static int DepthOf(Node node)
    {
        var depth = 0;
        for (var above = node.Parent; above is not null; above = above.Parent) depth++;
        return depth;
    }
}

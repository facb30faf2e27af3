namespace Engine;

public sealed partial class Node
{
    /// <summary>Returns a new copy of this node and all below it, as their template describes them. References to other nodes of the template lead to
    /// the existing nodes. `parent`: gets the copy as its last child; null for the parent of this node.</summary>
    public Node Copy(Node? parent = null)
    {
        if (Source is not { } part) throw new InvalidOperationException($"'{Path}' comes from no template.");
        var top = this;
        while (top.Parent is { Source: { } above } && above.Plan == part.Plan) top = top.Parent;
        var copy = part.Plan.Rent();
        part.Plan.Gather(top, copy);
        var node = part.Plan.Build(World, parent ?? Parent, part.Index, copy);
        TemplatePlan.Return(copy);
        node.Wake();
        return node;
    }
}

namespace Engine;

public sealed partial class Node
{
    /// Makes this node and all below it once more, as the template has them, as the last child of `parent` or else of the same parent. References to
    /// other nodes of the template lead to those that are there already.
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

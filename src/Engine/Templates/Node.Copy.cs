namespace Engine;

public sealed partial class Node
{
    /// Another one of this node and all below it, fresh from the template, as the last child of the same parent or of another.
    /// References to nodes outside of it lead to where the template's own lead.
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

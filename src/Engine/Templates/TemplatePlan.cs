using System.Buffers;
using System.Numerics;

namespace Engine;

/// One node of a template, with everything about it worked out.
sealed class NodePlan(TemplatePlan plan, int index, int parent)
{
    internal readonly TemplatePlan Plan = plan;
    internal readonly int Index = index, Parent = parent;

    /// The index after the last node below it.
    internal int End;

    /// Its components lie from the first index to before the second.
    internal int FirstComponent, EndComponent;

    internal string Name = "", Tag = "";
    internal bool IsActive = true, IsFaulty;
    internal int Layer = -1;
    internal RectPlan? Rect;
    internal Vector2 Pivot = new(0.5f), Position, Scale = Vector2.One;
    internal float Rotation;

    internal void Place(Node node)
    {
        if (Rect is not null) Rect.Apply(node.AddRect(), Pivot);
        else node.Position = Position;
        node.Rotation = Rotation;
        node.Scale = Scale;
        if (Layer >= 0) node.Layer = Layer;
        if (Tag != "") node.Tag = Tag;
        node.Active = IsActive;
    }

    /// Both make the same node, whatever lies on and below it.
    internal bool IsLike(NodePlan other) =>
        (Name, Tag, IsActive, Layer, Rect) == (other.Name, other.Tag, other.IsActive, other.Layer, other.Rect)
            && (Pivot, Position, Scale, Rotation) == (other.Pivot, other.Position, other.Scale, other.Rotation);
}

sealed class ComponentPlan(Members type, Place place)
{
    internal readonly Members Type = type;
    internal Setting[] Settings = [];

    internal Component? Create(in TemplateCopy copy)
    {
        try
        {
            return (Component)Type.Create();
        }
        catch (Exception e)
        {
            copy.Report(place, $"{Type.Type.Name} can't be made", e);
            return null;
        }
    }
}

/// A template that has been read: its nodes in tree order, parents first.
sealed class TemplatePlan(Template? template)
{
    static readonly World shelf = World.CreateAside();

    /// The template that was read; it may have a newer plan by now.
    internal readonly Template? Template = template;

    /// The file is missing or no template at all.
    internal bool IsBroken;
    internal readonly List<NodePlan> Nodes = [];
    internal readonly List<ComponentPlan> Components = [];

    /// Makes one node of the template and all below it. References to other nodes lead to those in the copy, where it has them.
    /// Nothing has woken yet.
    internal Node Build(World world, Node? parent, int root, TemplateCopy copy)
    {
        var end = Nodes[root].End;
        for (var i = root; i < end; i++)
        {
            var plan = Nodes[i];
            var node = new Node(world, plan.Name, i == root ? parent ?? world.Root : copy.Nodes[plan.Parent], i != root) { Source = plan };
            plan.Place(node);
            copy.Nodes[i] = node;
            for (var c = plan.FirstComponent; c < plan.EndComponent; c++) copy.Components[c] = Components[c].Create(copy);
        }
        for (var i = root; i < end; i++)
        {
            var plan = Nodes[i];
            if (plan.IsFaulty) PutMark(copy.Nodes[i]!);
            for (var c = plan.FirstComponent; c < plan.EndComponent; c++)
            {
                if (copy.Components[c] is not { } component) continue;
                foreach (var setting in Components[c].Settings) setting.Apply(component, copy);
                copy.Nodes[i]!.Attach(component);
            }
        }
        return copy.Nodes[root]!;
    }

    const string Mark = "FAULT";

    /// Nobody overlooks where a template is wrong.
    internal static void PutMark(Node node) =>
        new Node(node.World, Mark, node).Attach(new Sprite { Picture = Picture.Get("fault"), SortingLayer = sbyte.MaxValue });

    internal static void RemoveMark(Node node) => node.Child(Mark)?.Destroy();

    /// A copy that no game plays: no hooks run. Works out what nodes remember on first use, so that many threads may ask it.
    internal Node BuildAside(List<Fault>? faults = null)
    {
        lock (shelf)
        {
            var copy = Rent() with { Faults = faults };
            var node = Build(shelf, null, 0, copy);
            Return(copy);
            Settle(node);
            return node;
        }
    }

    /// Makes a copy that nobody keeps.
    internal void TryOut(List<Fault>? faults = null)
    {
        lock (shelf)
        {
            BuildAside(faults).Destroy();
            shelf.EndTheDead();
        }
    }

    static void Settle(Node node)
    {
        _ = node.WorldMatrix;
        _ = node.Rect?.Size;
        foreach (var child in node.Children) Settle(child);
    }

    /// Finds the nodes and components of a copy that lives.
    internal void Gather(Node node, in TemplateCopy copy)
    {
        if (node.Source is { } part && part.Plan == this && copy.Nodes[part.Index] is null)
        {
            copy.Nodes[part.Index] = node;
            var next = part.FirstComponent;
            foreach (var component in node.Components)
            {
                var at = next;
                while (at < part.EndComponent && Components[at].Type.Type != component.GetType()) at++;
                if (at == part.EndComponent) continue;
                copy.Components[at] = component;
                next = at + 1;
            }
        }
        foreach (var child in node.Children) Gather(child, copy);
    }

    internal TemplateCopy Rent() => new(ArrayPool<Node?>.Shared.Rent(Nodes.Count), ArrayPool<Component?>.Shared.Rent(Components.Count));

    internal static void Return(in TemplateCopy copy)
    {
        ArrayPool<Node?>.Shared.Return(copy.Nodes, true);
        ArrayPool<Component?>.Shared.Return(copy.Components, true);
    }
}
